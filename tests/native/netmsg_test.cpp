#include "native/netmsg.h"

#include <gtest/gtest.h>

#include <random>

TEST(NetMsg, ValuesSurviveARoundTrip) {
    TqrNetMsg sent(8198);
    sent.Write(int64_t{9007199254740993}).Write(-2.5).Write("盾").Write(true).Write(7.0).Write("12");
    std::string bytes = sent.ToBytes() + sent.ToBytes().substr(0, 9);
    std::string_view view = bytes;
    TqrNetMsg message;
    ASSERT_TRUE(TqrNetMsg::ExtractFirst(view, message));
    EXPECT_FALSE(TqrNetMsg::ExtractFirst(view, message));
    EXPECT_EQ(message.ReadLLong(), 9007199254740993);
    EXPECT_EQ(message.Tag(), 8198);
    EXPECT_EQ(message.ReadNumber(), -2.5);
    EXPECT_EQ(message.ReadString(), "盾");
    EXPECT_EQ(message.ReadNumber(), 1);
    EXPECT_EQ(message.ReadString(), "7");
    EXPECT_EQ(message.ReadLLong(), 12);
    EXPECT_TRUE(message.AtEnd());
    EXPECT_THROW(message.ReadNumber(), NetMsgError);
    message.Rewind();
    EXPECT_THROW(message.ReadCount(), NetMsgError);
}

// For any input, reading yields messages, asks for more bytes, or throws a NetMsgError.
TEST(NetMsg, SurvivesAnyBytes) {
    std::mt19937 random(7);
    std::string good = TqrNetMsg(3).Write(5).Write("text").Write(0.5).ToBytes();
    for (int round = 0; round < 200000; ++round) {
        std::string bytes = good + good;
        for (int i = 0; i < 3; ++i) bytes[random() % bytes.size()] = static_cast<char>(random());
        std::string_view view = bytes;
        TqrNetMsg message;
        try {
            while (TqrNetMsg::ExtractFirst(view, message))
                while (!message.AtEnd()) message.ReadString();
        } catch (const NetMsgError&) {}
    }
}
