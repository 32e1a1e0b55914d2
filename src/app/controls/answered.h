#pragma once
#include "app/controls/messagedelegate.h"

// Whether the server has replied to a failed request. It may have been carried out; there won't be another
// reply.
constexpr bool IsAnswered(NoReply reason) {
    return reason == NoReply::Refused || reason == NoReply::Unusable;
}
