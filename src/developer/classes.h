/*
 * Declares the one call that registers the developer components.
 */
#pragma once

void AddDeveloperClasses();
