// Simulates new players. Before each of the king's tasks they deviate from the guides in up to three ways, or
// stay away for days. Then they follow the guide's hand again. At half of the tasks a habit also interrupts
// them on the way. Prints one line for each life: the tasks that took a wait of an hour or a night, those
// that blocked the player for good, and reported errors. FOLDER gets the log of each player (7.log) and the
// world before such a task (50107-7.world).
#include <filesystem>
#include <random>
#include <sstream>

#include "app/controls/languages.h"
#include "app/controls/scenestack.h"
#include "app/models/login/loginmanager.h"
#include "base/arguments.h"
#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "devserver/economy.h"
#include "engine/widget.h"
#include "record/army.h"
#include "record/modes.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/player.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/army/tiredness.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"
#include "rules/war/fiefclaim.h"
#include "rules/war/marchplan.h"
#include "rules/war/warpause.h"
#include "rules/war/warrecords.h"
#include "rules/war/wartreasure.h"
#include "support/wayward.h"
#include "tools/deviations.h"
#include "tools/livesapart.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* usage =
    R"(usage: lives [COUNT] [SEED] [FOLDER]
  simulates new players with deviations from the guides; seed 0 never deviates and saves the world before each task
  FOLDER gets a log for each player (7.log) and the worlds before tasks that blocked a player (50107-7.world)
lives WORLD [DEVIATIONS] [SECONDS]
  repeats the task of such a world, as in "lives 50107-7.world learn+disband 28800": the deviations, and how long the player is away
  afterwards; writes 50107-7.log and doesn't change the world file
JOBS=8 simulates eight players at once; the default is four.
The exit code is 1 if a task blocked a player or an error was reported.
)";

void CopyWorld(const fs::path& from, const fs::path& to) {
    fs::copy_file(from, to, fs::copy_options::overwrite_existing);
}

class Newcomer : DistractedPlayer {
  public:
    Newcomer(unsigned seed, const LifeFolders& home) : seed_(seed), random_(seed), home_(home) {
        base::SetPrintFunc([](const std::string&) {});
        SetUp();
    }
    ~Newcomer() override { TearDown(); }

    // Plays a whole life and returns its summary.
    std::string PlayAllTasks() {
        LiveUntil(lastTask);
        for (const std::string& error : TakeErrors()) {
            news_ += "; REPORTED " + error.substr(0, error.find('\n'));
            isBlocked = true;
        }
        if (HasReachedTask(lastTask)) return base::Format("%d tasks%s", tasks_, news_);
        isBlocked = true;  // the guide's hand points at one place forever
        SaveWorldBeforeTask();
        return base::Format("%d tasks%s; HELD behind %d (%s) by %s", tasks_, news_, task_, lastDeviation_,
                            last);
    }
    std::string RepeatTask(const std::string& deviations, int64_t away) {
        Begin();
        task_ = CurrentTask();
        Deviate(deviations, away);
        if (!CompletesTask(task_)) OnStuck(task_);
        OnTaskDone();
        return base::Format("%d%s", task_, news_.empty() ? " ends" : news_);
    }
    bool isBlocked = false;

  private:
    static constexpr int64_t lastTask = 50301;

    void TestBody() override {}
    int Nights(int64_t) const override { return 3; }
    // Returns how many seconds the player stays away when nothing is left to do. After the first hour they
    // usually have what they waited for: recruits, or the city's yield.
    int64_t NextPause() override {
        const auto joiner = War().Joiner();
        if (CurrentWarState() != WarState::Runs) {
            excuse_ = ", no war";
            // A player whose country has fallen must wait for days.
            const int64_t rest = Lord().FindOrThrow<row::dsplayerinfo>().warWaitUntil() - server.realm.Now();
            if (slept > 0 && rest > 0) return rest + DistractedPlayer::NextPause();
        }
        if (joiner && joiner->occupyColdTime() > server.realm.Now()) excuse_ = ", gave a fief up";
        return slept == 0 ? 3600 : DistractedPlayer::NextPause();
    }
    void DeviateFromGuide() override {
        ++tasks_;
        task_ = CurrentTask();
        server.worldFile->Save();
        fs::remove(WorldBeforeTask());
        server.worldFile->CopyTo(WorldBeforeTask());
        if (seed_ == 0) return SaveWorldBeforeTask();
        static const std::vector<std::string> all = Deviations();
        std::string deviations = all[random_() % all.size()];
        for (auto more = random_() % 3; more > 0; --more) deviations += "+" + all[random_() % all.size()];
        if (random_() % 2) deviations += std::string("+") + Habits()[random_() % Habits().size()].name;
        constexpr int64_t hour = 3600, day = 24 * hour;
        constexpr std::array pauses{hour, 8 * hour, 8 * hour, day, day, day, 4 * day, 15 * day};
        Deviate(deviations, random_() % 6 ? 0 : pauses[random_() % pauses.size()]);
    }
    void Deviate(const std::string& deviations, int64_t away) {
        lastDeviation_ = base::Format("%s %d", deviations, away);
        habitRandom_.seed(static_cast<unsigned>(task_) + seed_);
        habit_ = nullptr;
        std::vector<std::string> before;
        std::stringstream names(deviations);
        for (std::string name; std::getline(names, name, '+');)
            if (const auto habit = std::ranges::find(Habits(), name, &Habit::name); habit != Habits().end())
                habit_ = habit->act, left_ = 5;
            else
                before.push_back(name);
        ReturnAfter(before, away);
    }
    void ReturnAfter(const std::vector<std::string>& deviations, int64_t away) {
        dev::Lord& lord = Lord();
        StayAway(away, [&] {
            dev::Listener otherDevice(lord);
            lord.listener = &otherDevice;
            dev::Server::HandleLogin(lord);
            for (const std::string& name : deviations)
                printf("        deviates: %s, %d requests succeeded\n", name.c_str(),
                       ::Deviate(lord, task_, name));
            lord.listener = nullptr;
        });
        printf("        was away: %lld s\n", static_cast<long long>(away));
    }

    // ---- habits that interrupt the player at any moment

    struct Habit {
        const char* name;
        void (Newcomer::*act)();
    };
    static const std::vector<Habit>& Habits() {
        static const std::vector<Habit> habits{{"closes", &Newcomer::Close},
                                               {"strolls", &Newcomer::SwitchMap},
                                               {"looks", &Newcomer::LookAround},
                                               {"asks", &Newcomer::TapTaskBar},
                                               {"taps", &Newcomer::TapAround},
                                               {"flees", &Newcomer::LeaveFight},
                                               {"ends", &Newcomer::RestartProgram},
                                               {"line", &Newcomer::LoseConnection},
                                               {"language", &Newcomer::SwitchLanguage},
                                               {"device", &Newcomer::ChangeDevice}};
        return habits;
    }
    size_t RandomBelow(size_t size) { return habitRandom_() % size; }

    void Close() { ClosePopup(); }
    void SwitchMap() {
        constexpr std::array doors{"btnTransfer", "btnEnterCity", "btOutCity"};
        Press(doors[RandomBelow(doors.size())]);
    }
    void LookAround() { Press(base::Format("func_%d", RandomBelow(8))); }
    void TapTaskBar() { Press("taskQuick"); }
    void TapAround() {  // taps on anything that takes touches
        for (size_t taps = 1 + RandomBelow(4); taps > 0; --taps) {
            std::vector<engine::NodePtr> places;
            FindBelow(TopView(), [&](engine::Node& node) {
                const auto* widget = dynamic_cast<engine::Widget*>(&node);
                if (widget && widget->IsTouchEnabled() && IsOnScreen(node)) places.push_back(node.Self());
                return false;
            });
            if (places.empty()) return;
            engine::Node& place = *places[RandomBelow(places.size())];
            printf("        taps %s in %s\n", place.Name().c_str(), TopViewName().c_str());
            TapMiddle(place);
        }
    }
    void LeaveFight() {
        for (const char* way : {"btnGiveup", "btnSkip", "btnRestart"}) Press(way);
    }
    // Lets up to two seconds pass after the player's last tap, so that the next thing
    // happens at a random moment.
    void WaitRandomTime() {
        if (Shows("touchArea")) Touch("touchArea");
        RunFor(static_cast<double>(RandomBelow(40)) / 20);
    }
    void RestartProgram() {
        constexpr std::array pauses{0, 60, 3600, 12 * 3600, 86400, 9 * 86400};
        WaitRandomTime();
        StayAway(pauses[RandomBelow(pauses.size())]);
    }
    void LoseConnection() {
        WaitRandomTime();
        server.DropConnections();
        const auto isBack = [this] {
            return server.FirstLord() && IsMap(scenestack.rootScene) && !scenestack.IsChanging();
        };
        RunUntil([&] { return !isBack(); }, 1);
        for (int looks = 0; looks < 20 && !RunUntil(isBack, 5); ++looks) {
            // A celebration covers the alert.
            if (Shows("btAlertSure") && TopViewName() != "base.view.uialert") ClosePopup();
            for (const char* button : {"btAlertSure", "btLogin"})
                if (Shows(button)) Tap(button);
        }
    }
    void SwitchLanguage() {
        WaitRandomTime();
        SetMultiLanguage(Localization::LANGUAGES[RandomBelow(Localization::LANGUAGES.size())].tag);
        AppStatic->ClearConstView();
        GetManager<LoginManager>().DoReturnToLoginScene();
        RunUntil([this] { return !server.FirstLord(); });
        LogIn();
    }
    // Continues on another device, where the player also deviates from the guides once.
    void ChangeDevice() {
        static const std::vector<std::string> all = ::Deviations();
        WaitRandomTime();
        ReturnAfter({all[RandomBelow(all.size())]}, 60);
    }

    bool ReplacesGuideTap() override {
        if (!habit_ || left_ == 0 || RandomBelow(4)) return false;
        --left_;
        printf("        interrupted by a habit in %s\n", TopViewName().c_str());
        (this->*habit_)();
        return true;
    }
    void OnActed() override {
        if (last == "story" || last == "opens" || last == "names himself") ReplacesGuideTap();
    }
    void OnIdle() override {
        if (TopViewName() == fight) Press("btnContinue");
        for (const char* panel : {"btPushIn", "btnClose"})  // panels that the player has opened on a map
            if (IsMap(TopViewName())) Press(panel);
        ReplacesGuideTap();
    }

    void OnStuck(int64_t task) override {
        printf("HELD by %lld after %s\n%s%s\n", static_cast<long long>(task), last.c_str(),
               Holdings().c_str(), Guides().Explain().c_str());
        isBlocked = isStuck_ = true;
    }
    std::string Holdings() override {
        dev::Lord& lord = Lord();
        const auto count = [&](const char* tag, const char* field) {
            int64_t all = 0;
            for (const dev::Row* row : lord.All(tag)) all += field ? row->Int(field) : 1;
            return base::Format(", %d %s", all, tag);
        };
        std::string all = base::Format("has: level %d", lord.FindOrThrow<record::player>().level());
        for (int currency = CURRENCY_TYPE::RMB; currency <= CURRENCY_TYPE::Silver; ++currency)
            all += base::Format(", %d %s", lord.FindOrThrow<record::player>().Int(CURRENCY_NAME(currency)),
                                CURRENCY_NAME(currency));
        for (const char* soldiers : {"teamsoldier", "homesoldier", "trainsoldier"}) {
            all += base::Format("\n%s", soldiers);
            for (const dev::Row* row : lord.All(soldiers)) {
                all += base::Format(" %d of %d (level %d", row->Int("amount"), row->Int("tmplId"),
                                    row->Int("level"));
                if (soldiers == std::string("trainsoldier"))
                    all += base::Format(", %d s", row->Int("endTime") - server.realm.Now());
                all += ")";
            }
        }
        for (const char* tag : {"team", "hero", "warplyPowerCity"}) all += count(tag, nullptr);
        const auto* joiner = lord.FindOne<record::warjoiner>({.warPlayerId = lord.playerId()});
        if (joiner) all += base::Format(", title %d, devotion %d", joiner->workId(), SeasonDevotion());
        if (const auto* score = lord.FindOne<record::liveness>())
            all += base::Format(", activity %d", score->liveValue());
        if (const WarTreasure box = WarTreasure::Of())
            all += base::Format(", box %d in city %d", box.current, box.city);
        for (const int64_t city : War().OwnBigCities()) {
            const FiefClaim claim = FiefClaim::Of(city);
            all += base::Format("\nlarge city %d: fief %d, devotion %d of %d, way %d", city,
                                static_cast<int>(claim.state), claim.devotion, claim.devotionNeeded,
                                claim.hasWay);
        }
        const int64_t enemy = War().NearestEnemyCity();
        for (const auto& team : Teams().GetAllTeams()) {
            const auto army = WarArmyOf(*team);
            all += base::Format("\nteam %d: power %.0f, status %d, tired %d, in city %d; to %d: %s",
                                team->pos(), Soldiers().GetTeamFightPower(team->dataId()), team->status(),
                                TiredPoints(team->tiredTime()), army ? army->cityId() : 0, enemy,
                                MarchPlan::Of(*team, enemy, War().CountryId()).refusal);
        }
        return all + "\n";
    }
    void OnTaskDone() override {
        if (slept == 0) return;
        news_ += base::Format("; %s %d (%s%s)",
                              std::exchange(isStuck_, false) ? "HELD by"
                              : slept == 1                   ? "waited over"
                                                             : "slept over",
                              task_, lastDeviation_, std::exchange(excuse_, ""));
        if (fs::exists(WorldBeforeTask())) SaveWorldBeforeTask();
    }
    std::string WorldBeforeTask() const { return home_.own / "before.world"; }
    void SaveWorldBeforeTask() const {
        CopyWorld(WorldBeforeTask(), home_.kept / base::Format("%d-%d.world", task_, seed_));
    }

    void (Newcomer::*habit_)() = nullptr;
    int left_ = 0;  // how many more times the habit interrupts this task
    std::mt19937 habitRandom_;
    const unsigned seed_;
    std::mt19937 random_;
    const LifeFolders home_;
    int tasks_ = 0;
    int64_t task_ = 0;
    bool isStuck_ = false;
    std::string lastDeviation_, news_;
    std::string excuse_;  // why the guides had no next step
};

}  // namespace

int main(int count, char** arguments) {
    base::Arguments words(count, arguments, usage);
    const std::string first = words.Next("1");
    const bool isWorld = fs::is_regular_file(first);
    const std::string deviations = isWorld ? words.Next() : "";
    const int away = isWorld ? words.NextNumber(0) : 0;
    const auto live = [&](unsigned seed, const LifeFolders& home) {
        if (isWorld) CopyWorld(first, home.own / "now.world");
        Newcomer newcomer(seed, home);
        const std::string end = isWorld ? newcomer.RepeatTask(deviations, away) : newcomer.PlayAllTasks();
        return LifeResult{end, newcomer.isBlocked};
    };
    if (isWorld) {
        words.ExitIfAnyLeft();
        const fs::path log = fs::path(first).replace_extension("log");  // "50107-7.log"
        const std::string name = log.stem();
        return SimulateLives(log, std::stoul("0" + name.substr(name.find('-') + 1)), live);
    }
    const auto lives = static_cast<unsigned>(words.Number(first)), seed = words.NextNumber(1U);
    const fs::path folder = words.Next(fs::temp_directory_path() / "lives");
    words.ExitIfAnyLeft();
    return SimulateLives(lives, seed, folder, live);
}
