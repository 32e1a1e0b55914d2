// What new players do instead of what the guides show: they spend, lose, dismiss and ignore things, as far
// as the server allows it.
#pragma once
#include <string>
#include <vector>

#include "devserver/server.h"

// The names of these deviations: "soldiers", "disband", ...
std::vector<std::string> Deviations();

// Lets the player deviate from the guide while the king's task is open, in the way that `how` names, but
// without doing what the task asks for. Returns the number of requests that the server accepted.
int Deviate(dev::Lord& lord, int64_t task, const std::string& how);
