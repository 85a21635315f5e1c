/*
 * Declares the one function that lists the interface's component classes.
 */
#pragma once

void AddInterfaceElementClasses();
