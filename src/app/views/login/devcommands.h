// Commands that developers type into the account box instead of an account.
#pragma once
#include <string>

enum class DevCommand { None, ServerBox, Done };
DevCommand RunDevCommand(const std::string& text);
