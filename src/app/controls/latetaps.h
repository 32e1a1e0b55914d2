// Taps while the player waits for the server. They count once the wait is over, one after the other, if it was short and the same still
// lies there; else its button shakes.
#pragma once

enum class LateTap {
    No,
    AsRead,
    Changed
};  // Changed: his finger came down on other words than stand there now

void InstallLateTaps();
LateTap ToldLate();  // whether the tap that is being told is one of them
