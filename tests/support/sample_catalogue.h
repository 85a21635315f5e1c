#pragma once
#include <vector>

#include "services/catalogue/app_data.h"
#include "tests/support/local_server.h"

// In this order: "Herbs" with all that an app can have, this app with three tutorials, an app that
// is hidden, one in no store, and "Pulse <b>" with little more than its name. All but the fourth
// are in the store of "IPhonePlayer".
std::vector<AppDataCollection> SampleCatalogue();

// Puts a catalogue and the sample's pictures on the server. The sample's videos go into the app's
// cache, since a player can't stream from a server without a socket.
void Publish(const LocalServer& server, const std::vector<AppDataCollection>& catalogue);
