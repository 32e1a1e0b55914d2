// Changes the alliance's names, texts, flag and joining rule. One request can contain several changes.
#pragma once
#include <map>

#include "app/controls/askserver.h"
#include "app/controls/messagedelegate.h"
#include "native/tags/people.h"

enum class AllianceChangeKey : int { Name, TinyName, Manifesto, Notice, Flag, JoinRule };

using ChangeErrors = std::map<AllianceChangeKey, std::string>;  // for the changes that the server refused

inline void SendGuildChange(const std::vector<std::pair<AllianceChangeKey, MessageDelegate::Values>>& changes,
                            Kept<void(const ChangeErrors& errors)> done, bool waits = true) {
    TqrNetMsg request(MSG_TAG::Guild_Change);
    request.Write(std::ssize(changes));
    for (const auto& [key, values] : changes) {
        request.Write(static_cast<int>(key));
        for (const script::Value& value : values) WriteValue(request, value);
    }
    const auto answered = [done = std::move(done)](const TqrNetMsg& reply) {
        ChangeErrors errors;
        for (int count = reply.ReadCount(); count > 0; --count) {
            auto key = static_cast<AllianceChangeKey>(reply.ReadInt());
            if (std::string error = reply.ReadString(); !error.empty()) errors[key] = error;
        }
        done(errors);
    };
    waits ? AskServer(request, answered) : AskServerInBackground(request, answered);
}
