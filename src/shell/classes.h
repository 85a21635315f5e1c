/*
 * Declares the single call that registers the shell's classes.
 */
#pragma once

void AddShellClasses();
