// Shows reports of the frame-time monitor in red boxes at the top of the screen. At most three are visible,
// each for a few seconds.
#pragma once

void ShowFrameReports();
