// Runs a development build as a channel's build, with a test kit instead of the channel's own kit.
#pragma once
#include "app/models/channel/testkit.h"

std::shared_ptr<TestKit> UseTestKit(const std::string& channel);
