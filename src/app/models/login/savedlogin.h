// "savedLogin.xml": what the login remembers on this device. Several parts of the client have keys of their
// own in it, so every change reads the file again and leaves the other keys alone. What this client
// has set holds for it until it ends, whatever another one beside it writes.
#pragma once
#include <map>
#include <optional>
#include <string>

#include "base/keyvalue.h"

base::KeyValues ReadSavedLogin();
std::string GetLoginParam(const std::string& key);  // "" when absent

// Whose address "ip" and "port" are: one that the program was given counts for that run.
inline constexpr const char *serverFromKey = "serverFrom", *typedServer = "typed", *givenServer = "given";

using LoginParams = std::map<std::string, std::optional<base::KeyValue>>;  // no value removes the key
void SetLoginParams(const LoginParams& params);
