// Tests the chat lines that wait to be announced, and the server's rankings.
#include "app/models/chatmgr.h"
#include "record/social.h"
#include "rules/social/rankmgr.h"
#include "support/playerworld.h"

namespace {
struct Social : PlayerWorld {
    void SetUp() override {
        PlayerWorld::SetUp();
        Reset();
        Chat();
        start = newest = std::max(newest, noon) + 100;
    }
    void Say(int64_t time, const char* text = "") {
        newest = std::max(newest, time);
        Add<record::talk>({.type = 1, .time = time, .content = text});
    }
    static std::string Waiting() {
        std::string texts;
        while (auto talk = Chat().PopNewChat()) texts += talk->content();
        return texts;
    }
    static inline int64_t newest = 0;  // kept between tests, like the chat's model
    int64_t start = 0;
};
}  // namespace

TEST_F(Social, NewChatMessagesWaitInOrder) {
    Say(start + 5, "c");
    Say(start + 2, "a");
    Say(start + 5, "d");
    Say(start + 3, "b");
    SendChanges();
    EXPECT_EQ(Waiting(), "abcd");
    Say(start + 5, "x");  // as old as the newest line that was announced
    SendChanges();
    EXPECT_EQ(Waiting(), "");
    for (int i = 0; i < 25; ++i) Say(start + 10 + i, i < 5 ? "x" : i == 5 ? "(" : i == 24 ? ")" : ".");
    SendChanges();
    EXPECT_EQ(Waiting(), "(" + std::string(18, '.') + ")");
}

TEST_F(Social, MessagesOnTheOpenPageDontWait) {
    Screens().isShown = [](const std::string& view) { return view == "chat.uichatmain"; };
    Say(start + 5, "seen");
    SendChanges();
    Screens().isShown = nullptr;
    Say(start + 4, "older");
    SendChanges();
    EXPECT_EQ(Waiting(), "");
    Say(start + 6, "new");
    SendChanges();
    Reset();  // another player has logged in
    EXPECT_EQ(Waiting(), "");
}

TEST_F(Social, RankingsAreSortedAndKnowThePlayer) {
    for (const char* tag : {RankManager::Level, RankManager::FightPower})
        for (int rank : {3, 1, 2}) world.Add(tag, {{"rank", rank}, {"rankPlayerId", 10 - rank}});
    SendChanges();
    auto ranking = Rankings().GetRankLevelList();
    ASSERT_EQ(ranking.rows.size(), 3);
    EXPECT_EQ(ranking.rows[0]->rank(), 1);
    EXPECT_EQ(ranking.own, ranking.rows[2]);
    Rankings().clearCache(RankManager::Level);
    Rankings().clearCache(RankManager::FightPower);
    EXPECT_TRUE(Rankings().GetRankLevelList().rows.empty());
    EXPECT_FALSE(Rankings().GetRankLevelList().own);
    EXPECT_EQ(Rankings().GetRankLevelList(2).rows.size(), 3);
}
