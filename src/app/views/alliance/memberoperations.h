#pragma once
#include "app/controls/askserver.h"
#include "native/tags/people.h"

// What can be done with a member; `Raise` makes the highest officer the leader.
enum class MemberOp : int { Remove = 1, Raise, Lower };

inline void SendMemberOp(int64_t player, MemberOp operation) {
    AskQuietly(MSG_TAG::Guild_Member, {player, static_cast<int>(operation)});
}
