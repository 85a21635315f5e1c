/*
 * Declares the single call that registers the points classes.
 */
#pragma once

void AddPointsClasses();
