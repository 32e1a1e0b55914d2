// A simulated player's life: what they do in each visit. The player never pays money, and spends the game's
// currencies sensibly.
#pragma once
#include <map>
#include <set>

#include "bench/pace/weeks.h"
#include "config/heroes.h"
#include "devserver/played.h"
#include "devserver/server.h"
#include "native/tags/lands.h"
#include "record/army.h"
#include "record/city.h"
#include "record/goods.h"
#include "record/names/warmap.h"
#include "record/warmap.h"
#include "record/world.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/currencytypes.h"
#include "rules/hero/heromanager.h"

namespace pace {

using Purse = std::array<int64_t, CURRENCY_TYPE::Silver + 1>;  // the amount of each currency

class SimulatedPlayer {
  public:
    SimulatedPlayer(const Style& style, int run, const StartConditions& beginning, base::ManualClock& clock);
    Day LiveNextDay();

  private:
    // ---- time and income
    void AdvanceTime(double seconds);
    void SpendTime(double seconds);
    Purse CurrencyAmounts();
    int64_t ScarcestCurrency();
    void CountGains(const Purse& before, bool isPrize = false);
    void NoteNews(const std::string& what);
    // Sends a request as the client does. An accepted request takes some seconds of the visit.
    bool Request(double seconds, const TqrNetMsg& request) {
        const Purse before = CurrencyAmounts();
        if (!dev::SendRequest(lord_, request)) return false;
        CountGains(before, request.Tag() == MSG_TAG::Map_MonsterSaoDang);
        SpendTime(seconds);
        return true;
    }
    template <class... T>
    bool Request(double seconds, int tag, const T&... values) {
        TqrNetMsg request(tag);
        (request.Write(values), ...);
        return Request(seconds, request);
    }
    // Returns the ids of the matching rows. Rows may be deleted while the caller goes through the list.
    std::vector<int64_t> Ids(const char* tag, const dev::Fields& filter = {});

    // ---- the first hour
    dev::Lord& CreateLord(int run, const StartConditions& beginning);
    void LearnTheGame();
    void TakePlaces(const std::vector<int64_t>& places);
    bool SkipsTasks() const { return style_.strategy == Style::Fighter || style_.strategy == Style::Builder; }
    void EndOverdueTutorial();

    // ---- a visit
    void Visit();
    void SeeEvents();
    void NoteOpenFights();
    void NoteSavingGoal();
    void TakeRewards();
    bool TakeTasks();
    void TakeGoals();

    // ---- purchases, based on what the player has seen by then (purchases.cpp)
    void Shop();
    void SpendSilver();
    void Recruit();
    bool IsSaving();
    bool IsWanted(int64_t building);
    void BuildAll();
    void Build();

    // ---- the player's army (army.cpp)
    void Train();
    void FillUp();
    void UnlockSoldiers();
    bool NeedsStrongerSoldiers();
    void RaiseSoldiers();
    int64_t Quality(const record::hero& hero) { return Heroes().GetHeroTemplate(hero.tmplId()).quality(); }
    void RaiseHeroes();
    void BuyEssences();
    void AssignLeaders();
    std::set<int64_t> LeaderTemplates(int64_t exceptAt = 0);
    void Dismiss();
    void LearnSkills(int64_t hero);
    int64_t EquipmentValue(const record::equip& piece);
    void Equip(int64_t hero);

    // ---- fights (fights.cpp)
    double Power(const script::Table& team) { return team ? Soldiers().GetTeamInfoFightPower(team) : 0; }
    double Power(int64_t team) { return Power(CombatTeams().GetTeamInfoByData(team)); }
    int64_t SoldiersOf(const std::vector<int64_t>& teams);
    std::vector<int64_t> StrongestTeams(const PtrsTo<record::team>& among, size_t most);
    double GuardsPower(const std::vector<int64_t>& teams);
    double PowerRatio(const std::vector<int64_t>& teams, const std::vector<int64_t>& guards);
    bool Fight();
    bool Attack(int64_t place);  // asks for the fight; returns false if the server refuses
    void Conquer();
    void FightOnce();
    bool HasSoldiers();
    int64_t ChoosePlace(const std::set<int64_t>& tooStrong);
    int64_t PlaceNamedByTask();
    void Explore();
    static std::string KindOf(int64_t place);
    bool IsOpen(const record::building& place);
    void UsePlace(int64_t place);
    void FightTowers();
    void FightTheAbyss();

    // ---- the war (war.cpp)
    void CountBeatableCastles();
    bool IsFilled(const record::raidtarget& castle);
    void Plunder();
    void CountRaids();
    void GoToWar();
    void CompareGarrisons();
    void MarchInTutorial();
    std::vector<record::wararmy*> IdleArmies();
    void March(const record::wararmy& army);
    void CollectTreasure();

    // ---- the summary of each day (curve.cpp)
    std::string CityCounts();
    void CompareWithOthers();
    void SummarizeDay();
    void SummarizeIncome();
    double DaysOfIncome(int currency);
    void SummarizeWeek();

    static constexpr int64_t boxes = 3, ticket = 174;  // ids of a kind of item, and of the tavern's ticket
    static constexpr int64_t legend = 5;  // quality of a hero
    static constexpr size_t raiders = 3;  // number of teams in a raid

    const Style& style_;
    base::ManualClock& clock_;
    dev::Server server_;
    dev::Lord& lord_;
    int64_t midnight_ = 0;  // start of the next day
    double left_ = 0;  // remaining seconds of this visit
    std::map<int64_t, double> guards_;  // power of the guards, by team
    std::map<int64_t, double> lostAt_;  // odds at the last defeat, by guards
    std::set<std::string> known_;
    int64_t goalsOf_ = 0;  // day whose goals the player has seen
    Day today_;
    std::vector<double> odds_;  // odds of the day's fights
    Purse income_{}, best_{}, week_{};  // income of this day, of the best day, and of the week
    int64_t prizes_ = 0;
};

}  // namespace pace
