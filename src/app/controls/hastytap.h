// Protects players from taps on something that has just appeared under their finger. Such a button may open,
// close or lead to something. But it takes nothing from the player until they have had time to see it. Until
// then, a tap only shakes the button. A node that shows something else than before counts as just appeared,
// too (Node::MarkAsJustShown). Repeated taps on the same button are accepted at any speed. A tap while the
// player waits for the server shakes the button and has no other effect.
//
// Prices (AskForPayment) and questions (Confirm) check this themselves. Other code that takes or discards
// something must do so, too:
//
//     btDelete->OnClick([this] { if (!IsHastyTap()) AskServer(...); });
#pragma once
#include <string_view>

namespace engine {
class Node;
}

void InstallHastyTaps();  // call once, when the application starts
// Whether the current tap is too hasty. `action` names what the tap does, so that players can quickly repeat
// it on the next row, for example to delete one row after the other. A double tap still affects only one row.
bool IsHastyTap(std::string_view action = {});
// Whether the current tap is too hasty to answer a question: every question takes time to read. After
// RefuseHastyNextTap(), the finger must pause first.
bool IsHastyAnswer();
// Whether the popup has just appeared: then a touch that begins beside it was meant for what was there
// before.
bool HasJustAppeared(const engine::Node& popup);
// Call if this tap changes what its view offers: a random result, or the next offer.
void RefuseHastyNextTap();
void ForgetTaps();  // for tests, which are faster than people: the next tap isn't hasty
