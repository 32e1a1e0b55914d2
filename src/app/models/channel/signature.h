// Signs data for external platforms.
#pragma once
#include <string>

std::string DoBase64_HMACSHA1(const std::string& key, const std::string& text);
