// The realm without a server: several lords, transactions, timed events, and the world file.
#include "devserver/realm.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/mail.h"
#include "record/player.h"
#include "record/social.h"
#include "record/warmap.h"
#include "row/city.h"
#include "row/own.h"

#include <gtest/gtest.h>
#include <sqlite3.h>
#include <unistd.h>

#include <cmath>
#include <filesystem>
#include <fstream>

#include "base/clock.h"
#include "base/format.h"
#include "base/log.h"
#include "devserver/economy.h"
#include "devserver/worldfile.h"
#include "rules/clock/servertime.h"
#include "rules/records/playerdatamgr.h"
#include "rules/records/records.h"

namespace {

using namespace dev;

std::string happened;
enum Trained : int64_t { Again = 77, Fails, StaysAsItIs };
// Records the end of each training that these tests add. No other timed event uses "herotrain" rows.
const RowTimer worked{&record::herotrain::endTime, [](Lord& lord, record::herotrain& training) {
                          if (training.heroId() < Again) return;          // a row of another test
                          happened += base::Format("%d:%d ", lord.playerId(), lord.Now());
                          if (training.heroId() == StaysAsItIs || lord.FindOne<record::item>()) return;
                          if (training.heroId() == Fails) {
                              training.Set({.endTime = lord.Now() + 5});
                              lord.Delete(training);
                              throw std::runtime_error("expected by a test");
                          }
                          training.Add({.trainLv = 1});
                          training.Set({.endTime = training.trainLv() < 3 ? lord.Now() + 60 : 0});
                      }};
const DailyTimer noon{12, 0, [](Realm&) { happened += "noon "; }};
const DailyTimer dinner{13, 0, [](Lord& lord) {
                            if (lord.account == "unlucky") throw std::runtime_error("expected by a test");
                            if (lord.account == "lucky") lord.FindOrThrow<record::player>().Add({.gold = 1});
                        }};

struct OneRealm : testing::Test {
    static constexpr int64_t start = 1700020800;  // 12:00:00 in the server's zone
    base::ManualClock clock{start};
    std::string file = testing::TempDir() + std::to_string(getpid()) + "realm.sqlite";

    void SetUp() override {
        base::SetClock(&clock);
        happened.clear();
        Forget();
    }
    void TearDown() override {
        base::SetClock(nullptr);
        Forget();
    }
    void Forget() {
        for (const char* part : {"", "-wal", "-shm"}) std::filesystem::remove(file + part);
    }
    static Lord& NewLord(Realm& realm) {
        Lord& lord = realm.NewLord();
        lord.Add<record::player>({.dataId = lord.playerId(), .level = 5, .gold = 100});
        return lord;
    }
};

}  // namespace

TEST_F(OneRealm, PrivateFieldsAreSavedButNeverSent) {
    {
        Realm realm;
        WorldFile worldFile(realm, file);
        Lord& lord = NewLord(realm);
        Listener news(lord);
        lord.listener = &news;
        auto& vault = lord.Add<row::calcore>({.currencyType = 2, .amount = 40, .ofLoans = 5});
        const auto changes = news.TakeChanges();
        ASSERT_EQ(changes.size(), 1u);
        PlayerDataMgr client;  // rejects messages with columns that it doesn't know
        client.init();
        client.OnSyncData(changes.front());
        EXPECT_EQ(client.FindRecord("calcore", vault.id())->Int("amount"), 40);
        vault.Set({.ofLoans = 6});
        lord.Add<row::played>({.wakes = 7});
        EXPECT_TRUE(news.TakeChanges().empty());
        lord.listener = nullptr;
    }
    Realm realm;
    const WorldFile worldFile(realm, file);
    Lord& lord = *realm.Lords().front();
    EXPECT_EQ(lord.FindOrThrow<row::calcore>().ofLoans(), 6);
    EXPECT_EQ(lord.FindOrThrow<row::played>().wakes(), 7);
}

TEST_F(OneRealm, ARefusalRevertsAllChanges) {
    Realm realm;
    Lord &lord = NewLord(realm), &other = NewLord(realm);
    auto& item = lord.Add<record::item>({.tmplId = 195, .stack = 3});
    Listener news(other);
    other.listener = &news;
    auto refused = [&] {
        realm.RunTransaction(lord, [&] {
            Pay(lord, {{1, 1, 40}});
            lord.Delete(item);
            lord.Enter({Room::Season, 4});
            lord.Add<record::warcity>({.cityId = 9});
            other.Add<record::talk>({.content = "nobody shall hear this"});
            other.SendChanges();
            Pay(lord, {{1, 1, 61}});
        });
    };
    EXPECT_THROW(refused(), std::runtime_error);
    EXPECT_EQ(lord.FindOrThrow<record::player>().gold(), 100);
    EXPECT_EQ(lord.FindOrThrow<record::item>().stack(), 3);
    EXPECT_FALSE(lord.RoomOf(Room::Season));
    EXPECT_EQ(news.outgoing, "");
    EXPECT_TRUE(news.TakeChanges().empty());
    int64_t id = other.Add<record::talk>({.content = "this"}).id();
    other.DeleteAll<record::talk>();
    EXPECT_GT(other.Add<record::talk>({}).id(), id) << "an id is never used again";
    other.listener = nullptr;
}

TEST_F(OneRealm, ARowAcceptsOnlyValuesOfItsSchema) {
    Realm realm;
    Lord& lord = NewLord(realm);
    Row& player = lord.FindOrThrow<record::player>();
    EXPECT_THROW(player.Set("gold", "100"), std::logic_error);
    EXPECT_THROW(player.Set("gold", std::nan("")), std::logic_error);
    EXPECT_THROW(player.Set("name", 7), std::logic_error);
    EXPECT_THROW(player.Add("name", 7), std::logic_error);
    const std::string item = "item", owner = "player";
    EXPECT_THROW(lord.Add(item, {{"stack", "3"}}), std::logic_error);
    EXPECT_THROW(lord.FindOne(owner, {{"name", 7}}), std::logic_error)
        << "a search for a value of the wrong type is an error, since it would find nothing";
    EXPECT_EQ(player.Int("gold"), 100);
    EXPECT_FALSE(lord.FindOne<record::item>());
}

// A timed event runs once, even if its row keeps the old time or the server ends meanwhile. Only failed
// events are repeated.
TEST_F(OneRealm, TimedEventsHappenOnce) {
    const int errors = base::ErrorCount();
    std::string once;
    {
        Realm realm;
        WorldFile worldFile(realm, file);
        Lord& lord = NewLord(realm);
        lord.Add<record::herotrain>({.heroId = int64_t{Fails}, .endTime = start + 10});
        auto& stays = lord.Add<record::herotrain>({.heroId = int64_t{StaysAsItIs}, .endTime = start + 20});
        lord.Add<record::herotrain>({.heroId = int64_t{StaysAsItIs}, .endTime = start + 200});
        clock.Advance(60);
        realm.Advance();
        once = base::Format("%d:%d %d:%d ", lord.playerId(), start + 10, lord.playerId(), start + 20);
        EXPECT_EQ(happened, once) << "an event happens once, and later events still happen";
        EXPECT_EQ(base::ErrorCount(), errors + 1);
        EXPECT_EQ(lord.FindOrThrow<record::herotrain>({.heroId = int64_t{Fails}}).endTime(), start + 10);
        auto refused = [&] {
            stays.Set({.endTime = start + 400});
            lord.Delete(stays);
            throw std::runtime_error("no");
        };
        EXPECT_THROW(realm.RunTransaction(lord, refused), std::runtime_error);
        realm.Advance();
        EXPECT_EQ(happened, once);
    }
    happened.clear();
    Realm realm;
    WorldFile worldFile(realm, file);
    clock.Advance(200);
    realm.Advance();
    const int64_t lord = realm.Lords()[0]->playerId();
    EXPECT_EQ(happened, base::Format("%d:%d %d:%d ", lord, start + 60, lord, start + 200))
        << "failed events are repeated, since a newer server may handle them";
    happened.clear();
    clock.Advance(7200);
    realm.Advance();
    EXPECT_EQ(happened, base::Format("%d:%d %d:%d ", lord, start + 3660, lord, start + 7260));
}

TEST_F(OneRealm, EventsThatFailedAtFirstHappenOnce) {
    Realm realm;
    Lord& lord = NewLord(realm);
    auto& training = lord.Add<record::herotrain>({.heroId = int64_t{Fails}, .endTime = start + 10});
    clock.Advance(60);
    realm.Advance();
    lord.Add<record::item>({.tmplId = 195});  // the event failed without this item
    clock.Advance(3600);
    realm.Advance();
    training.Set({.trainLv = 2});
    realm.Advance();
    EXPECT_EQ(happened,
              base::Format("%d:%d %d:%d ", lord.playerId(), start + 10, lord.playerId(), start + 3610));
}

TEST_F(OneRealm, AnErrorAffectsOnlyOnePlayer) {
    Realm realm;
    NewLord(realm).account = "unlucky";
    Lord& lucky = NewLord(realm);
    lucky.account = "lucky";
    clock.Advance(7200);
    realm.Advance();
    EXPECT_EQ(lucky.FindOrThrow<record::player>().gold(), 101);
}

TEST_F(OneRealm, OpensWithRowsThatNeedRepair) {
    const int errors = base::ErrorCount();
    {
        Realm realm;
        WorldFile worldFile(realm, file);
        Lord& lord = NewLord(realm);
        lord.Add<record::mail>({.time = 5, .name = "cut \xe5\x85 off"});
        lord.Add<record::item>({.tmplId = 195, .stack = 3});
        lord.Add<record::item>({.tmplId = 196});
        worldFile.Save();
    }
    EXPECT_EQ(base::ErrorCount(), errors + 1) << "rows that can't be kept are reported";
    sqlite3* rows = nullptr;
    ASSERT_EQ(sqlite3_open(file.c_str(), &rows), SQLITE_OK);
    const char* harm =
        R"(UPDATE row SET fields = '{"gold":"12","level":"high","name":5}' WHERE tag = 'player';
                          UPDATE row SET fields = '{"tmplId":' WHERE tag = 'item' AND fields LIKE '%196%')";
    EXPECT_EQ(sqlite3_exec(rows, harm, nullptr, nullptr, nullptr), SQLITE_OK);
    sqlite3_close(rows);
    for (int told : {4, 0}) {  // each defect is reported once
        const int before = base::ErrorCount();
        Realm realm;
        WorldFile worldFile(realm, file);
        Lord& lord = *realm.Lords().at(0);
        EXPECT_EQ(lord.FindOrThrow<record::player>().gold(), 12);
        EXPECT_EQ(lord.FindOrThrow<record::player>().level(), 0);
        EXPECT_EQ(lord.FindOrThrow<record::player>().name(), "5");
        EXPECT_EQ(lord.FindOrThrow<record::mail>().name(), "cut \uFFFD off");
        EXPECT_EQ(lord.FindOrThrow<record::item>().stack(), 3);
        EXPECT_EQ(base::ErrorCount() - before, told);
        worldFile.Save();
    }
}

TEST_F(OneRealm, RulesReadTheRecordsOfTheAskingPlayer) {
    Realm realm;
    Lord &rich = NewLord(realm), &poor = NewLord(realm);
    rich.FindOrThrow<record::player>().Set({.gold = 9000});
    rich.Enter({Room::Season, 1}), poor.Enter({Room::Season, 1});
    rich.Add<record::warcity>({.cityId = 9});
    rich.Add<record::team>({.pos = 1});
    ScopedRecordSource first(rich);
    {
        ScopedRecordSource second(poor);
        EXPECT_EQ(PlayerRecord()->gold(), 100);
        EXPECT_EQ(PlayerId(), poor.playerId());
        EXPECT_TRUE(OneRecord<record::warcity>({.cityId = 9}));
        EXPECT_FALSE(OneRecord<record::team>());
        EXPECT_EQ(ServerDate().hour, 12);
    }
    EXPECT_EQ(PlayerRecord()->gold(), 9000);
}

TEST_F(OneRealm, ContinuesAfterARestart) {
    int64_t lordId = 0, lot = 0;
    {
        Realm realm(5);
        WorldFile worldFile(realm, file);
        Lord& lord = NewLord(realm);
        lord.account = "somebody";
        lord.Enter({Room::Season, 2});
        lord.Add<record::warcity>({.cityId = 9, .castellanName = "老兵"});
        lord.Add<record::herotrain>({.heroId = 77, .endTime = start + 30, .trainLv = 1});
        lord.DeleteAll<record::item>();
        lordId = lord.playerId();
        worldFile.Save();
        Realm twin(5);
        lot = (twin.RandomBelow(1000000), twin.RandomBelow(1000000));
        realm.RandomBelow(1000000);
        lord.FindOrThrow<record::player>().Set({.gold = 7});
    }
    clock.Advance(86400);
    Realm realm(99);
    WorldFile worldFile(realm, file);
    Lord& lord = realm.FindOrThrow(lordId);
    EXPECT_EQ(realm.RandomBelow(1000000), lot);
    EXPECT_EQ(lord.account, "somebody");
    EXPECT_EQ(lord.FindOrThrow<record::player>().gold(), 7);
    EXPECT_EQ(lord.FindOrThrow<record::warcity>().castellanName(), "老兵");
    realm.Advance();  // runs the events that were due during the pause, each at its own time
    EXPECT_EQ(happened, base::Format("%d:%d %d:%d noon ", lordId, start + 30, lordId, start + 90));
    EXPECT_EQ(lord.FindOrThrow<record::herotrain>().trainLv(), 3);
    EXPECT_NE(realm.NewLord().playerId(), lordId);
}

TEST_F(OneRealm, LeavesForeignFilesAlone) {
    std::ofstream(file) << "a letter to my mother, which is long enough to be a page of it";
    Realm realm;
    EXPECT_THROW(WorldFile(realm, file), std::runtime_error);
    std::ifstream text(file);
    EXPECT_EQ(std::string(std::istreambuf_iterator<char>(text), {}).substr(0, 8), "a letter");
}
