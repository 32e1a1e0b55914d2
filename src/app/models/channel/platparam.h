// Requests to the account web server and to the channel's kit, whose parameters the settings' maps describe.
//
//     {uid = "userid", zone = function(get) return get("serverId") end}
//
// A text names a value of the sources, a function makes one. What comes out empty is left out.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "script/value.h"

namespace engine {
struct HttpReply;
}

// The first source that holds a name gives it.
script::Table GetPlatParam(const script::Table& map, const std::vector<script::Table>& sources);

// The reply comes on the game thread.
void DoHttpReq(const std::string& address, const script::Table& params,
               std::function<void(const engine::HttpReply& reply)> done);
std::string FormBody(const script::Table& params);
script::Table ReadJsonReply(const engine::HttpReply& reply);  // no table when the reply isn't one
