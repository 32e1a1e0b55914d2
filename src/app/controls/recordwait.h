// AwaitRecords delays an action until the records that a request has changed have arrived, because they may
// come after the reply. This is for actions that happen once: a scene that opens, a message about a gain.
// What a screen shows is updated by KeepCurrent (keepcurrent.h).
//
//     AskServer(*this, request::Team_Create{...}, [this, former] {
//         AwaitRecords([=] { return Leader() != former; }, WeakCallback([this] { Close(); }),
//                      WaitMode::PlayerWaits);
//     });
#pragma once
#include "base/kept.h"
#include "native/network.h"

enum class WaitMode {
    // `then` runs once the records have come and the scene is shown, unless the scene has ended.
    PlayerGoesOn,
    PlayerWaits  // the player can't send requests until then; after `patience` seconds, `then` runs anyway
};

// Call this before a request for which the player waits. The result returns true once records of this tag
// have changed. The server might not send records that stay the same, so it also returns true a
// second after its first call.
Kept<bool()> ChangedSinceNow(const char* tag);

void AwaitRecords(Kept<bool()> haveCome, Kept<void()> then, WaitMode meanwhile = WaitMode::PlayerGoesOn,
                  double patience = NetWork::deadSeconds);
