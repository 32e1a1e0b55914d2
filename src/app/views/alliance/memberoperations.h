#pragma once

// What Guild_Member does with a member; `Raise` makes the highest officer the leader.
namespace MemberOp {
enum : int { Remove = 1, Raise, Lower };
}
