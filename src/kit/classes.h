#pragma once

void AddKitClasses();
