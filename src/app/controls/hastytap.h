// A finger is quicker than the screen. What has just come beneath it may open, close and lead on, but takes nothing from its player before
// he can have seen it: the button trembles instead. What shows another thing than before has just come, too (Node::ComeAnew). What he has
// tapped on before is taken in any rhythm. A tap while he waits for the server is shown to be felt, and counts for nothing.
//
// Prices (CostMgr) and questions (Confirm) ask by themselves. Whoever else takes or throws away something asks, too:
//
//     btDelete->OnClick([this] { if (!IsHastyTap()) AskServer(...); });
#pragma once
#include <string_view>

namespace engine {
class Node;
}

void InstallHastyTaps();  // once, when the application starts
// The tap that is being told. `wish`: who has just done the same to the row before goes on, and deletes one after the other, though not two
// by a double tap.
bool IsHastyTap(std::string_view wish = {});
bool IsHastyAnswer();  // the same for a question, which is read each time, behind BringsUnseen() by a finger that has rested
bool HasJustCome(const engine::Node& popup);  // a touch that begins beside it was meant for what lay there
void BringsUnseen();  // what shows in the view of this tap won't be the same: it is drawn by lot, or the next offer
void RestFinger();  // whoever taps next has looked: tests are quicker than people
