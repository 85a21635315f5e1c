/*
 * Turns paths that the build defines into strings for the tests.
 */
#include "tests/support/places.h"

std::string ProjectFolder() { return PROJECT; }
std::string DataFolder() { return DATA; }
std::string TestDataFolder() { return TEST_DATA; }
