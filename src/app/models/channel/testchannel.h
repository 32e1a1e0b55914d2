// A development build may be any channel's: with a test kit in place of that channel's own.
#pragma once
#include "app/models/channel/testkit.h"

std::shared_ptr<TestKit> UseTestKit(const std::string& channel);
