// Shows what the frame-time monitor reports: red boxes at the top of the screen, at most three, each for some seconds.
#pragma once

void ShowFrameReports();
