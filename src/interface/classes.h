#pragma once

void AddInterfaceClasses();
