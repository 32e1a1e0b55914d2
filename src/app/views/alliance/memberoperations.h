#pragma once

// Operations of the Guild_Member request. `Raise` makes the highest officer the leader.
namespace MemberOp {
enum : int { Remove = 1, Raise, Lower };
}
