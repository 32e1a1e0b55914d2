#pragma once
#include <functional>

#include "app/controls/component/baseutil.h"
#include "app/controls/message/messagedelegate.h"

// What can be done with a member; `Raise` makes the highest officer the leader.
enum class MemberOp : int { Remove = 1, Raise, Lower };

inline void SendMemberOp(int64_t player, MemberOp operation, std::function<void()> done = nullptr) {
    MsgDelegate.SendSimpleWaitingMsg(MSG_TAG::Guild_Member, {player, static_cast<int>(operation)}, true,
                                     [done = std::move(done)](const TqrNetMsg& reply) {
                                         if (std::string error = reply.ReadString(); !error.empty())
                                             return FloatMsg(error, false);
                                         if (done) done();
                                     });
}
