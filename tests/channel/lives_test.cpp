// Random lives of a player whose channel kit, store, connection and servers keep failing. After each round
// everything works again: then the player must get into the game as the kit's user, and everything that was
// paid must arrive exactly once. FUZZ_SECONDS=600 plays more lives; a failure prints its FUZZ_SEED.
#include <set>

#include "app/controls/hastytap.h"
#include "app/controls/waitingutil.h"
#include "app/models/login/savedlogin.h"
#include "app/models/purchase.h"
#include "channel/channel.h"
#include "config/equipment.h"
#include "engine/widgetat.h"
#include "native/tags/session.h"
#include "record/activity.h"
#include "rules/economy/activitymgr.h"
#include "rules/tables/settings.h"
#include "script/script.h"
#include "support/fuzz.h"

using engine::TheEngine;

namespace {

struct Life final : ChannelGame {
    explicit Life(unsigned seed) : randomDraws(seed) { SetUp(); }
    ~Life() override { TearDown(); }
    void TestBody() override {}

    std::mt19937 randomDraws;
    template <class T>
    T OneOf(std::initializer_list<T> all) {
        return all.begin()[randomDraws() % all.size()];
    }
    static void Pass(double seconds) {
        RunUntil([] { return false; }, seconds);
    }

    // ---- the channel

    std::string channel, loginPath;
    struct Purse {
        int64_t cents = 0;  // paid in the store, not delivered yet
        size_t visits = 0;
    };
    std::map<std::string, Purse> purses;  // by the kit's user
    std::set<std::string> paidOrders;

    static int Status() { return Channel().platformInfo.status; }
    std::string User() const { return kit->values.Text("uid"); }

    void Begin() {
        Start(channel);
        kit->takes = [this](const TestKit::Operation& operation) {
            if (operation.type == OptTp_Logout) return OneOf({true, false, false});  // some kits never answer
            if (operation.type != OptTp_Pay || channel != "yarrowin") return false;
            Sell(operation.parameters.Int("amount") * 10);
            return true;
        };
    }
    // Runs `work` after a random time, unless the kit logs the player out before.
    void Later(std::function<void()> work) {
        TheEngine().scheduler.Once(OneOf({0.1, 0.3, 1., 5., 20.}), [=, kit = kit, logouts = kit->logouts] {
            if (kit == IPlatformInterface::getInstance().Kit() && logouts == kit->logouts) work();
        });
    }
    // Lets the player pay or cancel in the store, at random. Some stores don't report a cancelled purchase.
    void Sell(int64_t cents) {
        Purse& purse = purses[User()];
        ++purse.visits;
        const bool pays = OneOf({true, true, false});
        if (pays) purse.cents += cents;
        if (pays || OneOf({true, true, false}))
            Later([=, this] { kit->Report(Status(), OptTp_Pay, pays ? "" : "支付已取消"); });
    }
    // Tells the account server whether the store has received the payment for an order.
    bool HasPaid(const AccountServer::Form& order) {
        const std::string &user = order.at("openid"), &name = order.at("cpOrderId");
        const std::string& buyer = server.realm.FindOrThrow(std::stoll(order.at("playerId"))).account;
        EXPECT_TRUE(buyer.ends_with(user)) << user << " pays for another account: " << buyer;
        int64_t &cents = purses[user].cents, price = std::stoll(order.at("money"));
        if (paidOrders.contains(name) || cents < price) return paidOrders.contains(name);
        cents -= price;
        return paidOrders.insert(name).second;
    }

    // ---- the player

    LoginManager& login = GetManager<LoginManager>();
    // The buttons that lead the player into the game. Buttons that continue come before buttons that cancel
    // or lead elsewhere.
    const std::vector<const char*> buttons{"btAlertSure", "btSure",   "btPlatQQ", "btdenglu",
                                           "btLogin",     "plotMask", "btClose",  "btnClose",
                                           "btCancel",    "btPlatWX", "btgoogle", "btAreaTwo"};

    // Taps the first of these buttons that is visible and not covered.
    void TapOn(const std::vector<const char*>& names) {
        for (const char* name : names) {
            if (!Shows(name)) continue;
            const engine::Node& button = Find(name);
            const engine::Vec2 middle =
                button.ToWorld({button.GetSize().width / 2, button.GetSize().height / 2});
            if (engine::WidgetAt(middle).get() != &button) continue;
            ForgetTaps();
            TheEngine().touches.Began(1, middle);
            return TheEngine().touches.Ended(1, middle);
        }
    }
    void TapOnAnything() {
        std::vector<const char*> names = buttons;
        std::ranges::shuffle(names, randomDraws);
        TapOn(names);
    }
    void Buy() {
        BuyProduct(Activities().payments.Template(OneOf({3, 3, 4, 201})));
        Pass(0.6);
        TapOn({"btSure"});
    }
    bool IsIn() {
        return IsOnMap() && Stage() == Sta_LoginComplete && login.account().ends_with(User()) &&
               !IsWaiting() && TheEngine().touches.IsEnabled() && !Shows("btAlertSure") && !Shows("btSure");
    }
    bool HasAll() { return purses[User()].cents == 0; }

    // ---- events

    struct Event {
        const char* name;
        std::function<void()> happens;
        bool isInGame = false;  // true if the event can only happen in the game
    };
    std::vector<Event> events{
        {"the player taps", [this] { TapOnAnything(); }},
        {"the player buys", [this] { Buy(); }, true},
        {"the player opens another scene",
         [this] { AppStatic->enterScene(OneOf({"hero.uiherolist", "city.uicity", "worldmap.mapscene"})); },
         true},
        {"the player returns to the login", [this] { login.DoReturnToLoginScene(OneOf({false, true})); },
         true},
        {"the player restarts the game", [this] { Begin(); }, true},

        {"the kit logs the player out", [this] { kit->Report(Sta_PlatBeforeLogin); }},
        {"the kit's login expires",
         [this] { kit->Report(Sta_PlatBeforeLogin, OptTp_AccountCenter, "登录已失效"); }},
        {"the kit has another user",
         [this] { kit->user = OneOf({"player1", "player2", "player3"}), kit->Report(Sta_PlatBeforeLogin); }},
        {"the kit logs the player in by itself",
         [this] { kit->Report(User() == kit->user ? Sta_PlatLogined : Status()); }},
        {"the kit restarts", [this] { kit->Report(Sta_PlatBeforeInit); }},
        {"the kit is busy",
         [this] {
             kit->Report(Status(), 0, "", OptTp_AccountCenter);
             Later([this] { kit->Report(Status(), OptTp_AccountCenter); });
         }},
        {"the kit lets the player wait",
         [this] {
             TestKit::SendText(PlatService::Event, "pay_start_waiting");
             Later([] { TestKit::SendText(PlatService::Event, "pay_stop_waiting"); });
         },
         true},
        {"the kit answers faster or slower from now on",
         [this] { kit->answerSeconds = OneOf({0.05, 0.3, 1., 5.}); }},
        {"the kit will refuse a request",
         [this] { kit->failures[OneOf({OptTp_Init, OptTp_Login, OptTp_Logout})] = "渠道没有回应"; }},

        {"the connection is lost", [this] { server.DropConnections(); }},
        {"the connection falls silent", [this] { server.SilenceConnections(); }},
        {"the server goes down", [this] { server.SetListening(false), server.DropConnections(); }},
        {"the server will refuse the next login",
         [this] { server.RefuseNextLogin(OneOf({515, 518, 519, 521})); }},
        {"somebody else logs in with the account",
         [this] { server.Broadcast(push::MsgTpChannelLogin{.result = 523, .detail = 0}); }},
        {"the account server will fail once",
         [this] { accounts->SetNextReply(OneOf({loginPath.c_str(), "/ywPay.do"}), Page(503, "")); }},
        {"the account server will refuse the next login",
         [this] {
             accounts->SetNextReply(loginPath, AccountServer::RefusalPage(OneOf({0, 1}), "服务器维护中"));
         }},
    };
    std::string CauseRandomEvents() {
        std::string story;
        // Each round uses taps, purchases and only five of the other events. Some faults only appear when the
        // same events happen repeatedly.
        constexpr size_t own = 2, others = 5;
        std::shuffle(events.begin() + own, events.end(), randomDraws);
        for (auto left = 1 + randomDraws() % 16; left > 0; --left) {
            const Event& event = events[OneOf({randomDraws() % own, own + randomDraws() % others})];
            if (event.isInGame && !IsOnMap()) continue;
            story +=
                base::Format("\n%8.2f %s", static_cast<double>(TheEngine().FrameCount()) / 60, event.name);
            event.happens();
            Pass(OneOf({0., 0., 0.1, 0.3, 1., 3.}));
        }
        server.SetListening(true);
        kit->failures.clear();
        kit->answerSeconds = 0.1;
        Pass(5);  // waits for late replies of the kit
        return story;
    }

    // ---- checks

    void PlayRounds() {
        const script::Table addresses = Setting("PLATFORM_LOGINURL").AsTable();
        const std::string any = addresses.Entries()[randomDraws() % addresses.Entries().size()].key.Text();
        channel = OneOf<std::string>({"yarrowin", "yarrowin", any});
        loginPath = addresses.Text(channel).substr(addresses.Text(channel).rfind('/'));
        accounts->hasPaid = [this](const auto& order) { return HasPaid(order); };
        script::SetGlobal("CLOSED_ACCOUNT_HOST", "");
        // Makes the game ask for the player's area.
        if (OneOf({true, false})) SetLoginParams({{"gameSvrGrp", {}}});
        Begin();
        for (int round = 1; round <= 12; ++round) {
            SCOPED_TRACE(base::Format("round %d on %s:%s", round, channel, CauseRandomEvents()));
            const auto isWell = [this] { return HasAll() && IsIn(); };
            for (int taps = 0; taps < 2000 && !isWell(); ++taps) TapOn(buttons), RunUntil(isWell, 0.5);
            if (!isWell()) TakeScreenshot("held");
            ASSERT_TRUE(IsIn()) << "the game is logged in as " << login.account() << ", but the kit as "
                                << User();
            ASSERT_TRUE(HasAll()) << "nothing was delivered for " << purses[User()].cents << " cents";
            ASSERT_LE(server.FindOrCreateLord(login.account()).All<record::temppay>().size(),
                      purses[User()].visits)
                << "a purchase was reported twice";
        }
    }
};

}  // namespace

TEST(ChannelLives, RandomEventsLoseNoPurchase) {
    constexpr unsigned telling = 14;  // this seed has found most of the faults that were fixed
    ForSeeds([](unsigned seed) { Life(seed).PlayRounds(); }, telling);
}
