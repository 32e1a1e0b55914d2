// A server without clients. Lords send their requests directly, and the test sets the time.
#pragma once
#include <gtest/gtest.h>

#include "base/clock.h"
#include "devserver/server.h"
#include "message/alliance.h"

struct ServerTest : testing::Test {
    static constexpr int64_t noon = 1700020800;  // 12:00:00 in the server's zone
    base::ManualClock clock{noon};
    void SetUp() override { base::SetClock(&clock); }
    void TearDown() override { base::SetClock(nullptr); }

    static std::string SendRequest(dev::Lord& lord, const TqrNetMsg& request) {
        return dev::Server::SendRequest(lord, request);
    }
    static std::string FoundAlliance(dev::Lord& lord) {
        return SendRequest(lord, request::Guild_Create{.playerId = 0,
                                                       .name = "Friends",
                                                       .tinyName = "NEW",
                                                       .outDesc = "",
                                                       .flag = 1,
                                                       .fColor = 1,
                                                       .fEmblem = 1,
                                                       .token = 0});
    }
};
