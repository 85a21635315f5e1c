#pragma once
#include <string>

#include "engine/scene/asset.h"

// The five phases ("wood") borrow the colours of five meridians.
ColorAsset* ColorOfPhase(const std::string& phase);
// Of the phase that a meridian ("SP") belongs to; its own if it belongs to none.
ColorAsset* PhaseColorOfMeridian(const std::string& code);
