/*
 * Declares the one call that registers the localization classes.
 */
#pragma once

void AddLocalizationClasses();
