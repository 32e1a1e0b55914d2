// A player after the first evening, who does what players do by themselves in the war, and everything that
// the task bar offers.
#pragma once
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/team/uiteamsoldier.h"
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
    static constexpr int64_t march = 300;  // seconds, at most, to any city of the player's country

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
        for (const RecordPtr& team : Teams().GetAllTeams()) wanted += Teams().SlotSize(team);
        for (const RecordPtr& row : AllRecords("homesoldier", {{"tmplId", type}}))
            wanted -= row->Int("amount");
        return wanted <= 0;
    }
    void Train() {
        Press("func_7");
        if (PressAny([](engine::Node& node) {  // soldiers whose card shows a level below their type's
                auto* card = dynamic_cast<UITeamPageSoldier*>(&node);
                return card && card->IsVeteran();
            }) &&
            Press("btnUpgrade"))
            for (int i = 0; i < 8 && Press("btUpgrade"); ++i) Watch(0.25);
        LeaveAll();
        Press("func_6");
        const int64_t footmen = 1101, archers = 1102;
        const int64_t type = HasReserve(footmen) ? archers : footmen;
        if (!HasReserve(type) && Press(GuidePlaceOf("train", type))) Press("btnTrain");
        LeaveAll();
    }
    // Opens the tooltip of a city and taps one of its options.
    bool GoTo(int64_t city, const char* option) {
        if (city) Campaign().GoToCity(city);
        if (!city || !Opens("war.uihintcitywar")) return false;
        Watch(0.75);
        return Press(option);
    }
    void FetchBox() {
        const WarTreasure box = WarTreasure::Of();
        if (box.IsSmallTaken() || box.HasArmy() || !GoTo(box.city, "Button_1")) return;
        Press(GuidePlaceOf("refill"));
        if (Press("btTrans") || Press("btDispatch")) Pass(march);
    }
    void ServeCountry() {
        if (GoTo(War().GetNotPowerNearestBigCity(), "Button_2")) Press(GuidePlaceOf("claim"));
        LeaveAll();
        if (GoTo(War().GetPlayerHomeCityIdNew(), "Button_3")) Press("btUpgrade");
        LeaveAll();
    }
    // Keeps a team at home for the player's treasure. Teams on a march may be cut off from it for days.
    void KeepOneAtHome() {
        size_t row = 0;
        PressAny(
            [&row](engine::Node& node) { return node.Name() == "war.uiwardispatchteamnode" && row++ == 2; });
    }
    void March() {
        const int64_t box = WarTreasure::Of().city;
        const bool isLost = box && War().City(box)->Int("countryId") != War().CountryId();
        if (GoTo(isLost && CanAnyGo(box) ? box : War().NearestEnemyCity(), "Button_5"))
            Press(GuidePlaceOf("refill")), KeepOneAtHome(), Press("btDispatch");
        if (Shows("btSure")) Press("btSure");  // a question in case the city is strong
        CloseUntilQuiet();
        LeaveAll();
    }
    void TakeRewards() {
        for (const auto& [page, reward] : {std::pair{"btTab_6", script::Value("btTake")},
                                           {"btTab_3", GuidePlaceOf("chest")},
                                           {"btTab_2", GuidePlaceOf("reward")}}) {
            Press("btSeason");
            Press(page);
            for (int i = 0; i < 5 && Press(reward); ++i)
                if (Top() == "bag.uibagget")
                    LeavePopup(), Watch(0.5);
                else
                    Opens("war.season.uiseason");  // the reward's view fades by itself
            CloseUntilQuiet();
        }
        Press("func_0");
        if (Press("btTab_2")) Press("btUpgrade");  // the player's title
        CloseUntilQuiet();
        LeaveAll();
        Press("btTask");
        for (int i = 0; i < 8 && Press("btComplete"); ++i) Watch(0.5);
        LeaveAll();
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
            March(), Pass(pause);
            if (WarTreasure::Of().CanOpen()) TakeRewards();  // the box's city has been retaken
        }
        // The teams return home, because they could be cut off at night.
        if (GoTo(War().GetPlayerHomeCityIdNew(), "Button_1")) Press("btTrans");
        LeaveAll();
    }

    // ---- the task bar

    std::string Bar() { return Shows("taskName") ? Text("taskName") : ""; }
    virtual bool IsForecastGood() {
        const std::string forecast = Text("labelDifficulty");
        return forecast != "艰难" && forecast != "极难";
    }
    // Fills the teams. Recruits can only join soldiers of the same level. So a tap on soldiers of a lower level
    // offers to upgrade them first.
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
                // The old soldiers of another team may come first.
                while (Press(GuidePlaceOf("veterans"))) areRaised = true;
            else
                TapAt({10, 10});
            Watch(0.3);
            while (Top() != "combat.uisingleprepare" && LeavePopup()) {}
        }
        return areRaised;
    }
    // Sets out with full ranks, and with another team if the first one is too weak. Returns false when no
    // team has a chance.
    bool SetOut() {
        FillRanks();
        if (Top() != "combat.uisingleprepare") return false;  // no team is free
        for (size_t other = 0; !IsForecastGood() && other < 2 && Press("btnChangeHero"); ++other) {
            size_t card = 0;
            const auto isNext = [&](engine::Node& node) {
                return node.IsNamed("panelBG") && card++ == other;
            };
            if (!PressAny(isNext)) LeavePopup();
            FillRanks();
        }
        Note("sets out: " + Text("labelDifficulty"));
        if (!IsForecastGood()) return LeavePopup(), false;
        Press("btnCombat");
        if (Shows("btSure")) Press("btSure");
        return true;
    }
    bool DoesWhatATooltipOffers() {
        return std::ranges::any_of(
            std::array{"btnCombat", "btnTransfer", "btnOccupy", "btnVisit", "btnActive"},
            [this](const char* button) {
                return Top().starts_with("worldmap.ui.hint") && Shows(button) && Press(button);
            });
    }
    struct Evening {
        int tasks = 0, fights = 0;  // completed ones
        bool isTooWeak = false;  // for the next fight
    };
    virtual bool HasEnough(const script::Table& task) { return TaskMgr::WaitsForWar(task); }
    // Does what the bar offers, with the help of the hand that "Go" shows, until only the morning's tasks are
    // left.
    Evening FollowTheBar() {
        Evening evening;
        constexpr int patience = 4000, hesitation = 8;  // number of looks at the screen without a hand
        for (int idle = 0; again < 30 && idle < patience; idle = Act() ? 0 : idle + 1) {
            Watch(0.25);
            if (idle % hesitation != hesitation - 1) continue;
            if (Top() == "combat.uisingleprepare") {
                if (SetOut()) continue;
                evening.isTooWeak = true;
                return evening;
            } else if (Top() == "combat.uimultiprepare") {
                Press("btnAddSoldier");
                evening.isTooWeak = IsHopeless(FirstPlaceToTake(Tasks().PickQuickTask().tmpl.Int("place")));
                Note(evening.isTooWeak ? "turns back" : "sets out with several teams");
                if (evening.isTooWeak || !Press("btnCombat")) return LeavePopup(), evening;
            } else if (Top() == fight) {
                if (IsDeploying()) Arrange(), Press("btnStart");
                if (!Shows("combat.uicombatresult") || !Shows("btnClose")) continue;
                const bool isWon = Combats().field && Combats().field->m_nResult == battle::RESULT::WIN;
                if (Shows("btnSwitch")) ++evening.fights, Note(isWon ? "won" : "lost");
                Tap("btnClose");
            } else if (Top() == "base.view.uialert") {
                Press("btSure");
            } else if (!DoesWhatATooltipOffers() && !LeavePopup()) {
                const TaskMgr::QuickTask next = Tasks().PickQuickTask();
                if (!next.complete && IsWarPaused())
                    EXPECT_NE(Bar().find("国战10:00继续"), std::string::npos) << Bar();
                if (!next.tmpl || (!next.complete && HasEnough(next.tmpl))) return evening;
                evening.tasks += next.complete;
                Note((next.complete ? "is paid: " : "goes: ") + next.tmpl.Text("name"));
                Think(20);
                Press("taskQuick");
                for (int looks = 0; !next.complete && looks < 80 && IsMap(Top()) && !Shows("btnCombat");
                     ++looks)
                    Watch(0.25), Act();  // the walk may be long and include a story
            }
        }
        ADD_FAILURE() << "stuck after " << last;
        return evening;
    }
};
