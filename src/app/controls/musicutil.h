// Plays the music of the topmost view that names a track, and fades between tracks. Effects are played by
// path.
#pragma once
#include <string>

void StartMusicLoop();  // call once, when the application starts
void EnableBGM(bool on);
void EnableSound(bool on);
bool IsBGMEnabled();
bool IsSoundEnabled();

void PlayEffect(const std::string& path);  // calls for the same sound at the same time play it once
void PreloadEffect(const std::string& path);  // loads a file, or all files of a folder
void UnloadAllEffects();
