// Records which scenes and popups are opened and closed, and replays this repeatedly. This helps to find
// leaks of a screen. After arming, a tap on the first currency of the resource bar starts recording, and a
// tap on the second one starts the replay.
#pragma once

void ArmFlowRecorder();
