#pragma once
#include "app/controls/messagedelegate.h"

// Whether the server has replied to a failed request. If so, it sends no other reply, and might have carried
// out the request nevertheless.
constexpr bool HasServerReplied(NoReply reason) {
    return reason == NoReply::Refused || reason == NoReply::Unusable;
}
