#pragma once

namespace push {
struct Base_PushFloatMsg;
}

// Shows a line from the server as a floating text.
void FloatServerMessage(const push::Base_PushFloatMsg& notice);
