// Music follows the scene: the topmost view that names a track gets it, faded over. Effects are played by path.
#pragma once
#include <string>

void StartMusicLoop();  // once, when the application starts
void EnableBGM(bool on);
void EnableSound(bool on);
bool IsBGMEnabled();
bool IsSoundEnabled();

void PlayEffect(const std::string& path);  // many calls at once are heard as one
void PreloadEffect(const std::string& path);  // a file, or all of a folder
void UnloadAllEffects();
