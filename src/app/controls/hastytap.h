// Two quick taps at one place: the second was meant for what stood there before. It never pays (CostMgr asks), nor does it take a
// result that nobody has seen.
#pragma once

void InstallHastyTaps();  // once, when the application starts
bool IsHastyTap();  // the tap that is being told
