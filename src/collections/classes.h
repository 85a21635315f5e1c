#pragma once

void AddCollectionsClasses();

void AddCollectionsNotesClasses();
void AddCollectionsViewsClasses();
