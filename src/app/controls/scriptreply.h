#pragma once
#include "app/controls/messagedelegate.h"

// Hands whole replies, refusals too, to a function of a data text, which reads them value by value. None for no function.
MessageDelegate::Reply ReadBy(const script::Function& function);
