/*
 * Declares the function that lists the drawing classes for the engine.
 */
#pragma once

void AddDrawingClasses();
