#pragma once
#include "app/controls/messagedelegate.h"

// Whether the server has replied to a request that failed. If it has, no other reply follows, and the server
// may have carried out the request nevertheless.
constexpr bool HasServerReplied(NoReply reason) {
    return reason == NoReply::Refused || reason == NoReply::Unusable;
}
