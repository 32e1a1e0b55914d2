// Requests to the account web server and to the channel's kit. Maps in the
// settings describe their parameters.
//
//     {uid = "userid", zone = function(get) return get("serverId") end}
//
// A text is the name of a value in the sources, a function computes a value. Empty results are omitted.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "script/value.h"

namespace engine {
struct HttpReply;
}

// Returns the parameters that `map` describes. Each name is looked up in the sources, in their order.
script::Table GetPlatParam(const script::Table& map, const std::vector<script::Table>& sources);

// Sends the parameters to a web server, as a form. `done` is called on the game thread.
void DoHttpReq(const std::string& address, const script::Table& params,
               std::function<void(const engine::HttpReply& reply)> done);
std::string EncodeFormBody(const script::Table& params);
// Returns an empty handle if the reply isn't a JSON table.
script::Table ReadJsonReply(const engine::HttpReply& reply);
