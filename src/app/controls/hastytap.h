// A finger is quicker than the screen. A tap that was meant for what stood there a moment ago does nothing: whatever has come beneath
// the finger, by another tap, by a late answer or by itself, takes taps once it has been there to be seen. So does a price that has
// changed (CostMgr asks), and a button whose last tap has brought something by lot. The same thing again and again is taken in any
// rhythm. Nobody else needs to know.
#pragma once
#include "base/geometry.h"

void InstallHastyTaps();  // once, when the application starts
bool IsTapHasty(base::Vec2 place);  // one that ended there now would do nothing
void NoteRequest(int tag);  // MessageDelegate tells what goes out
