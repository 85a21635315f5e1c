/*
 * Declares the single call that registers the settings classes.
 */
#pragma once

void AddSettingsClasses();
