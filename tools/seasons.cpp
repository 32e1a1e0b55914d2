// Simulates players through four seasons of the war. They come once a day and follow the guide's hand and the
// task bar. One misfortune strikes each of them at some moment. Players with an odd number have a friend in
// their alliance. Prints one line for each life, by days: what blocked the player, which goal wasn't reached,
// what was missing after an absence, and texts with empty placeholders. FOLDER gets the log of each player's
// actions and texts (7.log), the world after the first evening, with which all lives begin, and the worlds in
// which a player was blocked (32-7.world).
#include <random>

#include "app/controls/scenestack.h"
#include "app/models/guide/guidemgr.h"
#include "base/arguments.h"
#include "base/format.h"
#include "base/log.h"
#include "config/tasks.h"
#include "devserver/features/alliance.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/deeds.h"
#include "devserver/features/raids.h"
#include "devserver/played.h"
#include "message/warmap.h"
#include "record/alliance.h"
#include "record/army.h"
#include "record/country.h"
#include "record/goods.h"
#include "record/guide.h"
#include "record/season.h"
#include "record/warmap.h"
#include "record/world.h"
#include "row/own.h"
#include "row/player.h"
#include "rules/social/alliancemanager.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warpause.h"
#include "rules/world/guards.h"
#include "support/seasonlord.h"
#include "tools/livesapart.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* usage =
    R"(usage: seasons [COUNT] [SEED] [FOLDER] [MISFORTUNE]
  simulates players over four seasons of the war; MISFORTUNE is castles, country, away, soldiers, road or none
  FOLDER gets a log for each player (7.log) and the worlds of days on which a player was blocked (32-7.world)
seasons WORLD
  repeats the day of such a world
JOBS=8 simulates eight players at once; the default is four.
The exit code is 1 if a player was blocked.
)";

constexpr int64_t hour = 3600, day = 24 * hour;

class Veteran : SeasonLord {
  public:
    Veteran(unsigned seed, const LifeFolders& home) : seed_(seed), random_(seed), home_(home) {
        base::SetPrintFunc([](const std::string&) {});
        SetUp();
    }
    ~Veteran() override { TearDown(); }

    void PlayFirstEvening() {
        Begin();
        if (!FollowGuides(1000, [] { return HasReachedTask(50301); }))
            throw std::runtime_error("the king's tasks don't end: " + last);
    }
    LifeResult PlaySeasons(const std::string& misfortune, bool hasFriend) {
        constexpr int seasons = 4;
        server.realm.ChangeRandomSeed(random_());
        Begin();
        RemoveMostOthers();
        if (hasFriend) AddFriend();
        const Misfortune* const struck = Find(misfortune);
        const int64_t when = server.realm.Now() + static_cast<int64_t>(random_() % (45 * day));
        summary_ = struck->name;
        while (Profile().warCount() < seasons) {
            const bool isStruck = !hasBeenStruck_ && server.realm.Now() > when;
            if (isStruck && struck->strike) ApplyMisfortune(*struck);
            Visit();
            Sleep();
        }
        return {summary_, isHeld_};
    }

    LifeResult PlayDay() {
        Begin();
        Visit();
        return {summary_.empty() ? "; gets on" : summary_, isHeld_};
    }

  private:
    struct Misfortune {
        const char* name;
        void (Veteran::*strike)();
    };
    const Misfortune* Find(const std::string& name) {
        static constexpr Misfortune all[] = {
            {"castles", &Veteran::LoseCastles}, {"country", &Veteran::LoseCountry},
            {"away", &Veteran::GoAway},         {"soldiers", &Veteran::LoseSoldiers},
            {"road", &Veteran::MarchAtTheEnd},  {"none", nullptr}};
        const auto* found = std::ranges::find(all, name, &Misfortune::name);
        return found == std::end(all) ? &all[seed_ % (std::size(all) - 1)] : found;
    }

    void TestBody() override {}
    row::dsplayerinfo& Profile() { return dev::Profile(Lord()); }
    int64_t Today() { return (server.realm.Now() - created) / day + 1; }

    // ---- the other players

    void RemoveMostOthers() {  // the simulation is faster with fewer of them
        size_t number = 0;
        for (dev::Lord* other : server.realm.Lords())
            if (other->FindOne<row::played>() && number++ % 6) other->DeleteAll<row::played>();
    }
    void AddFriend() {
        friend_ = &server.FindOrCreateLord("lord20");
        auto& guild = Lord().Add<record::guild>({.name = "Friends", .level = 1});
        for (dev::Lord* lord : {&Lord(), friend_}) {
            if (dev::MembershipOf(*lord)) continue;
            server.realm.RunTransaction(*lord, [&] { dev::AddMember(*lord, guild, AllianceRank::Member); });
        }
    }

    // ---- misfortunes

    void ApplyMisfortune(const Misfortune& misfortune) {
        if (!dev::Profile(Lord()).countryId()) return;  // only while there is a war
        AddToSummary(misfortune.name);
        hasBeenStruck_ = true;
        (this->*misfortune.strike)();
    }
    void LoseCastles() {  // other countries besiege them while the player is away
        const int64_t country = dev::CountryOf(Lord());
        StayAway(8 * hour, [&] {
            dev::RealmView season = Season();
            ScopedRecordSource scope(season);
            for (auto* city : season.All<record::warcity>({.countryId = country})) {
                if (!War().IsWarBigCity(city->cityId()) || War().IsCityHomePlace(city->cityId())) continue;
                for (const char* guard : {"durable", "isRecover"}) city->Set(guard, 0);
                city->Set({.durRecoverTime = server.realm.Now()});
                constexpr int64_t elite = 11017;
                dev::Attack(season, *city, country % 3 + 1, std::vector<int64_t>(12, elite));
            }
        });
    }
    void LoseCountry() {
        const int64_t country = dev::CountryOf(Lord()), other = country % 3 + 1;
        StayAway(8 * hour, [&] {
            dev::RealmView season = Season();
            const int64_t capital = season.FindOrThrow<record::warcountry>({.countryId = country}).homeCity();
            season.FindOrThrow<record::warcity>({.cityId = capital}).Set({.countryId = other});
            server.realm.RunTransaction(season, [&] { dev::HandleOwnerChange(season, other, capital); });
        });
    }
    dev::RealmView Season() { return dev::ViewOfSeason(server.realm, Profile().warCampaignId()); }
    void GoAway() { StayAway(15 * day); }
    void LoseSoldiers() {
        for (auto* stack : Lord().All<record::teamsoldier>()) stack->Set({.amount = 0});
        Lord().DeleteAll<record::homesoldier>();
        Lord().SendChanges();
    }
    // Lets the player send teams just before the season ends, so that it ends while the game is open.
    void MarchAtTheEnd() {
        const int64_t end = Lord().FindOrThrow<record::wartime>().endTime();
        StayAway(std::max<int64_t>(0, end - 120 - server.realm.Now()));
        CloseUntilQuiet();
        const int64_t enemy = War().NearestEnemyCity();
        for (const auto* team : Lord().All<record::team>())
            dev::SendRequest(Lord(),
                             request::War_MoveArmy{.playerId = Lord().playerId(),
                                                   .countryId = dev::CountryOf(Lord()),
                                                   .orders = {{.teamId = team->id(), .cityId = enemy}}});
        AdvanceTime(300);
    }

    // ---- a day

    void Visit() {
        constexpr double minutes = 8;
        // The number of times that the player finds nothing to do before they ask the task bar.
        constexpr int patience = 2;
        server.worldFile->Save();
        fs::remove(WorldBeforeVisit());
        server.worldFile->CopyTo(WorldBeforeVisit());
        steps_.clear(), goals_.clear();
        idle_ = 0;
        FollowGuides(minutes, [this] { return idle_ >= patience; });
        const int64_t goal = Tasks().PickQuickTask().tmpl.id();
        if (const int64_t guards = FirstPlaceToTake(Tasks().GetTaskTmpl(goal).place()))
            printf("        guards %lld: odds %.2f\n", static_cast<long long>(guards),
                   PowerRatioToGuards(guards));
        FollowTaskBar();
        CloseAllPopups();
        if (CurrentWarState() == WarState::Runs && Today() % 3 == 0) GoToWar(), SpendEvening(1, hour / 2);
        const auto most = std::ranges::max_element(steps_, {}, &std::pair<const std::string, int>::second);
        constexpr int often = 25;
        if (most != steps_.end() && most->second >= often) ReportStuck(most->first);
        CountDays(goal);
    }
    void ReportStuck(const std::string& what) {
        isHeld_ = true;
        AddToSummary("HELD by " + what);
        printf("%s", Guides().Explain().c_str());
        fs::copy_file(WorldBeforeVisit(), home_.kept / base::Format("%d-%d.world", Today(), seed_),
                      fs::copy_options::overwrite_existing);
    }
    // Returns a number that changes when the player makes progress with the goal. It consists of the task's
    // progress and the guards that bar the way now.
    static int64_t ProgressOf(int64_t goal) {
        const auto task = OneRecord<record::task>({.tmplId = goal});
        return task ? task->value() + FirstPlaceToTake(Tasks().GetTaskTmpl(goal).place()) : -1;
    }
    // Counts the visits in which a goal was on the bar or waited for its turn there, without any progress.
    // Reports a goal after many such visits.
    void CountDays(int64_t goal) {
        constexpr int days = 7, weeks = 21;
        std::erase_if(standing_, [](const auto& standing) {
            return standing.first.second != ProgressOf(standing.first.first);
        });
        if (const int64_t progress = ProgressOf(goal); progress >= 0)
            standing_.try_emplace({goal, progress}, 0);
        for (auto& [standing, visits] : standing_) {
            const std::string name = Tasks().GetTaskTmpl(standing.first).name();
            if (++visits == days) AddToSummary("for days " + name);
            if (visits == weeks) ReportStuck(name);
        }
    }
    void GoToWar() {
        if (TopViewName() != "campaignmap.mapscene") Press("btnTransfer");
        CloseUntilQuiet();
    }
    // Accepts all fights except those that the forecast calls "very hard". The player wins two of five hard
    // ones, and would stay at most gates for weeks without them.
    bool IsForecastGood() override { return Text("labelDifficulty") != "极难"; }
    bool HasEnough(const script::Table& task) override {
        return SeasonLord::HasEnough(task) || ++goals_[task.Int("id")] > 3;
    }
    void Sleep() {
        const int64_t now = server.realm.Now(), tomorrow = server.realm.DayOf(now) + day;
        const auto before = Belongings();
        // Stays away until a full hour between 9:00 and 19:00 of the next day. Seasons end at 10:00.
        StayAway(tomorrow + (9 + static_cast<int64_t>(random_() % 11)) * hour - now);
        for (const auto& [what, amount] : Belongings())
            if (amount < before.at(what))
                AddToSummary(
                    base::Format("lost %d of %d %s", before.at(what) - amount, before.at(what), what));
        const bool areParted = friend_ && Profile().warCount() && dev::CountryOf(Lord()) &&
                               dev::CountryOf(*friend_) && dev::CountryOf(Lord()) != dev::CountryOf(*friend_);
        if (areParted && !areParted_) AddToSummary("his friend fights for others");
        areParted_ = areParted;
    }
    // Counts possessions that no raid can take while the player is away.
    std::map<std::string, int64_t> Belongings() {
        std::map<std::string, int64_t> all;
        for (const char* tag : {"hero", "equip", "team", "soldier", "guildmember"})
            all[tag] = std::ssize(Lord().All(tag));
        for (const auto* item : Lord().All<record::item>()) all["items"] += item->stack();
        for (const auto* place : Lord().All<record::building>()) all["places"] += place->status() != 0;
        for (const char* purse : {"gold", "silver", "honor", "achieve", "soldierium", "skillExp"})
            all[purse] = Lord().FindOrThrow<record::player>().Int(purse);
        return all;
    }

    // ---- actions and texts

    void Note(const std::string& what) override {
        GuidedPlayer::Note(what);
        // These steps may repeat, since each one is for another book, rank or group of soldiers.
        const auto isOne = [&what](const char* step) { return what.starts_with(step); };
        if (what == "story" || isOne("hero.uihero: book") || isOne("soldier.uisoldier: rise") ||
            isOne("soldier.uisoldieruplv: rise") || isOne("team.uiteamveteran: veterans") ||
            what.starts_with("nothing to do"))
            return;
        ++steps_[what];
    }
    void OnIdle() override {
        ++idle_;
        const TaskMgr::QuickTask task = Tasks().PickQuickTask();
        printf("        bar: %s\n%s", task.tmpl ? task.tmpl.name().c_str() : "empty",
               Guides().Explain().c_str());
    }
    void OnFrame(double frame) override {
        constexpr double glance = 0.75;
        if ((sinceRead_ += frame) < glance) return;
        sinceRead_ = 0;
        Read(Scene(), false);
    }
    void Read(engine::Node& node, bool matters) {
        static const std::set<std::string> news{
            "plot.uiplot", "base.view.uialert",   "base.view.uibasefloatmsg",
            "mail.uimail", "war.uiwarseasonover", "war.uiwarnextseason"};
        if (!node.IsVisible() || node.Opacity() == 0) return;
        matters = matters || news.contains(node.Name());
        auto* widget = dynamic_cast<engine::Widget*>(&node);
        const std::string text = widget ? widget->ScriptText() : "";
        const bool isUnfilled =
            text.find("{1}") != std::string::npos || text.find("nil") != std::string::npos;
        if ((matters || isUnfilled) && text.size() > 6 && read_.insert(text).second) {
            printf("        reads on day %lld: %s\n", static_cast<long long>(Today()), text.c_str());
            if (isUnfilled) AddToSummary("reads " + text);
        }
        for (size_t i = 0; i < node.Children().size(); ++i) Read(*node.Children()[i], matters);
    }
    void AddToSummary(const std::string& what) {
        printf("%6.2f  ==== %s\n", MinutesPlayed(), what.c_str());
        summary_ += base::Format("; %d: %s", Today(), what);
    }

    fs::path WorldBeforeVisit() const { return home_.own / "before.world"; }

    const unsigned seed_;
    std::mt19937 random_;
    const LifeFolders home_;
    dev::Lord* friend_ = nullptr;
    std::map<std::string, int> steps_;  // number of repetitions in this visit, by step
    std::set<std::string> read_;
    double sinceRead_ = 0;
    std::map<int64_t, int> goals_;  // how often the bar has named each goal in this visit
    int idle_ = 0;
    // Task and progress -> number of visits since the bar first named the task at the beginning of a visit.
    std::map<std::pair<int64_t, int64_t>, int> standing_;
    bool hasBeenStruck_ = false, isHeld_ = false, areParted_ = false;
    std::string summary_;
};

}  // namespace

int main(int count, char** arguments) {
    base::Arguments words(count, arguments, usage);
    const std::string first = words.Next("1");
    if (fs::is_regular_file(first)) {
        words.ExitIfAnyLeft();
        return SimulateLives(fs::path(first).replace_extension("log"), 1,
                             [&](unsigned seed, const LifeFolders& home) {
                                 fs::copy_file(first, home.own / "now.world");
                                 return Veteran(seed, home).PlayDay();
                             });
    }
    const auto lives = static_cast<unsigned>(words.Number(first)), firstSeed = words.NextNumber(1U);
    const fs::path folder = words.Next(fs::temp_directory_path() / "seasons");
    const std::string misfortune = words.Next();
    words.ExitIfAnyLeft();
    const fs::path grown = folder / "grown.world";
    fs::create_directories(folder);
    if (!fs::exists(grown) &&
        SimulateLives(folder / "first.log", 1, [&](unsigned seed, const LifeFolders& home) {
            { Veteran(seed, home).PlayFirstEvening(); }
            fs::copy_file(home.own / "now.world", grown);
            return LifeResult{"the king's tasks are done"};
        }))
        return 1;
    return SimulateLives(lives, firstSeed, folder, [&](unsigned seed, const LifeFolders& home) {
        fs::copy_file(grown, home.own / "now.world");
        return Veteran(seed, home).PlaySeasons(misfortune, seed % 2);
    });
}
