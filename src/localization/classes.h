#pragma once

void AddLocalizationClasses();  // and the texts behind Translate
