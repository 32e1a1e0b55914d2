// Simulates a player after the first evening. The player takes part in the war, and does everything that the
// task bar offers.
#pragma once
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/team/uiteamsoldier.h"
#include "config/tasks.h"
#include "record/army.h"
#include "record/warmap.h"
#include "rules/army/teammgr.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/marches.h"
#include "rules/war/marchplan.h"
#include "rules/war/warpause.h"
#include "rules/war/wartreasure.h"
#include "rules/world/guards.h"
#include "support/guidedplayer.h"

struct SeasonLord : GuidedPlayer {
    static constexpr int64_t march = 300;  // longest march within the player's country, in seconds

    void Collect() {
        Press("btnEnterCity");
        CloseUntilQuiet();
        PressAny([](engine::Node& node) {  // a bubble with yields that no bar covers
            const engine::Rect box = node.WorldBox();
            return node.IsNamed("collectContainer") &&
                   engine::Rect{200, 150, 700, 300}.Contains({box.x + box.width / 2, box.y + box.height / 2});
        });
        CloseUntilQuiet();
        Press("btnTransfer");
        CloseUntilQuiet();
    }
    // Returns true when the reserve at home can replace all soldiers of all teams.
    static bool HasReserve(int64_t type) {
        int64_t wanted = 0;
        for (const auto& team : Teams().GetAllTeams()) wanted += Teams().SlotCapacity(team);
        for (const auto& row : AllRecords<record::homesoldier>({.tmplId = type})) wanted -= row->amount();
        return wanted <= 0;
    }
    void Train() {
        Press("func_7");
        if (PressAny([](engine::Node& node) {  // soldiers whose card shows a level below their type's
                auto* card = dynamic_cast<UITeamPageSoldier*>(&node);
                return card && card->IsVeteran();
            }) &&
            Press("btnUpgrade"))
            for (int i = 0; i < 8 && Press("btUpgrade"); ++i) RunFor(0.25);
        CloseAllPopups();
        Press("func_6");
        const int64_t footmen = 1101, archers = 1102;
        const int64_t type = HasReserve(footmen) ? archers : footmen;
        if (!HasReserve(type) && Press(GuidePlaceOf("train", type))) Press("btnTrain");
        CloseAllPopups();
    }
    // Opens the tooltip of a city and taps one of its options.
    bool GoTo(int64_t city, const char* option) {
        if (city) Campaign().GoToCity(city);
        if (!city || !WaitForView("war.uihintcitywar")) return false;
        RunFor(0.75);
        return Press(option);
    }
    void FetchBox() {
        const WarTreasure box = WarTreasure::Of();
        if (box.IsSmallBoxTaken() || box.HasArmy() || !GoTo(box.city, "Button_1")) return;
        Press(GuidePlaceOf("refill"));
        if (Press("btTrans") || Press("btDispatch")) AdvanceTime(march);
    }
    void ServeCountry() {
        if (GoTo(War().GetNotPowerNearestBigCity(), "Button_2")) Press(GuidePlaceOf("claim"));
        CloseAllPopups();
        if (GoTo(War().GetPlayerHomeCityIdNew(), "Button_3")) Press("btUpgrade");
        CloseAllPopups();
    }
    // Keeps a team at home for the player's treasure. Teams on a march may be cut off from it for days.
    void KeepOneAtHome() {
        size_t row = 0;
        PressAny(
            [&row](engine::Node& node) { return node.Name() == "war.uiwardispatchteamnode" && row++ == 2; });
    }
    void March() {
        const int64_t box = WarTreasure::Of().city;
        const bool isLost = box && War().City(box)->countryId() != War().CountryId();
        if (GoTo(isLost && CanAnyTeamGo(box) ? box : War().NearestEnemyCity(), "Button_5"))
            Press(GuidePlaceOf("refill")), KeepOneAtHome(), Press("btDispatch");
        if (Shows("btSure")) Press("btSure");  // a question in case the city is strong
        CloseUntilQuiet();
        CloseAllPopups();
    }
    void TakeRewards() {
        for (const auto& [page, reward] : {std::pair{"btTab_6", script::Value("btTake")},
                                           {"btTab_3", GuidePlaceOf("chest")},
                                           {"btTab_2", GuidePlaceOf("reward")}}) {
            Press("btSeason");
            Press(page);
            for (int i = 0; i < 5 && Press(reward); ++i)
                if (TopViewName() == "bag.uibagget")
                    ClosePopup(), RunFor(0.5);
                else
                    WaitForView("war.season.uiseason");  // the reward's view fades by itself
            CloseUntilQuiet();
        }
        Press("func_0");
        if (Press("btTab_2")) Press("btUpgrade");  // raises the player's title
        CloseUntilQuiet();
        CloseAllPopups();
        Press("btTask");
        for (int i = 0; i < 8 && Press("btComplete"); ++i) RunFor(0.5);
        CloseAllPopups();
    }
    // Plays one evening of the season: collects yields and rewards, trains soldiers and sends out `marches`
    // armies. `pause` is the time in seconds for each siege.
    void SpendEvening(int marches, int64_t pause) {
        Collect();
        Train();
        FetchBox();
        TakeRewards();
        ServeCountry();
        for (int i = 0; i < marches; ++i) {
            March(), AdvanceTime(pause);
            // The player's treasure box can be opened once its city has been retaken.
            if (WarTreasure::Of().CanOpen()) TakeRewards();
        }
        // The teams return home, because they could be cut off at night.
        if (GoTo(War().GetPlayerHomeCityIdNew(), "Button_1")) Press("btTrans");
        CloseAllPopups();
    }

    // ---- the task bar

    std::string Bar() { return Shows("taskName") ? Text("taskName") : ""; }
    virtual bool IsForecastGood() {
        const std::string forecast = Text("labelDifficulty");
        return forecast != "艰难" && forecast != "极难";
    }
    // Fills the teams. Recruits can only join soldiers of the same level. So a tap on soldiers of a lower
    // level offers to upgrade them first.
    void FillRanks() {
        do Press(GuidePlaceOf("refill"));
        while (RaiseVeterans());
    }
    bool RaiseVeterans() {
        bool areRaised = false;
        for (size_t card = 0; card < Formation::places && !areRaised; ++card) {
            size_t at = 0;
            const auto isNext = [&](engine::Node& node) {
                return node.IsNamed("bgContainer") && at++ == card;
            };
            if (!PressAny(isNext)) return false;
            if (Shows("btnUpgrade") && Press("btnUpgrade"))
                // Upgrades all soldiers of a lower level. Those of another team may come first.
                while (Press(GuidePlaceOf("veterans"))) areRaised = true;
            else
                TapAt({10, 10});
            RunFor(0.3);
            while (TopViewName() != "combat.uisingleprepare" && ClosePopup()) {}
        }
        return areRaised;
    }
    // Sets out with full ranks, and with another team if the first one is too weak. Returns false when no
    // team has a chance.
    bool SetOut() {
        FillRanks();
        if (TopViewName() != "combat.uisingleprepare") return false;  // no team is free
        for (size_t other = 0; !IsForecastGood() && other < 2 && Press("btnChangeHero"); ++other) {
            size_t card = 0;
            const auto isNext = [&](engine::Node& node) {
                return node.IsNamed("panelBG") && card++ == other;
            };
            if (!PressAny(isNext)) ClosePopup();
            FillRanks();
        }
        Note("sets out: " + Text("labelDifficulty"));
        if (!IsForecastGood()) return ClosePopup(), false;
        Press("btnCombat");
        if (Shows("btSure")) Press("btSure");
        return true;
    }
    bool DoesWhatATooltipOffers() {
        return std::ranges::any_of(
            std::array{"btnCombat", "btnTransfer", "btnOccupy", "btnVisit", "btnActive"},
            [this](const char* button) {
                return TopViewName().starts_with("worldmap.ui.hint") && Shows(button) && Press(button);
            });
    }
    struct Evening {
        int tasks = 0, fights = 0;  // numbers of completed tasks and fights
        bool isTooWeak = false;  // whether the army is too weak for the next fight
    };
    virtual bool HasEnough(const script::Table& task) { return TaskMgr::WaitsForWar(task); }
    // Does the tasks of the task bar. A tap on "Go" shows a hand, which the player follows. Ends when all
    // tasks that are left have to wait for the next morning.
    Evening FollowTaskBar() {
        Evening evening;
        constexpr int patience = 4000, hesitation = 8;  // number of looks at the screen without a hand
        for (int idle = 0; again < 30 && idle < patience; idle = ReactToScreen() ? 0 : idle + 1) {
            RunFor(0.25);
            if (idle % hesitation != hesitation - 1) continue;
            if (TopViewName() == "combat.uisingleprepare") {
                if (SetOut()) continue;
                evening.isTooWeak = true;
                return evening;
            } else if (TopViewName() == "combat.uimultiprepare") {
                Press("btnAddSoldier");
                evening.isTooWeak = IsHopeless(FirstPlaceToTake(Tasks().PickQuickTask().tmpl.place()));
                Note(evening.isTooWeak ? "turns back" : "sets out with several teams");
                if (evening.isTooWeak || !Press("btnCombat")) return ClosePopup(), evening;
            } else if (TopViewName() == fight) {
                if (IsDeploying()) DeploySoldiers(), Press("btnStart");
                if (!Shows("combat.uicombatresult") || !Shows("btnClose")) continue;
                const bool isWon = Combats().field && Combats().field->m_nResult == battle::RESULT::WIN;
                if (Shows("btnSwitch")) ++evening.fights, Note(isWon ? "won" : "lost");
                Tap("btnClose");
            } else if (TopViewName() == "base.view.uialert") {
                Press("btSure");
            } else if (!DoesWhatATooltipOffers() && !ClosePopup()) {
                const TaskMgr::QuickTask next = Tasks().PickQuickTask();
                if (!next.complete && IsWarPaused())
                    EXPECT_NE(Bar().find("国战10:00继续"), std::string::npos) << Bar();
                if (!next.tmpl || (!next.complete && HasEnough(next.tmpl))) return evening;
                evening.tasks += next.complete;
                Note((next.complete ? "is paid: " : "goes: ") + next.tmpl.name());
                PauseFor(20);
                Press("taskQuick");
                for (int looks = 0;
                     !next.complete && looks < 80 && IsMap(TopViewName()) && !Shows("btnCombat"); ++looks)
                    RunFor(0.25), ReactToScreen();  // the walk may be long and include a story
            }
        }
        ADD_FAILURE() << "stuck after " << last;
        return evening;
    }
};
