// The first days of a new player, played from the first login by what the screen shows. The player taps where
// the hand points, listens to stories to their end, and taps the task bar when nothing else is to do.
#include "app/controls/hintbase.h"
#include "app/controls/scenestack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warreturn.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideview.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/mapscene.h"
#include "app/views/team/uiteamsoldier.h"
#include "base/format.h"
#include "config/tasks.h"
#include "record/army.h"
#include "record/city.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "record/world.h"
#include "row/own.h"
#include "rules/army/forecast.h"
#include "rules/army/teammgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/signdays.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/marches.h"
#include "rules/war/marchplan.h"
#include "rules/war/seasontasks.h"
#include "rules/war/warpause.h"
#include "rules/war/wartreasure.h"
#include "rules/world/guards.h"
#include "support/screentexts.h"
#include "support/seasonlord.h"

namespace {

struct FirstDays : SeasonLord {
    void LeaveAndReturn(int64_t days) {
        const int64_t task = CurrentTask();
        const bool isFighting = TopViewName() == fight;
        if (isFighting) RunFor(2);
        printf("%6.2f  %lld  the player leaves the game in %s\n", MinutesPlayed(),
               static_cast<long long>(task), TopViewName().c_str());
        StayAway(days * 86400);
        handSeen = MinutesPlayed();
        // The task may be done already, because its siege ended during the player's absence.
        if (!days) EXPECT_TRUE(HasReachedTask(task)) << CurrentTask();
        if (isFighting) EXPECT_TRUE(RunUntil([] { return ShowsText("你离开时，") && ShowsText("获胜！"); }));
    }
    // Returns the node that takes a touch at `place`, ignoring the hand itself.
    static engine::Node* TouchTargetAt(engine::Vec2 place, engine::Node& from, const engine::Node& wanted) {
        if (!from.IsVisible() || dynamic_cast<GuideOverlay*>(&from) ||
            (from.ClipsTouches() && !from.ContainsPoint(place)))
            return nullptr;
        for (auto child = from.Children().rbegin(); child != from.Children().rend(); ++child)
            if (engine::Node* met = TouchTargetAt(place, **child, wanted)) return met;
        const auto* own = from.TouchListeners();
        const bool takes =
            own && from.ContainsPoint(place) && std::ranges::any_of(*own, [](const auto& listener) {
                return listener->enabled && listener->swallow;
            });
        return takes || &from == &wanted ? &from : nullptr;
    }
    static bool IsPartOf(const engine::Node* part, const engine::Node& whole) {
        while (part && part != &whole) part = part->Parent();
        return part != nullptr;
    }
    // Checks that no bar covers the place at which the hand points on a map. Armies may stand in front of
    // their city.
    void ExpectInSight(const std::string& step) {
        for (const engine::NodePtr& child : Scene().Children()) {
            const auto* overlay = dynamic_cast<GuideOverlay*>(child.get());
            if (!overlay || overlay->tmpl()["at"].IsNil()) continue;
            const engine::NodePtr at = FindGuidePlace(TopView(), overlay->tmpl()["at"]).node;
            if (!at) continue;
            const engine::Rect box = at->WorldBox();
            const engine::Vec2 middle{box.x + box.width / 2, box.y + box.height / 2};
            const engine::Node* met = TouchTargetAt(middle, Scene(), *at);
            const auto* war = dynamic_cast<WarMapScene*>(&TopView());
            const bool isArmy = war && IsPartOf(met, *war->mapView) && IsPartOf(at.get(), *war->mapView);
            EXPECT_TRUE(isArmy || (met && IsPartOf(met, *at)))
                << step << " can't be tapped, since the tap meets " << (met ? met->Name() : "nothing")
                << " at " << middle.x << ", " << middle.y;
        }
    }
    // Measures how long a map stands still before a story, a hand or an arrow leads the player on.
    void OnFrame(double frame) override {
        const ViewPtr map = FindSceneView(scenestack.rootScene);
        if (!map || TopViewName() != map->Name()) return;
        const bool isNew = map->LifeToken().lock() != lead.map.lock();
        const auto* target = dynamic_cast<TargetMap*>(map.get());
        const bool isLed = (target && target->HasPlayerTarget()) ||
                           std::ranges::any_of(Scene().Children(), [](const engine::NodePtr& child) {
                               return child->Name().starts_with("guide.uiguide");
                           });
        const auto* war = dynamic_cast<WarMapScene*>(map.get());
        const engine::Vec2 camera = war ? war->mapView->Camera().Current().pos : engine::Vec2();
        if (isNew) lead = {map->LifeToken()};
        if (camera == std::exchange(lead.camera, camera)) lead.waited += frame;
        if (!isLed) return;
        if (lead.waited > 0.5)
            printf("%6.2f  %lld  waited %.2f s for a guide in %s\n", MinutesPlayed(),
                   static_cast<long long>(CurrentTask()), lead.waited, map->Name().c_str());
        if (!lead.isOld) untilLed.try_emplace(map->Name(), lead.waited);
        lead.isOld = true;
        lead.waited = 0;
    }
    void PrintCurve() {
        if (marks.empty() || MinutesPlayed() < marks.front()) return;
        const auto sum = [](const char* tag, const char* field) {
            int64_t all = 0;
            for (const RecordPtr& row : AllRecords(tag)) all += row->Int(field);
            return all;
        };
        const auto player = PlayerRecord();
        const auto hall = OneRecord<record::homebuilding>({.tmplId = 101});
        const auto joiner = War().Joiner();
        printf("after %.0f min", marks.front());
        for (const auto& [name, value] : std::initializer_list<std::pair<const char*, int64_t>>{
                 {"player level", player->level()},
                 {"hall", hall->level()},
                 {"heroes", static_cast<int64_t>(AllRecords<record::hero>().size())},
                 {"their levels", sum("hero", "level")},
                 {"teams", static_cast<int64_t>(AllRecords<record::team>().size())},
                 {"soldiers", sum("teamsoldier", "amount")},
                 {"coin", player->coin()},
                 {"food", player->wood()},
                 {"stone", player->stone()},
                 {"gold", player->gold()},
                 {"silver", player->silver()},
                 {"title", joiner ? joiner->workId() : 0},
                 {"fiefs", static_cast<int64_t>(AllRecords<record::warplyPowerCity>().size())},
                 {"devotion", joiner ? joiner->devote() + joiner->totalDevote() : 0}})
            printf(", %s %lld", name, static_cast<long long>(value));
        printf("\n");
        marks.erase(marks.begin());
    }
    // Records the moments that make a new player stay: fights, places that appear out of the fog, choices on
    // a map.
    void RecordAdventure(const std::string& step) {
        static const std::map<std::string, std::string> adventures{
            {"combat.combatscene: btnStart", "fight"},
            {"combat.combatscene: btnClose", "end"},
            {"war.uiwarselectcountry: btSelect", "country"},
            {"war.uiwardispatchteamguide: btDispatch", "defence"},
            {"war.uiwardispatchteam: btDispatch", "army"},
            {"war.uihintcitywar: siege ", "siege"},
            {"worldmap.ui.uiattrschool: btLearn", "lesson"},
            {"campaignmap.uiwarcitypower: claim ", "fief"},
            {"war.season.uiseason: btTake", "box"},
            {"war.uiwardispatchteampathbreak: departure ", "barrier"}};
        const auto more = [this](size_t now, size_t& before, const char* name) {
            if (now > std::exchange(before, now)) adventure.emplace_back(MinutesPlayed(), name);
        };
        const auto joiner = War().Joiner();
        more(AllRecords<record::building>().size(), places, "place");
        if (joiner)
            for (const auto& city : AllRecords<record::warcity>({.countryId = joiner->countryId()}))
                if (cities.insert(city->cityId()).second) adventure.emplace_back(MinutesPlayed(), "city");
        if (const auto found = adventures.find(step); found != adventures.end() && step != last)
            adventure.emplace_back(MinutesPlayed(), found->second);
    }
    // A fight on the lands: the enemies, the ground, and how many soldiers it cost.
    struct Fight {
        double minute;
        std::string enemies;
        int ground;
        double soldiers;
        std::string forecast;
        double left = 0;
    };
    static double SoldiersOf(const battle::CombatTeam& team) {
        double count = 0;
        for (const battle::SoldierPtr& stack : team.m_tSoldiers) count += stack->isSummon ? 0 : stack->count;
        return count;
    }
    void RecordFight(const std::string& step) {
        if (step == "combat.uisingleprepare: fight ") forecast = Text("labelDifficulty");
        const FieldPtr& field = Combats().field;
        if (!field || !field->m_tAtkArmy || step == last) return;
        const battle::CombatTeam& own = *field->m_tAtkArmy->m_tTeamList.front();
        if (step == "combat.combatscene: btnStart") {
            std::string enemies;
            for (const battle::TeamPtr& team : field->m_tDefArmy->m_tTeamList)
                for (const battle::SoldierPtr& stack : team->m_tSoldiers)
                    enemies += std::to_string(stack->info.tmplid) + " ";
            // Forgets the last fight if the player had left it before its end.
            if (!fights.empty() && fights.back().left == 0) fights.pop_back();
            fights.push_back(
                {MinutesPlayed(), enemies, field->m_tMap->m_tConfig->id, SoldiersOf(own), forecast});
        } else if (step == "combat.combatscene: btnClose") {
            fights.back().left = SoldiersOf(own);
        }
    }
    // Checks that each fight has new enemies and costs at most 40 % of the soldiers, and that not all fights
    // look easy.
    void ExpectGoodFights() const {
        if (MinutesPlayed() > 60 && WorldPath().empty())
            EXPECT_TRUE(std::ranges::any_of(
                fights, [](const Fight& each) { return each.minute < 60 && each.forecast != "轻松"; }));
        std::map<std::string, int> seen;
        for (const Fight& each : fights) {
            const std::string told =
                base::Format("%.1f min, ground %d: %s; %s; %.0f of %.0f left", each.minute, each.ground,
                             each.enemies.c_str(), each.forecast.c_str(), each.left, each.soldiers);
            printf("fight: %s\n", told.c_str());
            EXPECT_EQ(seen[each.enemies]++, 0) << told;
            EXPECT_GE(each.left, 0.6 * each.soldiers) << told;
        }
    }
    double LongestPause(double until) const {
        double before = 0, longest = 0;
        printf("adventures:");
        for (const auto& [minute, what] : adventure) {
            if (before > until) break;
            if (minute - before > 3) printf("  (%.1f)", minute - before);
            printf("  %.1f %s", minute, what.c_str());
            longest = std::max(longest, minute - before);
            before = minute;
        }
        printf("\n");
        return longest;
    }
    void RememberBesiegers() {
        constexpr int64_t second = 3003;
        for (const auto& army : AllRecords<record::warguidearmy>())
            if (WarTutorial().RealCityOf(MarchOf(*army).cityId) == WarTutorial().RealCityOf(second))
                besiegers[CurrentTask()].insert(army->teamId());
    }
    void Note(const std::string& what) override {
        RememberBesiegers();
        PrintCurve();
        RecordAdventure(what);
        RecordFight(what);
        GuidedPlayer::Note(what);
    }

    bool ReplacesGuideTap() override {
        longestWait = std::max(longestWait, MinutesPlayed() - std::exchange(handSeen, MinutesPlayed()));
        if (IsMap(TopViewName()) && again == 0) ExpectInSight(last);
        if (last == "campaignmap.mapscene: box ") return TakeWithoutHand(), true;
        if (last == "city.uihall: raisable " && isObstinate++ == 1) return ChooseOtherwise(), true;
        if (last == "war.uiwarselectcountry: btSelect" && country)
            TapMiddle(Find("country_" + std::to_string(country)));
        return false;
    }
    // Removes the guide's hand and taps the treasure box to which it pointed.
    void TakeWithoutHand() {
        const engine::NodePtr box = FindGuidePlace(TopView(), GuidePlaceOf("box")).node;
        ASSERT_TRUE(box);
        Find("guide.uiguidetask").RemoveFromParent();
        const engine::Rect place = box->WorldBox();
        TapAt({place.x + place.width / 2, place.y + place.height / 2});
        for (int looks = 0; looks < 20 && TopViewName() != "war.season.uiseason"; ++looks) {
            RunFor(0.25);
            if (Shows("plot.uiplot")) ReactToScreen();  // a story appeared at the same moment
        }
        EXPECT_EQ(TopViewName(), "war.season.uiseason");
    }
    // Chooses the hall of heroes instead of a second team.
    void ChooseOtherwise() {
        PressAny([](engine::Node& node) {
            auto* name = dynamic_cast<engine::Text*>(&node);
            return name && name->GetText() == "英雄殿";
        });
    }
    // The ids of the stories about formations, which come with the second fight.
    enum Story { TriesAgain = 8, Difference = 10 };
    static bool HasHeard(Story story) { return !OneRecord<record::lsTempData>({.type = 5, .param = story}); }
    // Returns true if the task's guide should show a hand in the top view. Must be called while no hand is
    // shown. Maps, tooltips, and views that players only watch or leave by themselves need no hand.
    bool LacksHand() {
        const std::string top = TopViewName();
        const script::Table guide = Guides().GetGuideTmpl(Tasks().GetTaskTmpl(CurrentTask()).guide());
        static const std::set<std::string> handless{fight,
                                                    "war.uiwarbattleguide",
                                                    "tavern.uitavernresult",
                                                    "base.view.uialert",
                                                    "city.uicitycdgroup",
                                                    "soldier.uisoldier"};
        return guide && guide.Has(top) && !IsMap(top) && !HintBase::ShownHint() && !handless.contains(top);
    }
    void OnActed() override {
        if (const auto due = breaks.extract({CurrentTask(), last})) LeaveAndReturn(due.mapped());
    }
    void OnIdle() override {
        EXPECT_NE(TopViewName(), "hint.hintsoldier")
            << "the guide opened this window and then left the player alone";
        // A player may be left alone once by bad luck: a city falls while the player taps it, and the news
        // arrives a moment later.
        const int unlucky = server.quirks.Any() ? 2 : 1;
        EXPECT_FALSE(LacksHand() && ++leftAlone > unlucky) << last;
    }
    void Play(int64_t until) {
        constexpr double most = 30;  // minutes for one task
        for (bool goesOn = true; goesOn && !HasReachedTask(until);) {
            if (comesBackAtEachTask) LeaveAndReturn(0);
            const int64_t task = CurrentTask();
            goesOn = FollowGuides(most, [&] { return CurrentTask() != task || HasReachedTask(until); });
        }
    }

    // ---- the season

    // Taps the task bar, which leads the player to the next guards, and opens the preparation of the fight.
    void MeetTheNextGuards() {
        CloseUntilQuiet();
        Press("taskQuick");
        for (int looks = 0; looks < 400 && !Shows("btnCombat"); ++looks)
            RunFor(0.25), ReactToScreen();  // a story is told on the way
        EXPECT_TRUE(Shows("btnCombat")) << "no guards to fight, the player is in " << TopViewName();
        Press("btnCombat");
        EXPECT_TRUE(WaitForView("combat.uisingleprepare"));
    }

    static std::string MissingDeeds() {
        std::string missing;
        for (const SeasonTask& deed : SeasonTasks())
            if (!deed.isTaken) missing += base::Format("%s %d, ", deed.tmpl.name().c_str(), deed.value);
        return missing;
    }
    void LiveThroughSeason(int64_t until) {
        constexpr int days = 8, marches = 3;
        constexpr int64_t pause = 1500, day = 86400;
        constexpr int evening = 19;  // in the evening, since large cities have a truce by night
        AdvanceTime((TodayAt(evening) - ServerTime() + day) % day);
        for (int today = 0; today < days && !OneRecord<record::task>({.tmplId = until, .value = -1});
             ++today) {
            SpendEvening(marches, pause);
            PrintCurve();
            AdvanceTime(day - marches * pause);
        }
    }

    // ---- nights without a war

    // Logs the player in again in the evening after the end of the season.
    void SleepUntilSeasonEnded() {
        const int64_t end = War().Season()->endTime();
        for (dev::Lord* other : server.realm.Lords())
            other->DeleteAll<row::played>();  // stops their slow simulation
        constexpr int64_t halfAnHour = 1800;
        StayAway(end + halfAnHour - server.realm.Now());
        CloseUntilQuiet();
    }
    void SleepUntilTheWarGoesOn() {
        ASSERT_TRUE(RunUntil([] { return WarResumeTime() > 0; })) << "the banner knows when the war goes on";
        AdvanceTime(WarResumeTime() + 300 - ServerTime());
        EXPECT_EQ(CurrentWarState(), WarState::Runs);
        handSeen = MinutesPlayed();
    }
    // Takes the reward of a mail.
    void TakeMailReward(const std::string& name) {
        Press("btMail");
        EXPECT_TRUE(PressAny([&](engine::Node& node) {
            auto* text = dynamic_cast<engine::Text*>(&node);
            return text && text->GetText() == name;
        })) << "no letter "
            << name;
        const int64_t silver = PlayerRecord()->silver();
        EXPECT_TRUE(Press("btTake"));
        EXPECT_TRUE(RunUntil([&] { return PlayerRecord()->silver() > silver; })) << name;
        CloseUntilQuiet();
        CloseAllPopups();
    }
    double handSeen = 0, longestWait = 0;
    std::vector<double> marks{10, 30, 60, 120, 1440, 4320};
    std::vector<std::pair<double, std::string>> adventure;  // minute and kind
    std::vector<Fight> fights;
    std::string forecast;  // forecast for the next fight
    size_t places = 0;
    std::set<int64_t> cities;  // all cities that the player's country has owned
    struct {
        std::weak_ptr<void> map;
        bool isOld = false;
        double waited = 0;
        engine::Vec2 camera;
    } lead;
    std::map<std::string, double> untilLed;  // seconds by map, at the first arrival
    int64_t country = 0;  // the country that the player chooses; 0: the offered one
    int isObstinate = 0;
    int leftAlone = 0;
    bool comesBackAtEachTask = false;
    // The player's teams that besieged the second city, by the task of that moment.
    std::map<int64_t, std::set<int64_t>> besiegers;
    // A task, and the step of its guide after which the player leaves the game.
    using Break = std::pair<int64_t, std::string>;
    static inline const Break inDefence{50101, "war.uiwardispatchteamguide: btDispatch"},
        inLessons{50108, "war.uihintcitywar: siege "};
    // The days of absence for each break. The player leaves during a story, a guide, a fight on the lands,
    // the capital's defence and a siege of the war's tutorial.
    std::map<Break, int64_t> breaks{{{10001, "story"}, 0},
                                    {{50005, "combat.combatscene: btnStart"}, 0},
                                    {{10003, "city.uihallbuilding: raise 101"}, 0},
                                    {inDefence, 0},
                                    {inLessons, 0}};
};

}  // namespace

TEST_F(FirstDays, GuidesLeadThroughTheTutorialToTheSeason) {
    constexpr int64_t afterThem = 50301, ofSeason = 65110;
    const char* until = std::getenv("UNTIL");  // the id of a task
    Begin();
    Play(until ? std::atoll(until) : afterThem);
    const double longest = LongestPause(60);
    ExpectGoodFights();
    // With some luck the guards spare the player's archers. Then the story with advice isn't told.
    if (WorldPath().empty()) EXPECT_TRUE(HasHeard(Difference) || !HasHeard(TriesAgain));
    ASSERT_EQ(CurrentTask(), until ? std::atoll(until) : afterThem) << last;
    if (WorldPath().empty())
        EXPECT_LE(longest, 5) << "too many minutes of the first hour without an adventure";
    constexpr double blink = 0.6;
    EXPECT_LE(untilLed["campaignmap.mapscene"], blink)
        << "too many seconds on the war map without a hand or a story";
    if (until && std::atoll(until) != afterThem) return;
    constexpr int64_t besieged = 50115, taken = 50120;
    if (WorldPath().empty()) {
        EXPECT_FALSE(besiegers[besieged].empty());
        if (besiegers.contains(taken))
            EXPECT_GT(besiegers[taken].size(), besiegers[besieged].size())
                << "after a defeat the player tries again with more teams";
    }
    MeetTheNextGuards();
    CloseAllPopups();
    for (dev::Lord* other : server.realm.Lords())
        other->DeleteAll<row::played>();  // stops their slow simulation
    LiveThroughSeason(ofSeason);
    EXPECT_TRUE(OneRecord<record::task>({.tmplId = ofSeason, .value = -1}))
        << "the season's journey needs twelve deeds; missing: " << MissingDeeds();
}

// After days of absence in the middle of the war's tutorial, a hand still leads the player to the end of the
// king's tasks.
struct LongPause : FirstDays, testing::WithParamInterface<std::pair<FirstDays::Break, int64_t>> {};
INSTANTIATE_TEST_SUITE_P(Days, LongPause,
                         testing::Values(std::pair{FirstDays::inDefence, 3},
                                         std::pair{FirstDays::inLessons, 9}));
TEST_P(LongPause, AlwaysEndsWithAGuide) {
    breaks = {GetParam()};
    comesBackAtEachTask = true;
    country = breaks.contains(inDefence) ? 2 : 3;
    appointsGreatHero = breaks.contains(inDefence);  // in the other case the first hero stays the leader
    constexpr int64_t afterThem = 50301;
    constexpr double training = 7;  // minutes to train recruits for a defeated team; a march takes 5
    Begin();
    Play(afterThem);
    EXPECT_EQ(CurrentTask(), afterThem) << last;
    EXPECT_LE(longestWait, training) << "too many minutes without a hand";
}

// The season ends while a task of the war is open, so the target of this task disappears. In the evening the
// player can grow and win fights. In the morning the hand leads back to the open task, and helps to complete
// it.
struct Night : FirstDays, testing::WithParamInterface<std::pair<int64_t, int64_t>> {};
INSTANTIATE_TEST_SUITE_P(Tasks, Night,
                         testing::Values(std::pair{50103, 50110}, std::pair{50115, 50109},
                                         std::pair{50120, 50122}, std::pair{50216, 50218},
                                         std::pair{50219, 50209}));
TEST_P(Night, HasEnoughTasksWithoutAWar) {
    const auto [task, later] = GetParam();
    appointsGreatHero = false;
    breaks.clear();
    Begin();
    Play(task);
    ASSERT_TRUE(HasReachedTask(task)) << last;  // the task is done already if its city has fallen
    const bool hasForgotten = HasSeasonTaskReward();
    const int64_t gifts = SignDays::ClaimedDays();
    SleepUntilSeasonEnded();
    EXPECT_EQ(CurrentWarState(), WarState::Paused);
    EXPECT_EQ(SignDays::ClaimedDays(), gifts + 1) << "the hand leads to the day's gift";
    if (hasForgotten) TakeMailReward("赛季任务");
    RunFor(12);
    EXPECT_FALSE(Shows("guide.uiguidetask")) << "no guide is due, but the hand points at " << HandTarget();
    const Evening evening = FollowTaskBar();
    // A lost fight may cost the player too much for another one.
    EXPECT_TRUE(evening.fights > 0 || !evening.isTooWeak) << Bar();
    EXPECT_GT(evening.tasks, 2);
    // The king's tasks lead to the fifth outpost. A player who hasn't reached that task yet can beat the
    // guards there in the evening, except with poor heroes.
    constexpr int64_t fifthOutpost = 50008, there = 1051005;
    if (!HasReachedTask(fifthOutpost) && ForecastFight(PowerRatioToGuards(there), 1).warning.empty())
        EXPECT_GT(evening.fights, 0);
    CloseAllPopups();
    SleepUntilTheWarGoesOn();
    Play(later);
    if (!HasReachedTask(later))
        Play(later);  // after a defeat the player needs half an hour to train another army
    EXPECT_TRUE(HasReachedTask(later)) << last;
}

// A player who loses a fight. The game runs in Korean, since the advisor's story must name the button in the
// player's language.
struct Defeat : FirstDays {
    void SetUp() override {
        FirstDays::SetUp();
        SetMultiLanguage("__kr");
    }
    void TearDown() override {
        SetMultiLanguage("");
        FirstDays::TearDown();
    }
    void Challenge(int64_t place) {
        const script::Value way = place;
        for (int tries = 0; tries < 5 && TopViewName() != "combat.uisingleprepare"; ++tries) {
            RunFor(3);
            CloseAllPopups();  // closes the celebration of a new level
            FindSceneView("worldmap.mapscene")->ScriptCall("gotoBuilding", {&way, 1});
            for (int looks = 0; looks < 200 && !Press(GuidePlaceOf("conquest", place)); ++looks) RunFor(0.25);
            WaitForView("combat.uisingleprepare");
        }
        ASSERT_EQ(TopViewName(), "combat.uisingleprepare");
        Press(GuidePlaceOf("refill"));
        dev::Lord& lord = *server.FirstLord();
        for (auto* stack : lord.All<record::teamsoldier>())  // with a tenth less, the player loses
            stack->Set({.amount = stack->amount() * 9 / 10});
        lord.SendChanges();
        RunFor(0.5);
        Press("btnCombat");
        if (Shows("base.view.uialert")) Press("btSure");  // a warning about the strong enemy
    }
    void Recruit(int64_t type) {
        ASSERT_TRUE(WaitForView("soldier.uisoldierlist")) << TopViewName();
        RunFor(1);
        EXPECT_TRUE(Press(GuidePlaceOf("train", type)));
        RunFor(0.5);
        EXPECT_TRUE(Press("btnTrain"));
        CloseAllPopups();
    }
    // Puts the archers in front of all others and the footmen into the corner.
    void FightBadly() {
        ASSERT_TRUE(RunUntil(
            [&] { return TopViewName() == fight && Shows("btnStart") && !scenestack.IsChanging(); }));
        RunFor(2);
        constexpr int footmen = 1101, archers = 1102;
        DeployAll({{footmen, 6}, {archers, 16}});
        Press("btnStart");
        for (int looks = 0; looks < 400 && !Shows("btnSwitch"); ++looks) RunFor(0.5);
        ASSERT_EQ(Combats().field->m_nResult, battle::RESULT::LOSE);
        RunFor(2);
    }
};
TEST_F(Defeat, CanBeTriedAgainAndIsForgottenInTheMorning) {
    constexpr int64_t thirdOutpostIsHis = 50012, granary = 1020002, fieldIsHis = 50103;
    breaks.clear();
    wearsGifts = false;
    Begin();
    Play(thirdOutpostIsHis);
    Challenge(granary);
    FightBadly();
    const std::string again = dynamic_cast<engine::Button&>(Find("btnSwitch")).GetTitle();
    EXPECT_EQ(again, "재시도");
    ASSERT_TRUE(Shows("plot.uiplot"));
    EXPECT_TRUE(ShowsTextIn(Find("plot.uiplot"), again))
        << "the story names the button as the player reads it";
    for (int looks = 0; looks < 100 && HandTarget() != "btnSwitch"; ++looks) RunFor(0.25), ReactToScreen();
    EXPECT_EQ(HandTarget(), "btnSwitch");
    RunFor(2);  // waits until the hand has faded in
    Press("btnSwitch");
    FightBadly();
    EXPECT_FALSE(Shows("plot.uiplot")) << "the advice is given only once";
    for (int looks = 0; looks < 40 && TopViewName() == fight; ++looks) Press("btnClose"), RunFor(0.5);
    ASSERT_TRUE(WaitForView("combat.uicontraststrong"))
        << "the comparison of both sides must open, not " << TopViewName();
    CloseAllPopups();
    Press("func_7");
    EXPECT_TRUE(WaitForView("team.uiteam")) << TopViewName();
    Press(GuidePlaceOf("fill"));  // fills the team with the few soldiers in reserve
    CloseAllPopups();
    Press("func_6");
    Recruit(1101);
    LeaveAndReturn(1);
    RunFor(5);
    // Closes the story in which the player's country sends its greetings.
    for (int looks = 0; looks < 40 && Shows("plot.uiplot"); ++looks) ReactToScreen(), RunFor(0.25);
    Press("func_6");
    Recruit(1102);
    AdvanceTime(3600);
    Play(fieldIsHis);
    EXPECT_EQ(CurrentTask(), fieldIsHis) << last;
}

TEST_F(Defeat, LeadsToNewSoldiersAndUnusedEquipment) {
    constexpr int64_t thirdOutpostIsHis = 50012, granary = 1020002, fieldIsHis = 50103;
    breaks.clear();
    wearsGifts = false;
    Begin();
    Play(thirdOutpostIsHis);
    Challenge(granary);
    FightBadly();
    for (int looks = 0; looks < 40 && Shows("plot.uiplot"); ++looks) ReactToScreen(), RunFor(0.25);
    for (int looks = 0; looks < 40 && TopViewName() == fight; ++looks) Press("btnClose"), RunFor(0.5);
    CloseAllPopups();
    EXPECT_TRUE(TeamManager::AreAllTeamsEmpty());
    EXPECT_FALSE(IsArmed());
    Play(fieldIsHis);
    EXPECT_EQ(CurrentTask(), fieldIsHis) << last;
    EXPECT_FALSE(TeamManager::AreAllTeamsEmpty());
    EXPECT_TRUE(IsArmed());
}

// A player who attacks the second outpost first has gaps in the ranks, and hasn't heard about formations yet.
TEST_F(FirstDays, TheSecondOutpostCanBeBeatenFirst) {
    breaks.clear();
    Begin();
    RunFor(5);
    for (int looks = 0; looks < 100 && Shows("plot.uiplot"); ++looks) ReactToScreen(), RunFor(0.5);
    const script::Value second = 1051002;
    FindSceneView("worldmap.mapscene")->ScriptCall("gotoBuilding", {&second, 1});
    for (int looks = 0; looks < 200 && !Press(GuidePlaceOf("conquest", second.Int())); ++looks) RunFor(0.25);
    ASSERT_TRUE(WaitForView("combat.uisingleprepare")) << TopViewName();
    Press("btnCombat");
    for (int looks = 0; looks < 3000 && !Shows("btnSwitch"); ++looks) {
        Shows("plot.uiplot") ? void(ReactToScreen()) : void(Press("btnStart"));
        RunFor(0.1);
    }
    ASSERT_TRUE(Shows("btnSwitch")) << TopViewName();
    EXPECT_EQ(Combats().field->m_nResult, battle::RESULT::WIN);
    // Closes the result, mostly before the advisor speaks.
    for (int looks = 0; looks < 100 && Shows("btnSwitch"); ++looks) {
        Shows("plot.uiplot") ? void(ReactToScreen()) : void(Press("btnClose"));
        RunFor(0.05);
    }
    EXPECT_FALSE(Shows("btnSwitch")) << last;
    RunFor(3);
    EXPECT_FALSE(Shows("plot.uiplot")) << "no advice to try again once the player has gone on";
}

TEST_F(FirstDays, APlayerWithoutMoneyIsLedOutOfTheCity) {
    constexpr int64_t hall = 10003;
    Begin();
    Play(hall);
    auto& player = server.FirstLord()->FindOrThrow<record::player>();
    player.Set({.coin = 0, .wood = 0});
    server.FirstLord()->SendChanges();
    for (int looks = 0; looks < 200 && !(TopViewName() == "city.uicity" && Shows("btOutCity")); ++looks) {
        RunFor(0.5);
        if (!ReactToScreen()) ClosePopup();
    }
    EXPECT_TRUE(Shows("btOutCity")) << TopViewName();
}
