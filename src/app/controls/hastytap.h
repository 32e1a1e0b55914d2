// Protects players from taps on something that has just appeared under their finger. Such a button may open,
// close or lead to something, but takes nothing from the player before they can have seen it: it shakes
// instead. A node that shows something else than before counts as just appeared, too (Node::ComeAnew).
// Repeated taps on the same button are accepted at any speed. A tap while the player waits for the server
// shakes the button and has no other effect.
//
// Prices (CostMgr) and questions (Confirm) check this themselves. Other code that takes or discards something
// must do so, too:
//
//     btDelete->OnClick([this] { if (!IsHastyTap()) AskServer(...); });
#pragma once
#include <string_view>

namespace engine {
class Node;
}

void InstallHastyTaps();  // once, when the application starts
// Whether the current tap is too hasty. `wish` names the action: players who have just done the same to the
// row before may go on, and delete one row after the other, but not two rows by a double tap.
bool IsHastyTap(std::string_view wish = {});
// The same for the answer to a question, which must be read each time; after BringsUnseen() the finger must
// pause first.
bool IsHastyAnswer();
// Whether the popup has just appeared: then a touch that begins beside it was meant for what was there
// before.
bool HasJustCome(const engine::Node& popup);
void BringsUnseen();  // call if this tap changes what its view offers: a random result, or the next offer
void RestFinger();  // for tests, which are faster than people: the next tap isn't hasty
