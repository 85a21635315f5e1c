#pragma once

void AddCollectionsClasses();
