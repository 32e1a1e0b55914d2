// The places behind full-screen panels (data/rooms/). Reading one holds up a frame, and players go back and forth between a few: the
// last three stay loaded.
#pragma once
#include <functional>
#include <string>
#include <vector>

void KeepRoom(const std::string& viewName);  // of a view that is shown now
void PrepareRooms(const std::vector<std::string>& viewNames);  // of the first that will be, in the background
void KeepLastRoomOnly();  // memory is short
// Reads in the background what a view will show: true once all is there. Whoever keeps the function keeps it there.
std::function<bool()> PrepareArt(const std::string& viewName);
