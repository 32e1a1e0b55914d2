#pragma once

void InstallModelScreens();  // once: what models tell the player reaches the screen
