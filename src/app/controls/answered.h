#pragma once
#include "app/controls/messagedelegate.h"

// What he asked for may have been done; no other answer will come.
constexpr bool IsAnswered(NoReply reason) {
    return reason == NoReply::Refused || reason == NoReply::Unusable;
}
