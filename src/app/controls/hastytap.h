// A finger is quicker than the screen. Quick taps at one place are one wish: what the first of them hit. Whatever else comes
// beneath the finger meanwhile may open, close and lead on, but it takes nothing from the player until the finger has rested: its
// button trembles instead. A tap during a short wait for the server counts afterwards, if the same still lies there.
//
// Prices (CostMgr) and questions (Confirm) ask by themselves. Whoever else takes or throws away something asks, too:
//
//     btDelete->OnClick([this] { if (!IsHastyTap()) AskServer(...); });
#pragma once
#include "engine/touch.h"

void InstallHastyTaps();  // once, when the application starts
bool IsHastyTap();  // the tap that is being told
bool IsHastyAnswer();  // the same for a question, which may have come by itself: it is read first, wherever the finger was
void WishUnheard(const engine::Touch& touch);  // during a wait, on its target
void BringsUnseen();  // the same tap again won't be the same: what it brings is drawn by lot, or the next offer
void RestFinger();  // whoever taps next has looked: tests are quicker than people
