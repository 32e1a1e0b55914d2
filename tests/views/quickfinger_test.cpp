// Tests quick taps in every view: they hit what has appeared before the player could see it.
#include "app/controls/hastytap.h"
#include "base/clock.h"
#include "everyview.h"
#include "native/tags/army.h"
#include "native/tags/goods.h"
#include "native/tags/lands.h"
#include "native/tags/war.h"
#include "record/activity.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/economy/currencytypes.h"

using namespace engine;

namespace {

struct QuickFinger : EveryView {
    void SetUp() override {
        EveryView::SetUp();
        constexpr int64_t plenty = 50'000'000;
        for (int currency = CURRENCY_TYPE::RMB; currency <= CURRENCY_TYPE::Silver; ++currency)
            World().FindOrThrow<record::player>().Set(CURRENCY_NAME(currency), plenty);
        SyncWorld();
    }
    using Held = std::map<std::string, int64_t>;
    Held Holdings() {
        Held held;
        for (int currency = CURRENCY_TYPE::RMB; currency <= CURRENCY_TYPE::Silver; ++currency)
            held[CURRENCY_NAME(currency)] =
                World().FindOrThrow<record::player>().Int(CURRENCY_NAME(currency));
        for (const char* things : {"hero", "heroskill", "equip", "mail", "dsmail", "guildnote"})
            held[things] = std::ssize(World().All(things));
        for (const char* things : {"item", "heroSoul"})
            for (const dev::Row* row : World().All(things)) held[things] += row->Int("stack");
        return held;
    }

    static void Watch(double seconds) {  // uses long frames, because nobody watches
        constexpr double frame = 0.05;
        for (double passed = 0; passed < seconds; passed += frame) {
            dynamic_cast<base::ManualClock&>(base::TheClock()).Advance(frame);
            TheEngine().RunFrame(frame);
        }
    }
    static std::shared_ptr<engine::Scene> Show(const std::string& name, const std::string& arguments) {
        const auto scene = New<engine::Scene>("test");
        TheEngine().RunScene(scene);
        AddToMiddle(*scene, AppStatic->MakeView(name, ReadViewArguments(arguments)));
        Watch(0.5);
        return scene;
    }
    static void Poke(Vec2 place, double after = 0) {
        TheEngine().touches.Began(1, place);
        TheEngine().touches.Ended(1, place);
        Watch(after);
    }
    // Taps something that has only just appeared under the finger.
    static void TapUnseen(Vec2 place) {
        ForgetTaps();
        const auto former = New<Node>();
        former->ListenTouch({.began = [](const Touch&) { return true; }});
        TheEngine().RunningScene()->AddChild(former, 1000);
        Poke(place);
        former->RemoveFromParent();
        Poke(place, 0.25);
    }
};

}  // namespace

TEST_F(QuickFinger, LosesNothingToUnseenButtons) {
    const std::set<std::string> others{"city.uicity",  // taps would mostly hit houses
                                       "player.uisettinglanguage"};  // this one logs out
    for (const auto& [name, arguments] : ViewExamples()) {
        if (arguments == "-" || name.starts_with("editor.") || others.contains(name)) continue;
        auto scene = Show(name, arguments);
        std::vector<Vec2> places;
        FindTaps(*scene, places);
        for (const Vec2 place : places) {
            const size_t views = scene->Children().size();
            const Held before = Holdings();
            TapUnseen(place);
            for (const auto& [what, amount] : Holdings())
                EXPECT_GE(amount, before.contains(what) ? before.at(what) : 0)
                    << what << " was spent by a tap at " << place.x << ", " << place.y << " on " << name
                    << " " << arguments;
            if (TheEngine().RunningScene() != scene.get() || scene->Children().size() != views)
                scene = Show(name, arguments);
        }
        RunUntil([] { return !scenestack.IsChanging(); });
        TakeErrors();
    }
    const std::set<int> spends{MSG_TAG::Raid_SetProtect, MSG_TAG::War_MoveCity,
                               MSG_TAG::War_ServantAssembleCity};
    for (const int tag : spends)
        EXPECT_EQ(server.requests[tag], 0) << "a tap used something that is limited per day";
}

// The player must see each result, and each next offer, before the next draw.
TEST_F(QuickFinger, PaysOnceUntilTheResultWasSeen) {
    const struct {
        const char *view, *arguments, *button, *again;
        int tag;
    } draws[] = {
        {"hero.uiherotalentrand", "hero:2", "btRand_1", "btRand_2", MSG_TAG::Hero_TalendRand},
        {"bag.uiequiprand", "equip:1", "btRand_1", "btRand_2", MSG_TAG::Equip_RandExAttr},
        {"hero.uiherolistpagesoul", "", "btnRefresh", "btnRefresh", MSG_TAG::Shop_Refresh},
        {"war.season.uiwartreasurehouse", "", "btRefresh", "btRefresh", MSG_TAG::War_WarTreasure_Refresh},
        {"activity.uiactivitysales", "", "btBug", "btBug", MSG_TAG::Activity_DailySellBuy},
    };
    for (const auto& draw : draws) {
        SCOPED_TRACE(draw.view);
        Show(draw.view, draw.arguments);
        for (int times = 1; times <= 2; ++times) {
            Watch(1.5);
            const Node& button = Find(times == 1 ? draw.button : draw.again);
            const Vec2 place = button.ToWorld({button.GetSize().width / 2, button.GetSize().height / 2});
            for (int tap = 0; tap < 8; ++tap)  // with two fingers
                Poke({place.x + (tap % 2 ? 35.f : -35.f), place.y}, 0.25);
            EXPECT_EQ(server.requests[draw.tag], times);
        }
    }
    EXPECT_EQ(server.requests[MSG_TAG::Hero_TalendRandAck], 0);
    EXPECT_EQ(server.requests[MSG_TAG::Equip_RandExAttrSave], 0);
}

TEST_F(QuickFinger, SeesEachResultBeforeDeciding) {
    const auto tap = [this](const char* name, double after) {
        const Node& button = Find(name);
        Poke(button.ToWorld({button.GetSize().width / 2, button.GetSize().height / 2}), after);
    };
    Show("hero.uiherotalentrand", "hero:2");
    Watch(0.5);
    tap("btRand_1", 1);
    tap("btRand_2", 0.3);
    for (const int decided : {0, 1}) {
        tap("btSave", 0.3);
        EXPECT_EQ(server.requests[MSG_TAG::Hero_TalendRandAck], decided);
    }
}

// Two fingers tap in turn, one on the button and one beside it. Each tap must be matched with the earlier
// taps of the same finger.
TEST_F(QuickFinger, IsDistinguishedFromASecondFinger) {
    const auto scene = Show("bag.uiequiprand", "equip:1");
    const Node& button = Find("btRand_1");
    const Vec2 on = button.ToWorld({button.GetSize().width / 2, button.GetSize().height / 2}),
               beside = on - Vec2{button.GetSize().width / 2 + 40, 0};
    const auto cover = New<Node>();
    cover->ListenTouch({.began = [](const Touch&) { return true; },
                        .ended = [&cover](const Touch&) { return cover->RemoveFromParent(), false; }});
    scene->AddChild(cover, 1000);
    TheEngine().touches.Began(1, beside);
    for (int tap = 0; tap < 6; ++tap) {
        const bool isFirst = tap % 2;
        TheEngine().touches.Began(isFirst ? 1 : 2, isFirst ? beside : on);
        TheEngine().touches.Ended(isFirst ? 2 : 1, isFirst ? on : beside);
        Watch(0.1);
    }
    EXPECT_EQ(server.requests[MSG_TAG::Equip_RandExAttr], 0);
}

// After using something, the player must see what is left before using more.
TEST_F(QuickFinger, SeesWhatIsLeftBeforeUsingMore) {
    constexpr int book = 195, some = 50;
    World().DeleteAll<record::item>({.tmplId = book});
    World().Add<record::item>({.tmplId = book, .stack = some});
    const std::string learner = std::to_string(World().FindOrThrow<record::hero>({.level = 1}).id());
    const struct {
        std::string view, arguments;
        std::vector<std::string> taps;
    } uses[] = {
        {"bag.uiequipshopblacksmith", "", {"btOpen", "btSure"}},
        {"hero.uihero", learner, {"btnOpenView", "btnAdd"}},
    };
    SyncWorld();
    const auto held = [](const auto& player, const auto& items) {
        std::vector<int64_t> all;
        for (int currency = CURRENCY_TYPE::RMB; currency <= CURRENCY_TYPE::Silver; ++currency)
            all.push_back(player->Int(CURRENCY_NAME(currency)));
        for (const auto& item : items) all.push_back(item->stack());
        return all;
    };
    for (const auto& use : uses) {
        SCOPED_TRACE(use.view);
        server.quirks = dev::Quirks("later:0.7");
        Show(use.view, use.arguments);
        const auto before = held(World().FindOne<record::player>(), World().All<record::item>());
        for (const std::string& button : use.taps) Tap(button), Watch(0.5);
        ASSERT_TRUE(RunUntil([] { return TheEngine().touches.IsEnabled(); }));
        EXPECT_NE(held(World().FindOne<record::player>(), World().All<record::item>()), before);
        EXPECT_EQ(held(OneRecord<record::player>(), AllRecords<record::item>()),
                  held(World().FindOne<record::player>(), World().All<record::item>()));
        SyncWorld();
    }
}

// After the day's free draw, the button under the finger shows the price of the next one. The client may
// learn that late.
TEST_F(QuickFinger, DoesntPayForAnOfferThatWasFree) {
    const auto& learner = World().FindOrThrow<record::hero>({.level = 1});
    const int64_t training = World().Add<record::herotrain>({.heroId = learner.id(), .trainLv = 1}).id();
    const struct {
        std::string view, arguments, button;
        int tag;
    } offers[] = {
        {"tavern.uitavern", "", "btBuy_2", MSG_TAG::Home_Tavern},
        {"activity.uiactivitybigwheel", "", "btChou", MSG_TAG::Activity_BigWheel_ReqWheel},
        {"hero.uiherotraincrash", std::to_string(training), "btCrash", MSG_TAG::Hero_TrainCrash},
    };
    const struct {
        const char* quirks;
        double beat;
    } rhythms[] = {{"", 0.2}, {"later:0.7", 0.2}};
    for (const auto& [quirks, beat] : rhythms) {
        server.quirks = dev::Quirks();
        World().FindOrThrow<record::tavern>().Set({.goldFreeTime = 0});
        World().FindOrThrow<record::bigwheel>().Set({.todaytimes = 1});
        World().DeleteAll<record::herotraincrash>();
        SyncWorld();
        server.requests.clear();
        server.quirks = dev::Quirks(quirks);
        for (const auto& offer : offers) {
            SCOPED_TRACE(offer.view + " " + quirks);
            const int64_t gold = World().FindOrThrow<record::player>().gold();
            Show(offer.view, offer.arguments);
            const Node& button = Find(offer.button);
            const Vec2 place = button.ToWorld({button.GetSize().width / 2, button.GetSize().height / 2});
            for (double passed = 0; passed < 2.7; passed += beat) Poke(place, beat);
            EXPECT_EQ(server.requests[offer.tag], 1);
            EXPECT_EQ(World().FindOrThrow<record::player>().gold(), gold);
            EXPECT_TRUE(RunUntil([] { return TheEngine().touches.IsEnabled(); }));
        }
    }
}
