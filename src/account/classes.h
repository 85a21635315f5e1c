/*
 * Declares the one call that registers the account's component classes.
 */
#pragma once

void AddAccountClasses();
