#pragma once

void InstallModelScreens();  // call once at startup; connects the models' messages and popups with the screen
