#pragma once
#include "app/controls/messagedelegate.h"

// Passes whole replies, also refusals, to a script's function, which reads them value by value. Null without
// a function.
MessageDelegate::Reply MakeScriptReply(const script::Function& function);
