// Records which scenes and popups open and close, and plays that again and again: to look for what a screen
// leaves behind. Once armed, a tap on the first currency of the resource bar starts a recording, one on the
// second plays it.
#pragma once

void ArmFlowRecorder();
