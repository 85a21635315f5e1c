#pragma once
#include "parts.h"
#include "skin.h"

// Writes hand, foot and head as binary glTF: "hand-_universal" and so on. Each has one root of its
// own name, which stands upright around the y axis. What is no shape stands in "extras":
// - the root: {"view": ...}, the view that it opens with, as in parts.json.
// - LI_4_L_: {"point": {"key": "LI_4", "labelled": true}}; its z axis leaves the skin.
// - LI_L_: {"flow": {"meridian": "LI"}}, a band on the skin. Its texture's x grows by 1 for each
//   stripe, in the direction of the flow.
void WriteDetailModels(const std::string& folder, const Skin& skin, const std::vector<Part>& parts,
                       const Body& body, const Atlas& atlas);
