// What newcomers do otherwise than they are shown: they spend, lose, dismiss and leave alone, as far as the server lets them.
#pragma once
#include <string>
#include <vector>

#include "devserver/server.h"

// Their names: "soldiers", "disband", ...
std::vector<std::string> Deviations();

// He does so while the king's task is open, and leaves alone what it is about. How many requests the server took.
int Deviate(dev::Lord& lord, int64_t task, const std::string& how);
