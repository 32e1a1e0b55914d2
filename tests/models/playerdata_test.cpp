#include "native/tags/session.h"
#include "record/army.h"
#include "record/warmap.h"
#include "rules/records/playerdatamgr.h"

#include <gtest/gtest.h>

#include "app/controls/listening.h"
#include "base/log.h"
#include "base/mismatch.h"
#include "engine/engine.h"
#include "native/network.h"
#include "script/script.h"
#include "support/playerworld.h"

using engine::New;
using engine::Node;

namespace {

PlayerDataMgr& Data() { return GetManager<PlayerDataMgr>(); }

// Writes sync messages as the server does.
struct SendChanges {
    TqrNetMsg message;
    explicit SendChanges(int tag = MSG_TAG::MsgTpLogicSyncData, int serverIndex = 0) : message(tag) {
        message.Write(256 + serverIndex);
    }
    SendChanges& Count(int count) { return message.Write(count), *this; }
    const RecordSchema* schema = nullptr;
    SendChanges& Table(const std::string& tag, uint32_t change = 0) {
        schema = Data().Schema(tag);
        message.Write(tag).Write(static_cast<int64_t>(schema->structtag + change));
        return *this;
    }
    template <class... T>
    SendChanges& Row(int id, const T&... values) {
        message.Write(id);
        (message.Write(values), ...);
        for (size_t i = sizeof...(values); i > 0 && i < schema->columns.size(); ++i) message.Write(0);
        return *this;
    }
    void Send() { NetWork::getInstance()->Deliver(message); }
};

struct PlayerData : testing::Test {
    std::vector<std::string> heard;
    std::shared_ptr<Node> view = New<Node>();
    void SetUp() override {
        Data()._createSwap();
        Data()._doSwap();
        ListenPlayerDataChange(*view, {"item", "team"}, [this](const std::string& key, const Change& change) {
            std::string line = key;
            for (auto& [id, record] : change.records) line += " " + std::to_string(id) + (record ? "" : "x");
            heard.push_back(line);
        });
    }
    void TearDown() override { view->Cleanup(); }
    void SendItems() {
        SendChanges()
            .Count(1)
            .Table("item")
            .Count(3)
            .Row(1, 100, 5)
            .Row(2, 200, 6)
            .Row(3, 100, 7)
            .Count(0)
            .Send();
    }
};

}  // namespace

TEST_F(PlayerData, SyncsChangeRecordsInPlaceAndAnnounceOnce) {
    SendItems();
    RecordPtr first = Data().GetPlayerData("item", 1);
    SendChanges()
        .Count(2)
        .Table("item")
        .Count(1)
        .Row(1, 100, 50)
        .Table("team")
        .Count(1)
        .Row(9, 1, 2, 3)
        .Count(1)
        .Table("item")
        .Count(2)
        .Row(2)
        .Row(77)
        .Send();
    EXPECT_EQ(heard, (std::vector<std::string>{"item 1 2 3", "item 1 2x"}));
    EXPECT_EQ(first, Data().GetPlayerData("item", 1));
    EXPECT_EQ(first->Int("stack"), 50);
    EXPECT_EQ(Data().GetPlayerDataAmount("item"), 2);
    EXPECT_THROW(first->Int("stak"), base::Mismatch);
    EXPECT_EQ(Data().GetPlayerData("nothing", 1), nullptr);
}

TEST_F(PlayerData, QueriesFollowEveryChange) {
    SendItems();
    EXPECT_EQ(Data().GetPlayerDataAmount("item", {{"tmplId", 100}}), 2);
    EXPECT_EQ(Data().GetPlayerDataOne("item", {{"tmplId", 100}, {"stack", 7}})->dataId(), 3);
    SendChanges().Count(1).Table("item").Count(1).Row(3, 300, 7).Count(0).Send();
    EXPECT_EQ(Data().GetPlayerDataAmount("item", {{"tmplId", 100}}), 1);
    Data().GetPlayerData("item", 1)->Set("tmplId", 300);
    EXPECT_EQ(Data().GetPlayerDataAll("item", {{"tmplId", 300}}).size(), 2u);
    heard.clear();
    engine::TheEngine().Step(0);
    NotifyDispatch.DeliverQueue();
    EXPECT_EQ(heard, std::vector<std::string>{"item 1"});
    Data().DeletePlayerData("item", 3);
    EXPECT_EQ(Data().FastGetPlayerData("item", "tmplId", 300)->dataId(), 1);
    EXPECT_EQ(Data().GetPlayerDataAmount("item", {{"other", 1}}), 0);
}

TEST_F(PlayerData, UnknownFieldsAreReportedWithoutHarm) {
    SendItems();
    std::vector<base::Harm> harms;
    base::SetErrorHook([&](const std::string&, base::Harm harm) { harms.push_back(harm); });
    const RecordPtr item = Data().GetPlayerData("item", 1);
    item->Set("isNew", 0);
    Data().DeletePlayerData("nothing", 1);
    Data().DeletePlayerDataAll("nobody");
    EXPECT_EQ(harms, std::vector(3, base::Harm::None));
    item->Set("dataId", 2);
    EXPECT_EQ(harms.back(), base::Harm::Fatal) << "a changed id is fatal, whatever the schemas say";
    base::SetErrorHook(nullptr);
    EXPECT_EQ(item->dataId(), 1);
}

TEST_F(PlayerData, AFilteredSyncReplacesTheMatchingRecords) {
    SendItems();
    RecordPtr first = Data().GetPlayerData("item", 1);
    heard.clear();
    SendChanges by(MSG_TAG::MsgTpLogicSyncDataByFilter);
    by.Count(1).Table("item").Count(1).message.Write("tmplId").Write(1).Write(100);
    by.Count(1).Row(1, 100, 9).Send();
    EXPECT_EQ(heard, std::vector<std::string>{"item 1 3x"});
    EXPECT_EQ(first, Data().GetPlayerData("item", 1));
    EXPECT_EQ(Data().GetPlayerDataAmount("item"), 2);
}

TEST_F(PlayerData, BrokenSyncsAreDroppedWhole) {
    SendItems();
    base::PrintFunc print = base::SetPrintFunc([](const std::string&) {});
    SendChanges().Count(2).Table("item").Count(1).Row(1, 1, 1).Table("team", 1).Count(0).Count(0).Send();
    SendChanges().Count(1).Table("item").Count(2).Row(1, 1, 1).Send();
    base::SetPrintFunc(print);
    EXPECT_EQ(Data().GetPlayerData("item", 1)->Int("stack"), 5);
}

TEST_F(PlayerData, DelayedSyncsAreAppliedTogether) {
    Data().SetDataCache(3, true);
    SendChanges(MSG_TAG::MsgTpLogicSyncData, 3).Count(1).Table("item").Count(1).Row(1, 1, 1).Count(0).Send();
    SendChanges(MSG_TAG::MsgTpLogicSyncData, 3).Count(1).Table("item").Count(1).Row(2, 1, 1).Count(0).Send();
    EXPECT_EQ(Data().GetPlayerDataAmount("item"), 0);
    Data().SetDataCache(3, false);
    EXPECT_EQ(heard, std::vector<std::string>{"item 1 2"});
}

TEST_F(PlayerData, TheSwapStoreIsVisibleOnlyAfterTheSwap) {
    SendItems();
    Data()._createSwap();
    Data().PauseNotify();
    heard.clear();
    SendChanges().Count(1).Table("team").Count(1).Row(1, 1, 1, 1).Count(0).Send();
    EXPECT_EQ(Data().GetPlayerDataAmount("item"), 3);
    EXPECT_EQ(Data().GetPlayerDataAmount("team"), 0);
    Data().ResumeNotify();
    Data()._doSwap();
    EXPECT_EQ(Data().GetPlayerDataAmount("item"), 0);
    EXPECT_EQ(Data().GetPlayerDataAmount("team"), 1);
    EXPECT_TRUE(heard.empty());
}

TEST_F(PlayerData, ScriptsReadRecordsAndChildren) {
    SendChanges()
        .Count(2)
        .Table("team")
        .Count(1)
        .Row(5, 1, 2, 3)
        .Table("teamsoldier")
        .Count(2)
        .Row(1, 5, 1, 10, 1, 99)
        .Row(2, 6, 1, 10, 1, 98)
        .Count(0)
        .Send();
    auto read = script::Evaluate(R"(function(data)
        local team = data:GetPlayerDataOne('team', {pos = 1})
        local sum = 0
        for id, soldier in pairs(team.teamsoldier) do sum = sum + soldier.amount + id end
        return sum + team.dataId
    end)",
                                 "test")
                    .AsFunction();
    EXPECT_EQ(read(Data().shared_from_this()).Number(), 105);
}

TEST_F(PlayerWorld, AnOverlayReplacesItsRecord) {
    const int64_t own = PlayerId();
    Add<record::wararmy>({.dataId = 1, .teamId = 7, .armyPlayerId = own, .cityId = 1});
    Add<record::wararmy>({.dataId = 2, .teamId = 8, .armyPlayerId = own, .cityId = 1});
    Add<record::warguidearmy>({.dataId = 40, .teamId = 8, .armyPlayerId = own, .cityId = 9});
    SendChanges();
    PlayerDataMgr& data = GetManager<PlayerDataMgr>();
    data.setCoverMapping("wararmy", "warguidearmy", {"teamId", "armyPlayerId"});
    EXPECT_EQ(data.GetPlayerDataOne("wararmy", {{"cityId", 9}})->dataId(), 40);
    EXPECT_EQ(data.GetPlayerData("wararmy", 1)->Int("cityId"), 1);
    const script::Value listed =
        script::Evaluate("function(data) return data:GetPlayerDataAll('wararmy')[2].dataId end", "test")
            .AsFunction()(data.shared_from_this());
    EXPECT_EQ(listed.Int(), 40) << "an overlay has an id of its own";
    data.removeCoverMapping("wararmy");
    EXPECT_EQ(data.GetPlayerDataOne("wararmy", {{"cityId", 9}}), nullptr);
}

TEST_F(PlayerWorld, AnOverlayMayHaveOtherColumns) {
    Add<record::soldier>({.tmplId = 1, .level = 2, .star = 3});
    Add<record::homesoldier>({.tmplId = 1, .level = 9});
    SendChanges();
    Data().setCoverMapping("soldier", "homesoldier", {"tmplId"});
    const auto shown = AsPtr<record::soldier>(Data().GetPlayerDataOne("soldier"));
    Data().removeCoverMapping("soldier");
    EXPECT_EQ(shown->level(), 9);
    EXPECT_EQ(shown->star(), 3);
}
