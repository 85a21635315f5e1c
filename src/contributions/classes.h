/*
 * Declares the one call that registers the classes for contributions.
 */
#pragma once

void AddContributionsClasses();
