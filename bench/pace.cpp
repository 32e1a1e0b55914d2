// bench_pace: three weeks of an eager and of a lazy lord, each alone among those whom the server plays. Neither pays, and both spend what
// they get as a sensible player does. Each day's line stands beside the others; docs/pace.md tells what the curves should be.
#include <cstdio>
#include <ranges>

#include "base/clock.h"
#include "base/format.h"
#include "base/log.h"
#include "base/scheduler.h"
#include "devserver/economy.h"
#include "devserver/features/combat.h"
#include "devserver/features/fights.h"
#include "devserver/features/warseason.h"
#include "devserver/people.h"
#include "devserver/played.h"
#include "native/tags/army.h"
#include "native/tags/goods.h"
#include "native/tags/lands.h"
#include "native/tags/people.h"
#include "native/tags/tasks.h"
#include "native/tags/war.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/city/citywork.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/tavernmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tasks/openfuncs.h"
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
    bool looksAround;  // and weighs whom he attacks; others go on where their task leads them
};
const Style eager{"eager", {8, 12.5, 20}, 16, true}, lazy{"lazy", {12.5, 20}, 12, false};

class Weeks {
  public:
    Weeks(const Style& style, int run, base::ManualClock& clock) : style_(style), run_(run), clock_(clock) {
        for (int i = 1; i < run; ++i) server_.realm.Lot(2);  // all later lots fall otherwise
        Settle(server_.realm);
    }

    void Live(int days) {
        std::printf("\n%s\n%s | %s | %s | %s\n", style_.name, "day lord hall  power",
                    "odds won dear lost unfit places", "store: coin  food stone  iron crystal",
                    "prizes | cities | abyss | raids | new");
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
        if (grown_.fights() > 0)
            std::printf("%s, run %d: %d of %d fights on the lands were lost or dear from day %d on, %d %%\n",
                        style_.name, run_, grown_.dear + grown_.lost, grown_.fights(), grown,
                        100 * (grown_.dear + grown_.lost) / grown_.fights());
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
        CountRaids();
        TakeRewards();
        Explore();
        Shop();
        Train();
        Build();
        RaiseHeroes();
        RaiseSoldiers();
        Train();
        Conquer();
        Climb();
        FightTheAbyss();
        TakeRewards();
        Build();
        Train();
        Plunder();  // at last: his teams are away then
        GoToWar();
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

    // ---- what he buys, of what he sees by then

    void Shop() {
        if (IsFuncOpen(FuncDef_CountryWarShop)) Trade();
        // books for honour, souls for merit
        constexpr std::pair<int64_t, int64_t> shops[] = {{FuncDef_CountryShop, 2}, {FuncDef_HeroExchange, 1}};
        for (const auto& [function, shop] : shops) {
            if (!IsFuncOpen(function) || !Does(3, MSG_TAG::Shop_Request, shop)) continue;
            for (int64_t goods : Ids("shopitem", {{"shopId", lord_.Must("shop", {{"tmplId", shop}}).id()}}))
                Does(3, MSG_TAG::Shop_Buy, goods);
        }
        for (int tag : {MSG_TAG::Home_BuyWorker, MSG_TAG::Home_BuyTrainer}) Does(4, tag);
        Recruit();
    }
    // Silver for what is short, the rest of it for tickets to the tavern, until the exchange must cool down.
    void Trade() {
        for (bool hasBought = true; hasBought;) {
            const Purse held = Held();
            const int64_t shortest = yieldedCurrencies[std::ranges::min_element(held) - held.begin()];
            hasBought = false;
            for (const warshop::Offer& offer : warshop::Offers())
                if (offer.drop.type == DROP_TYPE::Currency ? offer.drop.param == shortest
                                                           : offer.drop.param == ticket)
                    hasBought = Does(2, MSG_TAG::WarShop_Buy, offer.record->dataId()) || hasBought;
        }
    }
    void Recruit() {
        for (int way : {TavernMgr::CrystalDraw, TavernMgr::PremiumDraw})
            while (Does(6, MSG_TAG::Home_Tavern, way, 1)) {}
        for (int64_t souls : Ids("heroSoul"))
            while (const Row* row = lord_.Find("heroSoul", souls))
                if (!Does(5, MSG_TAG::Hero_SoulCombine, row->Int("tmplId"))) break;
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
                if (GoldToFinish(lord_.Must("homebuilding", {{"tmplId", id}}).Int("upgradeTime")) == 0)
                    Does(2, MSG_TAG::Home_BuildingUpgrade, id, 1, next);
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
    // Badges for the next type come from his soldierium, but for what ranks need.
    void Unlock() {
        constexpr int64_t forRanks = 500;
        for (const script::Entry& entry : Config("barrack/barrackitem").Entries()) {
            const script::Table badge = entry.value.AsTable();
            const int64_t item = badge.Int("id"), type = item - 2000;
            if (lord_.One("soldier", {{"tmplId", type}})) continue;
            const Row* held = lord_.One("item", {{"tmplId", item}});
            const int64_t missing =
                Soldiers().GetSoldierTemplate(type).Int("amount") - (held ? held->Int("stack") : 0);
            if (missing > 0 &&
                lord_.Must("player").Int("soldierium") >= forRanks + missing * badge.Int("price"))
                Does(5, MSG_TAG::Home_BarrackExchange, item, missing);
            if (Does(10, MSG_TAG::Soldier_Buy, type))
                IsNew(GetDesc(Soldiers().GetSoldierTemplate(type).Text("name")));
        }
    }
    void RaiseSoldiers() {
        Unlock();
        std::set<int64_t> used;
        for (const Row* stack : lord_.All("teamsoldier")) used.insert(stack->Int("tmplId"));
        for (bool hasRisen = true; hasRisen;) {
            hasRisen = false;
            for (int64_t type : used)
                for (int tag : {MSG_TAG::Soldier_LevelUpgrade, MSG_TAG::Soldier_StarUpgrade})
                    hasRisen = Does(3, tag, type) || hasRisen;
        }
        for (const auto& old : Teams().GetAllVeteranSoldiers())
            if (old.teamId)
                Does(4, MSG_TAG::Team_SoldierUpLv, old.teamId, old.tmplId);
            else if (const Row* stack =
                         lord_.One("homesoldier", {{"tmplId", old.tmplId}, {"level", old.level}}))
                Does(4, MSG_TAG::Team_HomeSoldierUpLv, stack->id(), stack->Int("amount"));
    }

    int64_t Quality(const Row& hero) { return Heroes().GetHeroTemplate(hero.Int("tmplId")).Int("quality"); }
    void RaiseHeroes() {
        Lead();
        for (int64_t id : Ids("herotrain"))
            Does(4, MSG_TAG::Hero_TrainComplete, lord_.Must("herotrain", {{"dataId", id}}).Int("heroId"));
        for (const Row* team : lord_.All("team")) {
            const int64_t hero = team->Int("heroId");
            for (int64_t book : {195, 196, 197})
                if (const Row* item = lord_.One("item", {{"tmplId", book}}))
                    Does(5, MSG_TAG::Hero_UseExpItem, hero, book, item->Int("stack"));
            Does(4, MSG_TAG::Hero_Train, hero);
            Learn(hero);
            Equip(hero);
        }
        Dismiss();
    }
    // The best heroes lead, each kind one team.
    void Lead() {
        for (int64_t pos = 1; pos <= City().GetMaxTeam(); ++pos) {
            const Row* team = lord_.One("team", {{"pos", pos}});
            const Row* leader = team ? lord_.Find("hero", team->Int("heroId")) : nullptr;
            const std::set<int64_t> others = Leading(pos);
            for (const Row* hero : lord_.All("hero"))
                if (!others.contains(hero->Int("tmplId")) && (!leader || Quality(*hero) > Quality(*leader)))
                    leader = hero;
            if (leader && (!team || leader->id() != team->Int("heroId")))
                Does(10, MSG_TAG::Team_Create, leader->id(), pos);
        }
    }
    std::set<int64_t> Leading(int64_t exceptAt = 0) {
        std::set<int64_t> kinds;
        for (const Row* team : lord_.All("team"))
            if (team->Int("pos") != exceptAt)
                kinds.insert(lord_.Must("hero", {{"dataId", team->Int("heroId")}}).Int("tmplId"));
        return kinds;
    }
    // Whoever is less than all who lead brings soldierium and books.
    void Dismiss() {
        int64_t least = INT64_MAX;
        for (const Row* team : lord_.All("team"))
            least = std::min(least, Quality(lord_.Must("hero", {{"dataId", team->Int("heroId")}})));
        for (int64_t id : Ids("hero"))
            if (Quality(lord_.Must("hero", {{"dataId", id}})) < least)
                Does(1, MSG_TAG::Hero_HeroSacrifice, 0, 1, id);
    }
    void Learn(int64_t hero) {
        const int64_t kind = lord_.Must("hero", {{"dataId", hero}}).Int("tmplId");
        for (int64_t card : Ids("hero", {{"tmplId", kind}}))
            if (card != hero) Does(10, MSG_TAG::Hero_UpgradeStar, hero, 1, card);
        for (const Row* offer : lord_.All("heroselectskill"))
            Ask(lord_, MSG_TAG::Hero_SelectSkill, offer->id(), offer->Int("tmplId1"));
        for (int64_t pos = 1; pos <= 6; ++pos) {
            if (const Row* held = lord_.One("heroskill", {{"heroId", hero}, {"pos", pos}})) {
                while (Does(4, MSG_TAG::Hero_LearnSkill, hero, pos, held->Int("tmplId"))) {}
                continue;
            }
            for (const Row* item : lord_.All("item"))
                if (item->Int("tmplId") / 10000 == 6 &&
                    Does(6, MSG_TAG::Hero_LearnSkill, hero, pos, item->Int("tmplId")))
                    break;
        }
        while (Does(4, MSG_TAG::Hero_ExSkillUpgradeLv, hero)) {}
    }
    int64_t Worth(const Row& piece) {
        const script::Table tmpl = Items().GetEquipTemplate(piece.Int("tmplId"));
        return tmpl.Int("grade") * 10 + tmpl.Int("star");
    }
    void Equip(int64_t hero) {
        for (const Row* piece : lord_.All("equip"))
            if (piece->Int("forgePos")) Does(4, MSG_TAG::Equip_Build_Get, piece->id());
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
    std::vector<int64_t> Strongest(const RecordList& among, size_t most) {
        std::vector<int64_t> teams;
        for (const RecordPtr& team : among)
            if (Power(team->dataId()) > 0) teams.push_back(team->dataId());
        std::ranges::sort(teams, std::greater(), [&](int64_t team) { return Power(team); });
        teams.resize(std::min(teams.size(), most));
        return teams;
    }
    double GuardsPower(const std::vector<int64_t>& teams) {
        double sum = 0;
        for (int64_t team : teams) {
            const auto [known, isNew] = guards_.try_emplace(team);
            if (isNew) known->second = Power(CombatTeams().GetTeamInfoByTmpl(team));
            sum += known->second;
        }
        return sum;
    }
    // The power of his first teams beside that of as many guards.
    double Odds(const std::vector<int64_t>& teams, const std::vector<int64_t>& guards) {
        double own = 0;
        for (size_t i = 0; i < std::min(teams.size(), guards.size()); ++i) own += Power(teams[i]);
        return own / GuardsPower(guards);
    }
    // With his best teams. He shuns whoever has two thirds more power.
    bool Fight() {
        constexpr double daring = 0.6;
        constexpr int64_t dear = 4;  // a victory that costs more than this part of his soldiers
        const std::vector<int64_t>& guards = lord_.fight->terms.teams;
        const std::vector<int64_t> teams = Strongest(Teams().GetIdleTeams(), guards.size());
        const double odds = Odds(teams, guards);
        if (odds < daring) return ++today_.unfit, false;
        const int64_t soldiers = SoldiersOf(teams);
        const Purse before = Held();
        if (!StepUp(lord_, teams)) return false;  // no action points are left
        const bool hasWon = FightOut(lord_), wasDear = (soldiers - SoldiersOf(teams)) * dear > soldiers;
        CountGains(before, true);
        today_.odds.push_back(odds);
        today_.fights.Count(hasWon, wasDear);
        Spend(70);
        FillUp();
        return hasWon;
    }

    // He walks through all that is open of his land, and fights.
    void Conquer() {
        std::set<int64_t> tooStrong;
        while (left_ > 240 && HasSoldiers()) {
            Explore();
            const int64_t next = Next(tooStrong);
            if (!next) break;
            const bool isLair = KindOf(next) == "monster";
            lord_.fight = nullptr;
            const bool asked = Does(5, isLair ? MSG_TAG::Map_Monster : MSG_TAG::Building_Occupy, next);
            if (!asked || (lord_.fight && !Fight()))
                tooStrong.insert(next);
            else
                Enter(next);
        }
        for (const Row* lair : lord_.All("mapMonster") | std::views::reverse)
            while (lord_.Must("player").Int("actionpt") > 60 &&
                   Does(4, MSG_TAG::Map_MonsterSaoDang, lair->Int("tmplId"), 1)) {}
    }
    // When half of them have fallen, he waits until others are trained.
    bool HasSoldiers() {
        const auto teams = Strongest(Teams().GetIdleTeams(), 3);
        int64_t places = 0;
        for (int64_t team : teams)
            places += Teams().SlotSize(GetRecord("team", team)) * City().GetTeamSoldierTmplLimit();
        return 2 * SoldiersOf(teams) > places;
    }
    // The strongest guards whom he surely beats lead him on; when there are none, he tries the weakest.
    int64_t Next(const std::set<int64_t>& tooStrong) {
        constexpr double sure = 1.5;
        const auto own = Strongest(Teams().GetIdleTeams(), 3);
        int64_t next = 0;
        double best = 0;
        for (const Row* place : lord_.All("building")) {
            const int64_t id = place->Int("tmplId");
            if (tooStrong.contains(id) || !IsOpen(*place)) continue;
            const script::Table building = Config("worldmap/building", id);
            const auto guards = AgainstGuards(building, building.Int("monsterId")).teams;
            if (guards.empty()) return id;
            const double odds = Odds(own, guards), worth = !style_.looksAround && KindOf(id) == "outpost"
                                                               ? 2 + 1.0 / static_cast<double>(id)
                                                           : odds < sure ? odds / sure
                                                                         : 1 + 1 / odds;
            if (worth > best) next = id, best = worth;
        }
        return next;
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

    // His three best teams go where a spy has found the weakest guard.
    void Plunder() {
        constexpr size_t most = 3;
        std::vector<int64_t> teams = Strongest(Teams().GetIdleTeams(), most);
        double own = 0, least = 0;
        for (int64_t team : teams) own += Power(team);
        int64_t weakest = 0;
        for (int64_t id : Ids("raidtarget")) {
            Does(5, MSG_TAG::Raid_Investigate, lord_.playerId(), id);
            const double guards = Guards(lord_.Must("raidtarget", {{"dataId", id}}).Int("invTurretLv"));
            if (!weakest || guards < least) weakest = id, least = guards;
        }
        teams.resize(most);
        if (weakest && own > least)
            Does(10, MSG_TAG::Raid_Dispatch, lord_.playerId(), weakest, teams[0], teams[1], teams[2]);
    }
    double Guards(int64_t turret) {
        const script::Table row = City().GetTurretTmpl(turret);
        return turret ? 3 * Power(CombatTeams().GetTeamInfoByTmpl(row.Int("combatTeam"))) : 0;
    }
    void CountRaids() {
        for (Row* castle : lord_.All("raidtarget")) {
            today_.raids += static_cast<int>(castle->Int("targetPlayerRaidTimes"));
            today_.plundered += static_cast<int>(castle->Int("targetPlayerWinTimes"));
            for (const char* times : {"targetPlayerRaidTimes", "targetPlayerWinTimes"}) castle->Set(times, 0);
        }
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
        const Row* treasure = lord_.One("wartreasure", {{"warPlayerId", lord_.playerId()}});
        if (!treasure) return;
        if (treasure->Int("clientRefresh")) Does(3, MSG_TAG::War_WarTreasure_ConfirmRefreshTreasure, 0);
        while (Does(5, MSG_TAG::War_WarTreasure_GetTreasure, 0)) IsNew("treasure box");
        const int64_t city = WarTreasure::Of().city, country = Profile(lord_).Int("countryId");
        if (const auto armies = IdleArmies(); city && !armies.empty())  // there when he comes again
            Does(8, MSG_TAG::War_MoveArmy, lord_.playerId(), country, 1, armies.back()->Int("teamId"), city);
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
        const double aDaysRecruits = LogicGlobalDef.Number("TavernVIPPay") * TavernMgr::drawsADay;
        stores += base::Format(" %5.1f", lord_.Must("player").Number("crystal") / aDaysRecruits);
        std::ranges::sort(today_.odds);
        const double odds = today_.odds.empty() ? 0 : today_.odds[today_.odds.size() / 2];
        const auto places = std::ranges::count_if(lord_.All("building"), [](const Row* place) {
            return (place->Int("status") & BUILDING_STATUS::OCCUPIED) != 0;
        });
        const double prizes = 100 * static_cast<double>(today_.prizes) /
                              static_cast<double>(std::max<int64_t>(1, today_.income[0]));
        std::printf(
            "%3d %4d %4d %6.0f | %4.1f %3d %4d %4d %5d %6d |     %s | %5.0f%% | %s | %d-%d | %d/%d | %s\n",
            number, static_cast<int>(lord_.Must("player").Int("level")),
            static_cast<int>(BuildingLevel(lord_, 101)), power, odds, today_.fights.won, today_.fights.dear,
            today_.fights.lost, today_.unfit, static_cast<int>(places), stores.c_str(), prizes,
            Cities().c_str(), today_.layers, today_.repelled, today_.plundered, today_.raids,
            today_.news.c_str());
        std::fflush(stdout);
        if (number >= grown) grown_ += today_.fights;
        today_ = {};
    }

    static constexpr int64_t boxes = 3, ticket = 174;  // a kind of item, and the tavern's
    static constexpr int grown = 4;  // the day from which on fights are no longer a beginner's

    const Style& style_;
    const int run_;
    base::ManualClock& clock_;
    Server server_;
    Lord& lord_ = server_.LordOf("pace");
    double left_ = 0;  // seconds of this visit
    std::map<int64_t, double> guards_;  // their power, by team
    std::set<std::string> known_;
    Purse income_{};  // of his best day
    struct Fights {  // on the lands
        int won = 0, dear = 0, lost = 0;
        void Count(bool hasWon, bool wasDear) { ++(!hasWon ? lost : wasDear ? dear : won); }
        void operator+=(const Fights& more) { won += more.won, dear += more.dear, lost += more.lost; }
        int fights() const { return won + dear + lost; }
    } grown_;
    struct Day {
        Fights fights;
        int unfit = 0;  // guards whom he left alone
        std::vector<double> odds;
        int layers = 0, repelled = 0;  // of the abyss
        int raids = 0, plundered = 0;
        Purse income{};
        int64_t prizes = 0;
        std::string news;
    } today_;
};

}  // namespace

// Arguments: the one that plays, for how many days, and the number of another run of luck.
int main(int count, char** arguments) {
    base::ManualClock clock;
    base::SetClock(&clock);
    base::SetPrintFunc([](const std::string&) {});
    localization.sourceLanguage = "zh_cn__en";  // names of buildings and soldiers
    localization.InitLanguage();
    for (const Style& style : {eager, lazy})
        if (count == 1 || std::string(arguments[1]) == style.name)
            Weeks(style, count > 3 ? std::atoi(arguments[3]) : 1, clock)
                .Live(count > 2 ? std::atoi(arguments[2]) : 21);
}
