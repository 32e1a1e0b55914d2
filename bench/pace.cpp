// bench_pace: three weeks of an eager and of a lazy lord, each alone among those whom the server plays. Neither pays. Each day's line
// stands beside the others; docs/pace.md tells what the curves should be.
#include <cstdio>
#include <ranges>

#include "base/clock.h"
#include "base/format.h"
#include "base/log.h"
#include "base/scheduler.h"
#include "devserver/economy.h"
#include "devserver/features/fights.h"
#include "devserver/features/warseason.h"
#include "devserver/people.h"
#include "devserver/played.h"
#include "native/tags/army.h"
#include "native/tags/lands.h"
#include "native/tags/people.h"
#include "native/tags/tasks.h"
#include "native/tags/war.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityattack.h"
#include "rules/war/warshop.h"
#include "rules/war/wartreasure.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/discovery.h"
#include "rules/world/mapmanager.h"

namespace {

using namespace dev;
using Purse = std::array<int64_t, std::size(yieldedCurrencies)>;

struct Style {
    const char* name;
    std::vector<double> hours;  // at which he comes
    double minutes;  // that he stays
    int effort;  // levels for his soldiers, each visit
    bool learns;  // skills, stars and equipment of his heroes
};
const Style eager{"eager", {8, 12.5, 20}, 16, 3, true}, lazy{"lazy", {12.5, 20}, 12, 1, false};

class Weeks {
  public:
    Weeks(const Style& style, base::ManualClock& clock) : style_(style), clock_(clock) {
        Settle(server_.realm);
    }

    void Live(int days) {
        std::printf("\n%s\n%s | %s | %s | %s\n", style_.name, "day lord hall  power",
                    "odds won dear lost unfit places", "store: coin  food stone  iron",
                    "prizes | cities | abyss | new");
        LearnTheGame();
        for (int today = 1; today <= days; ++today) {
            const int64_t midnight = lord_.realm().DayOf(lord_.Now()) + aDay;
            for (double hour : style_.hours) {
                const int64_t comes = midnight + static_cast<int64_t>(hour * 3600);
                while (lord_.Now() < comes)
                    Pass(static_cast<double>(std::min<int64_t>(600, comes - lord_.Now())));
                Visit();
            }
            Print(today);
        }
    }

  private:
    // ---- time, and what it brings

    void Pass(double seconds) {
        clock_.Advance(seconds);
        server_.realm.Advance();
        base::TheScheduler().Advance(seconds);
    }
    void Spend(double seconds) {
        left_ -= seconds;
        for (; seconds > 0; seconds -= 30) Pass(std::min(seconds, 30.0));
    }
    Purse Held() {
        Purse held;
        for (size_t i = 0; i < held.size(); ++i)
            held[i] = lord_.Must("player").Int(CURRENCY_NAME(yieldedCurrencies[i]));
        return held;
    }
    void CountGains(const Purse& before, bool isPrize) {
        const Purse now = Held();
        for (size_t i = 0; i < now.size(); ++i) today_.income[i] += std::max<int64_t>(0, now[i] - before[i]);
        if (isPrize) today_.prizes += std::max<int64_t>(0, now[0] - before[0]);
    }
    void IsNew(const std::string& what) {
        if (known_.insert(what).second) today_.news += what + ", ";
    }
    // A request as the client sends it. One that is accepted takes some seconds of his visit.
    template <class... T>
    bool Does(double seconds, int tag, const T&... values) {
        const Purse before = Held();
        if (!Ask(lord_, tag, values...)) return false;
        CountGains(before, tag == MSG_TAG::Map_MonsterSaoDang);
        Spend(seconds);
        return true;
    }
    std::vector<int64_t> Ids(const char* tag,
                             const Fields& filter = {}) {  // rows may go while he deals with them
        std::vector<int64_t> ids;
        for (const Row* row : lord_.All(tag, filter)) ids.push_back(row->id());
        return ids;
    }

    // ---- the first hour

    // All tasks of the king's line are done and paid, and his city is as far as they ask.
    void LearnTheGame() {
        constexpr int64_t rivals = 50301;  // comes after them
        Listener device(lord_);
        lord_.listener = &device;
        Server::Arrive(lord_);
        ReadsFrom his(lord_);
        Ask(lord_, MSG_TAG::War_SelectCountry, lord_.playerId(), 0);
        Ask(lord_, MSG_TAG::War_Guide_OverWarGuide);
        lord_.realm().Do(lord_, [&] {
            constexpr std::pair<int64_t, int64_t> asked[] = {{101, 4}, {106, 4}, {107, 4}, {108, 3}, {103, 1},
                                                             {119, 1}, {127, 1}, {121, 2}, {122, 2}, {123, 3},
                                                             {301, 1}, {302, 1}, {303, 1}, {311, 1}};
            for (const auto& [building, level] : asked)
                OneOrNew(lord_, "homebuilding", {{"tmplId", building}}).Set("level", level);
            for (int64_t type : {1101, 1102}) lord_.Must("soldier", {{"tmplId", type}}).Set("level", 4);
        });
        Row& line = lord_.Must("task", {{"tmplId", 10001}});
        while (line.Int("tmplId") != rivals) {
            line.Set("completeTmplId", line.Int("tmplId"));
            if (!Ask(lord_, MSG_TAG::Task_Complete, line.id()))
                throw std::logic_error(base::Format("task %d doesn't end", line.Int("tmplId")));
        }
        while (Ask(lord_, MSG_TAG::Task_ChapterTake)) {}
        lord_.listener = nullptr;
    }

    // ---- a visit

    void Visit() {
        Listener device(lord_);
        lord_.listener = &device;
        Server::Arrive(lord_);
        ReadsFrom his(lord_);
        left_ = 60 * style_.minutes;
        TakeRewards();
        Trade();
        Explore();
        Train();
        Plunder();
        Build();
        RaiseSoldiers();
        RaiseHeroes();
        Train();
        Conquer();
        Climb();
        FightTheAbyss();
        TakeRewards();
        Build();
        Train();
        Plunder();
        GoToWar();  // at last: his teams are away then
        if (left_ > 0) Spend(left_);
        lord_.listener = nullptr;
    }

    void TakeRewards() {
        constexpr int plain[] = {MSG_TAG::Activity_SignIn,       MSG_TAG::Activity_GetActPointDrop,
                                 MSG_TAG::Home_CollectAll,       MSG_TAG::War_ForceBonusTake,
                                 MSG_TAG::War_UpgradeWarTitle,   MSG_TAG::War_TakeWarTitleReward,
                                 MSG_TAG::WarCam_UpgradeWarLevel};
        for (int tag : plain) Does(5, tag);
        for (int64_t task : Ids("task")) Does(5, MSG_TAG::Task_Complete, task);
        while (Does(5, MSG_TAG::Task_ChapterTake)) {}
        for (int64_t mail : Ids("mail")) Does(4, MSG_TAG::Mail_Take, mail);
        for (int64_t kind = 1; kind <= 3; ++kind)
            while (Does(4, MSG_TAG::Liveness_Take, kind)) {}
        for (int64_t task = 1; task <= 14; ++task) Does(4, MSG_TAG::War_WarTaskTakeReward, task);
        Does(5, MSG_TAG::War_TakeCityReward, lord_.playerId());
        for (const Row* land : lord_.All("mapOpen"))
            for (int64_t chest = 30; chest >= -1; --chest)
                Does(4, MSG_TAG::Map_TakeDiscoveryBonus, land->Int("mapId"), chest);
        for (int64_t id : Ids("item"))
            if (const Row* item = lord_.Find("item", id);
                item && Items().GetItemTemplate(item->Int("tmplId")).Int("type") == boxes)
                Does(2, MSG_TAG::Item_UseItem, id, item->Int("stack"), 1);
        const Purse held = Held();
        Does(5, MSG_TAG::Building_CurrencyGather,
             yieldedCurrencies[std::ranges::min_element(held) - held.begin()]);
    }

    // Silver for what is short, until the exchange must cool down.
    void Trade() {
        for (bool hasBought = true; hasBought;) {
            const Purse held = Held();
            const int64_t shortest = yieldedCurrencies[std::ranges::min_element(held) - held.begin()];
            hasBought = false;
            for (const warshop::Offer& offer : warshop::Offers())
                if (offer.drop.type == DROP_TYPE::Currency && offer.drop.param == shortest)
                    hasBought = Does(2, MSG_TAG::WarShop_Buy, offer.record->dataId());
        }
    }

    // What his army needs is two levels ahead of the rest.
    void Build() {
        static const std::set<int64_t> first{101, 104, 105, 106, 107, 109, 110};
        std::vector<std::pair<int64_t, int64_t>> order;
        for (const script::Entry& entry : City().GetBuildingTmpls().Entries()) {
            const int64_t id = entry.key.Int();
            order.emplace_back(BuildingLevel(lord_, id) - (first.contains(id) ? 2 : 0), id);
        }
        std::ranges::sort(order);
        for (const auto& [rank, id] : order)
            if (const int64_t next = BuildingLevel(lord_, id) + 1;
                Does(10, MSG_TAG::Home_BuildingUpgrade, id, 0, next)) {
                if (next == 1) IsNew(GetDesc(City().GetBuildingTmpl(id).Text("name")));
                Does(2, MSG_TAG::Home_BuildingUpgrade, id, 1, next);  // for nothing, when it is short
            }
    }

    // ---- his army

    void Train() {
        std::map<int64_t, int64_t> wanted;
        for (const RecordPtr& team : Teams().GetAllTeams()) {
            const auto stacks = lord_.All("teamsoldier", {{"teamId", team->dataId()}});
            for (const Row* stack : stacks)
                wanted[stack->Int("tmplId")] += Teams().SlotSize(team) * 5 / 4 - stack->Int("amount");
            if (std::ssize(stacks) >= City().GetTeamSoldierTmplLimit()) continue;
            for (const Row* type : lord_.All("soldier"))
                if (!lord_.One("teamsoldier",
                               {{"teamId", team->dataId()}, {"tmplId", type->Int("tmplId")}})) {
                    wanted[type->Int("tmplId")] += Teams().SlotSize(team);
                    break;
                }
        }
        for (const char* tag : {"homesoldier", "trainsoldier"})
            for (const Row* row : lord_.All(tag)) wanted[row->Int("tmplId")] -= row->Int("amount");
        std::vector<std::pair<int64_t, int64_t>> order;  // what is missed most comes first
        for (const auto& [type, amount] : wanted) order.emplace_back(amount, type);
        std::ranges::sort(order, std::greater());
        for (const auto& [amount, type] : order)
            for (int64_t some = std::min(amount, Soldiers().GetBarrackTmpl().Int("buildAmount")); some > 5;
                 some /= 2)
                if (Does(6, MSG_TAG::Soldier_Build, type, some)) break;
        FillUp();
    }
    void FillUp() {
        const auto fills = Teams().PlanAutoAdd(Teams().GetAllTeams()).fills;
        for (const auto& fill : fills)
            Ask(lord_, MSG_TAG::Team_AddSoldier, fill.teamId, fill.tmplId, fill.level, fill.pos);
        if (!fills.empty()) Spend(8);
    }
    void RaiseSoldiers() {
        for (const script::Entry& badge : Config("barrack/barrackitem").Entries())
            if (const int64_t type = badge.value.AsTable().Int("id") - 2000;
                Does(10, MSG_TAG::Soldier_Buy, type))
                IsNew(GetDesc(Soldiers().GetSoldierTemplate(type).Text("name")));
        std::set<int64_t> used;
        for (const Row* stack : lord_.All("teamsoldier")) used.insert(stack->Int("tmplId"));
        for (int i = 0; i < style_.effort; ++i)
            for (int64_t type : used)
                Does(4, MSG_TAG::Soldier_LevelUpgrade, type), Does(4, MSG_TAG::Soldier_StarUpgrade, type);
        for (const auto& old : Teams().GetAllVeteranSoldiers())
            if (old.teamId)
                Does(4, MSG_TAG::Team_SoldierUpLv, old.teamId, old.tmplId);
            else if (const Row* stack =
                         lord_.One("homesoldier", {{"tmplId", old.tmplId}, {"level", old.level}}))
                Does(4, MSG_TAG::Team_HomeSoldierUpLv, stack->id(), stack->Int("amount"));
    }

    int64_t Quality(const Row& hero) { return Heroes().GetHeroTemplate(hero.Int("tmplId")).Int("quality"); }
    void RaiseHeroes() {
        while (Does(8, MSG_TAG::Home_Tavern, 3, 1) && lord_.Must("player").Int("gold") > 2000) {}
        Lead();
        for (int64_t id : Ids("herotrain"))
            Does(4, MSG_TAG::Hero_TrainComplete, lord_.Must("herotrain", {{"dataId", id}}).Int("heroId"));
        for (const Row* team : lord_.All("team")) {
            const int64_t hero = team->Int("heroId");
            for (int64_t book : {195, 196, 197})
                if (const Row* item = lord_.One("item", {{"tmplId", book}}))
                    Does(5, MSG_TAG::Hero_UseExpItem, hero, book, item->Int("stack"));
            Does(4, MSG_TAG::Hero_Train, hero);
            if (style_.learns) Learn(hero), Equip(hero);
        }
    }
    // The best heroes lead.
    void Lead() {
        for (int64_t pos = 1; pos <= City().GetMaxTeam(); ++pos) {
            const Row* team = lord_.One("team", {{"pos", pos}});
            const Row* leader = team ? lord_.Find("hero", team->Int("heroId")) : nullptr;
            for (const Row* hero : lord_.All("hero"))
                if (!lord_.One("team", {{"heroId", hero->id()}}) &&
                    (!leader || Quality(*hero) > Quality(*leader)))
                    leader = hero;
            if (leader && (!team || leader->id() != team->Int("heroId")))
                Does(10, MSG_TAG::Team_Create, leader->id(), pos);
        }
    }
    void Learn(int64_t hero) {
        const int64_t kind = lord_.Must("hero", {{"dataId", hero}}).Int("tmplId");
        for (int64_t card : Ids("hero", {{"tmplId", kind}}))
            if (card != hero) Does(10, MSG_TAG::Hero_UpgradeStar, hero, 1, card);
        for (const Row* offer : lord_.All("heroselectskill"))
            Ask(lord_, MSG_TAG::Hero_SelectSkill, offer->id(), offer->Int("tmplId1"));
        for (int64_t pos = 1; pos <= 6; ++pos) {
            if (const Row* held = lord_.One("heroskill", {{"heroId", hero}, {"pos", pos}})) {
                Does(4, MSG_TAG::Hero_LearnSkill, hero, pos, held->Int("tmplId"));
                continue;
            }
            for (const Row* item : lord_.All("item"))
                if (item->Int("tmplId") / 10000 == 6 &&
                    Does(6, MSG_TAG::Hero_LearnSkill, hero, pos, item->Int("tmplId")))
                    break;
        }
        Does(4, MSG_TAG::Hero_ExSkillUpgradeLv, hero);
    }
    int64_t Worth(const Row& piece) {
        const script::Table tmpl = Items().GetEquipTemplate(piece.Int("tmplId"));
        return tmpl.Int("grade") * 10 + tmpl.Int("star");
    }
    void Equip(int64_t hero) {
        for (int64_t id : Ids("equip")) Does(4, MSG_TAG::Equip_Build_Get, id);
        for (int64_t recipe = 4; recipe >= 1; --recipe) Does(5, MSG_TAG::Equip_Build, recipe, 0, 1);
        std::map<int64_t, Row*> best;  // by the place where they are worn
        for (Row* piece : lord_.All("equip"))
            if (piece->Int("forgeEndtime") == 0 &&
                (piece->Int("heroId") == 0 || piece->Int("heroId") == hero))
                if (Row*& other = best[Items().GetEquipTemplate(piece->Int("tmplId")).Int("type")];
                    !other || Worth(*piece) > Worth(*other))
                    other = piece;
        for (const auto& [place, piece] : best)
            if (piece->Int("heroId") == 0) Does(3, MSG_TAG::Equip_Equip, piece->id(), hero);
    }

    // ---- fights

    double Power(const script::Table& team) { return team ? Soldiers().GetTeamInfoFightPower(team) : 0; }
    double Power(int64_t team) { return Power(CombatTeams().GetTeamInfoByData(team)); }
    int64_t SoldiersOf(const std::vector<int64_t>& teams) {
        int64_t sum = 0;
        for (int64_t team : teams)
            for (const Row* stack : lord_.All("teamsoldier", {{"teamId", team}})) sum += stack->Int("amount");
        return sum;
    }
    // Against those who guard a place, with his best teams. He shuns whoever has two thirds more power.
    bool Fight() {
        constexpr double daring = 0.6;
        constexpr int64_t dear = 4;  // a victory that costs more than this part of his soldiers
        std::vector<int64_t> teams;
        for (const RecordPtr& team : Teams().GetIdleTeams())
            if (Power(team->dataId()) > 0) teams.push_back(team->dataId());
        std::ranges::sort(teams, std::greater(), [&](int64_t team) { return Power(team); });
        teams.resize(std::min(teams.size(), lord_.fight->terms.teams.size()));
        double own = 0, theirs = 0;
        for (int64_t team : teams) own += Power(team);
        for (int64_t team : lord_.fight->terms.teams) theirs += Power(CombatTeams().GetTeamInfoByTmpl(team));
        const double odds = own / theirs;
        if (odds < daring) return ++today_.unfit, false;
        const int64_t soldiers = SoldiersOf(teams);
        const Purse before = Held();
        if (!StepUp(lord_, teams)) return false;  // no action points are left
        const bool hasWon = FightOut(lord_), wasDear = (soldiers - SoldiersOf(teams)) * dear > soldiers;
        CountGains(before, true);
        today_.odds.push_back(odds);
        ++(!hasWon ? today_.lost : wasDear ? today_.dear : today_.won);
        Spend(70);
        FillUp();
        return hasWon;
    }

    // He walks through all that is open of his land, and fights where the guards are weakest.
    void Conquer() {
        std::set<int64_t> tooStrong;
        while (left_ > 240) {
            Explore();
            int64_t weakest = 0, least = INT64_MAX;
            for (const Row* place : lord_.All("building")) {
                const int64_t id = place->Int("tmplId"),
                              level = IsOpen(*place) && !tooStrong.contains(id) ? GuardsOf(id) : 0;
                if (level > 0 && level < least) weakest = id, least = level;
            }
            if (!weakest) break;
            const bool isLair = KindOf(weakest) == "monster";
            lord_.fight = nullptr;
            const bool asked = Does(5, isLair ? MSG_TAG::Map_Monster : MSG_TAG::Building_Occupy, weakest);
            if (!asked || (lord_.fight && !Fight()))
                tooStrong.insert(weakest);
            else
                Enter(weakest);
        }
        for (const Row* lair : lord_.All("mapMonster") | std::views::reverse)
            while (lord_.Must("player").Int("actionpt") > 60 &&
                   Does(4, MSG_TAG::Map_MonsterSaoDang, lair->Int("tmplId"), 1)) {}
    }
    void Explore() {
        int64_t land = lord_.Must("map").Int("mapId");
        if (Does(20, MSG_TAG::Building_Transfer, land * 1000000 + 40000))
            IsNew(base::Format("land %d", ++land));  // behind the last gate
        for (const auto& [name, entry] : Maps().GetMapConfig(land)->build)
            if (const int64_t id = std::atoll(name.c_str());
                discovery::IsWithinReach(land, id) && !lord_.One("building", {{"tmplId", id}}))
                Does(5, MSG_TAG::Map_PosMove, static_cast<int64_t>(entry.position.x),
                     static_cast<int64_t>(entry.position.y), land);
    }
    static std::string KindOf(int64_t place) {
        return Config("worldmap/building", place).Text("buildingtype");
    }
    static int64_t GuardsOf(int64_t place) {  // their level, from 1
        const int64_t guards = Config("worldmap/building", place).Int("monsterId");
        return guards ? CombatTeams().GetMonsterTemplate(guards).Int("level") : 1;
    }
    // Open to him and not his yet.
    bool IsOpen(const Row& place) {
        const std::string type = KindOf(place.Int("tmplId"));
        if (type == "monster") return !lord_.One("mapMonster", {{"tmplId", place.Int("tmplId")}});
        if (type == "simple" || type == "portal" || type == "playerfort" ||
            place.Int("status") & BUILDING_STATUS::OCCUPIED)
            return false;
        return type != "respoint" || Buildings().GetOccupiedResNum() < Buildings().GetResLvOccypyNum().first;
    }
    // What stands there serves him from now on; boxes lie beside it.
    void Enter(int64_t place) {
        constexpr float beside = 700;
        const int64_t land = place / 1000000;
        const auto map = Maps().GetMapConfig(land);
        Does(6, MSG_TAG::Building_AttrSchoolCombat, place);
        if (const BuildEntry* entry = map->Building(place))
            for (const auto& [box, at] : map->treasure)
                if (at.position.Distance(entry->position) < beside)
                    Does(10, MSG_TAG::Map_CollectTreasureBox, int64_t{std::atoll(box.c_str())}, 1);
    }
    void Climb() {
        for (const Row* place : lord_.All("building"))
            if (KindOf(place->Int("tmplId")) == "brush")
                while (left_ > 200) {
                    const Row* passed = lord_.One("brush", {{"buildId", place->Int("tmplId")}});
                    if (!Does(5, MSG_TAG::Building_BrushCombat, place->Int("tmplId"),
                              (passed ? passed->Int("passLv") : 0) + 1) ||
                        !Fight())
                        break;
                }
    }
    // With soldiers that are only lent.
    void FightTheAbyss() {
        for (int64_t tier = 1; tier <= 12 && left_ > 100;) {
            TqrNetMsg request(MSG_TAG::Abyss_Fight);
            const auto teams = Ids("team");
            request.Write(tier).Write(std::ssize(teams));
            for (int64_t team : teams) request.Write(team);
            if (!Server::Ask(lord_, request).empty()) {
                ++tier;
                continue;
            }
            IsNew(base::Format("abyss %d", tier));
            const bool hasWon = FightOut(lord_);
            ++(hasWon ? today_.layers : today_.repelled);
            Spend(60);
            if (!hasWon) return;
        }
    }

    // ---- the war

    // With a team that the lands can spare.
    void Plunder() {
        const auto castles = lord_.All("raidtarget");
        const auto idle = Teams().GetIdleTeams();
        if (!castles.empty() && idle.size() > 1)
            Does(10, MSG_TAG::Raid_Dispatch, lord_.playerId(), lord_.realm().AnyOf(castles)->id(),
                 idle.back()->dataId(), 0, 0);
    }

    void GoToWar() {
        if (!lord_.One("warjoiner")) return;
        for (int i = 0; i < 12; ++i) ServeCountry(lord_);
        Spend(30);
        FetchBox();
        for (const Row* opened : lord_.All("warpathbreak", {{"newOpen", 1}}))
            Ask(lord_, MSG_TAG::War_PathBreakOpenAnima, opened->id());
        for (const Row* army : IdleArmies())
            if (const Row* team = lord_.Find("team", army->Int("teamId")); team && team->Int("pos") > 1)
                March(*army);  // one stays at home
    }
    std::vector<Row*> IdleArmies() {
        return lord_.All(
            "wararmy", {{"armyPlayerId", lord_.playerId()}, {"pathKey", 0}, {"status", 0}, {"deadTime", 0}});
    }
    void March(const Row& army) {
        const int64_t country = Profile(lord_).Int("countryId"), team = army.Int("teamId"),
                      place = army.Int("cityId");
        const auto way = War().GetCheckPath(place, country, [&](int64_t id) {
            const RecordPtr city = War().City(id);
            return city && !War().IsLostCity(id) && city->Int("countryId") != country &&
                   AttackRefusal(*city, country).empty();
        });
        if (way && Does(8, MSG_TAG::War_MoveArmy, lord_.playerId(), country, 1, team, way->back())) return;
        if (const int64_t barrier = War().GetBarrierNear(place))
            Does(8, MSG_TAG::War_PathBreakClear, lord_.playerId(), team, barrier);
    }
    void FetchBox() {
        Does(5, MSG_TAG::War_WarTreasure_GetTreasure, 1);
        if (!lord_.One("wartreasure", {{"warPlayerId", lord_.playerId()}})) return;
        const auto armies = IdleArmies();
        const int64_t city = WarTreasure::Of().city;
        if (!city || Does(5, MSG_TAG::War_WarTreasure_GetTreasure, 0) || armies.empty()) return;
        if (Does(60, MSG_TAG::War_TransArmy, lord_.playerId(), city, 1, armies[0]->Int("teamId")))
            Does(5, MSG_TAG::War_WarTreasure_GetTreasure, 0);
    }

    // ---- the curve

    std::string Cities() {
        std::map<int64_t, int> cities;
        for (const Row* city : lord_.All("warcity"))
            if (city->room().kind != Room::Lord && city->Int("countryId") > 0)
                ++cities[city->Int("countryId")];
        const int64_t own = Profile(lord_).Int("countryId");
        std::string text = std::to_string(cities[own]);
        for (const auto& [country, held] : cities)
            if (country != own) text += ":" + std::to_string(held);
        return text;
    }
    void Print(int number) {
        constexpr int arena = 14;  // a bit of the opened functions
        ReadsFrom his(lord_);
        if (lord_.Must("openfunc", {{"index", 0}}).Int("value0") >> arena & 1) IsNew("Arena");
        double power = 0;
        for (int64_t team : Ids("team")) power += Power(team);
        const Purse held = Held();
        std::string stores;
        for (size_t i = 0; i < held.size(); ++i) {
            income_[i] = std::max(income_[i], today_.income[i]);
            stores += base::Format(" %5.1f", static_cast<double>(held[i]) / static_cast<double>(income_[i]));
        }
        std::ranges::sort(today_.odds);
        const double odds = today_.odds.empty() ? 0 : today_.odds[today_.odds.size() / 2];
        const auto places = std::ranges::count_if(lord_.All("building"), [](const Row* place) {
            return (place->Int("status") & BUILDING_STATUS::OCCUPIED) != 0;
        });
        const double prizes = 100 * static_cast<double>(today_.prizes) /
                              static_cast<double>(std::max<int64_t>(1, today_.income[0]));
        std::printf("%3d %4d %4d %6.0f | %4.1f %3d %4d %4d %5d %6d |     %s | %5.0f%% | %s | %d-%d | %s\n",
                    number, static_cast<int>(lord_.Must("player").Int("level")),
                    static_cast<int>(BuildingLevel(lord_, 101)), power, odds, today_.won, today_.dear,
                    today_.lost, today_.unfit, static_cast<int>(places), stores.c_str(), prizes,
                    Cities().c_str(), today_.layers, today_.repelled, today_.news.c_str());
        std::fflush(stdout);
        today_ = {};
    }

    static constexpr int64_t boxes = 3;  // a kind of item

    const Style& style_;
    base::ManualClock& clock_;
    Server server_;
    Lord& lord_ = server_.LordOf("pace");
    double left_ = 0;  // seconds of this visit
    std::set<std::string> known_;
    Purse income_{};  // of his best day
    struct Day {
        int won = 0, dear = 0, lost = 0, unfit = 0;  // fights on the lands
        std::vector<double> odds;
        int layers = 0, repelled = 0;  // of the abyss
        Purse income{};
        int64_t prizes = 0;
        std::string news;
    } today_;
};

}  // namespace

// Arguments: the one that plays, and for how many days.
int main(int count, char** arguments) {
    base::ManualClock clock;
    base::SetClock(&clock);
    base::SetPrintFunc([](const std::string&) {});
    localization.sourceLanguage = "zh_cn__en";  // names of buildings and soldiers
    localization.InitLanguage();
    for (const Style& style : {eager, lazy})
        if (count == 1 || std::string(arguments[1]) == style.name)
            Weeks(style, clock).Live(count > 2 ? std::atoi(arguments[2]) : 21);
}
