// The backgrounds of full-screen panels (data/rooms/). Reading one holds up a frame, and players go back and
// forth between a few panels, so the last three stay loaded.
#pragma once
#include <functional>
#include <string>
#include <vector>

void KeepRoomLoaded(const std::string& viewName);  // call when the view is shown
// Loads the backgrounds of the first views in advance, without holding up a frame.
void PreloadRooms(const std::vector<std::string>& viewNames);
void KeepLastRoomOnly();  // call when memory is short
// Loads the pictures of a view in the background. The returned function is true once all are loaded, and they
// stay loaded as long as it exists.
std::function<bool()> PreloadViewPictures(const std::string& viewName);
