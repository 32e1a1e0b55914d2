// For what happens once, when the records that a request has changed may come after its reply: a scene that opens, a gain that is
// told. What a screen shows follows them by itself (keepcurrent.h).
//
//     AskServer(*this, MSG_TAG::Team_Create, values, [this, former] {
//         AwaitRecords([=] { return Leader() != former; }, Tied([this] { Close(); }), Meanwhile::PlayerWaits);
//     });
#pragma once
#include <functional>

#include "native/network.h"

enum class Meanwhile {
    PlayerGoesOn,  // `then` runs once it has come and the scene shows, unless that has ended before
    PlayerWaits  // he can't ask or pay again until then; after `patience` seconds `then` runs without it
};

// Taken before a request for which the player waits: true once records of that tag have come since. The same ones again may be
// held back, so it is true a second after it was asked first, too.
std::function<bool()> ComeSinceNow(const char* tag);

void AwaitRecords(std::function<bool()> haveCome, std::function<void()> then,
                  Meanwhile meanwhile = Meanwhile::PlayerGoesOn, double patience = NetWork::deadSeconds);
