// A server whose replies lack their last value, as the replies of an older or a newer server may.
//
//     ShortReplies replies{server};  // before the player connects
//     replies.areShort = true;
#pragma once
#include "devserver/server.h"
#include "native/network.h"

struct ShortReplies {
    bool areShort = false;

    explicit ShortReplies(const dev::Server& server) : asked_(server.requests) {
        NetWork::LocalConnector& door = NetWork::LocalServers().at(server.Port());
        door = [this, whole = door](std::function<void(std::string)> back) {
            return whole([this, back = std::move(back)](const std::string& bytes) {
                back(areShort ? Shortened(bytes) : bytes);
            });
        };
    }

  private:
    std::string Shortened(std::string_view bytes) const {
        std::string shortened;
        for (TqrNetMsg message; TqrNetMsg::ExtractFirst(bytes, message);) {
            const int tag = message.Tag();
            size_t count = 0;
            for (; !message.AtEnd(); ++count) TqrNetMsg().AppendFrom(message, 1);
            message.Rewind();
            const bool isReply = asked_.contains(tag) && count > 0;
            shortened +=
                isReply ? TqrNetMsg(tag).AppendFrom(message, count - 1).ToBytes() : message.ToBytes();
        }
        return shortened;
    }

    const std::map<int, int>& asked_;
};
