// "savedLogin.xml": what the login remembers on this device. Several parts of the client have their own keys
// in it, so every change reads the file again and leaves other keys alone. Values that this process has set
// stay valid for it until it ends, whatever other processes write.
#pragma once
#include <map>
#include <optional>
#include <string>

#include "base/keyvalue.h"

base::KeyValues ReadSavedLogin();
std::string GetLoginParam(const std::string& key);  // "" if absent

// The origin of "ip" and "port". A temporary address is only used in that run.
inline constexpr const char *serverFromKey = "serverFrom", *typedServer = "typed",
                            *temporaryServer = "temporary";

using LoginParams = std::map<std::string, std::optional<base::KeyValue>>;  // no value removes the key
void SetLoginParams(const LoginParams& params);
