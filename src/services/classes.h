#pragma once

void AddServicesClasses();
