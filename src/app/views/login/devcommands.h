// What developers type into the account box in place of an account.
#pragma once
#include <string>

enum class DevCommand { None, ServerBox, Done };
DevCommand RunDevCommand(const std::string& text);
