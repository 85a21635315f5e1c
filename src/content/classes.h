/*
 * Declares the function that names the content components for the scene code.
 */
#pragma once

void AddContentClasses();
