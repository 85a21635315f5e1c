/*
 * Declares the call that offers the utility components to scene data.
 */
#pragma once

void AddUtilityClasses();
