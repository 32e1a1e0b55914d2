#include "bench/pace/weeks.h"

#include <ranges>

#include "base/format.h"
#include "base/scheduler.h"
#include "bench/pace/finds.h"
#include "devserver/economy.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/combat.h"
#include "devserver/features/fights.h"
#include "devserver/features/raids.h"
#include "devserver/features/warlessons.h"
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
#include "rules/economy/costmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/shopmgr.h"
#include "rules/economy/tavernmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tasks/openfuncs.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityattack.h"
#include "rules/war/warshop.h"
#include "rules/war/wartreasure.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/discovery.h"
#include "rules/world/guards.h"
#include "rules/world/mapmanager.h"
#include "rules/world/raidreport.h"

namespace pace {
namespace {

using namespace dev;
using Purse = std::array<int64_t, CURRENCY_TYPE::Silver + 1>;  // by currency

// He pays nothing, and spends what he gets as a sensible player does.
class Life {
  public:
    Life(const Style& style, int run, const Beginning& beginning, base::ManualClock& clock)
        : style_(style), clock_(clock), lord_(Begin(run, beginning)) {
        if (beginning.account == Beginning().account) LearnTheGame();
        midnight_ = lord_.realm().DayOf(lord_.Now());
    }

    Day Next() {
        today_ = {.number = today_.number + 1};
        for (double hour : style_.hours) {
            const int64_t comes = midnight_ + static_cast<int64_t>(hour * 3600);
            while (lord_.Now() < comes)
                Pass(static_cast<double>(std::min<int64_t>(600, comes - lord_.Now())));
            if (today_.number > 1 || style_.bent != Style::Follower)
                Visit();  // the king's tasks were his first evening
        }
        midnight_ += aDay;
        Close();
        return today_;
    }

  private:
    // ---- time, and what it brings

    void Pass(double seconds) {
        const Purse before = Held();
        clock_.Advance(seconds);
        server_.realm.Advance();
        base::TheScheduler().Advance(seconds);
        CountGains(before);
    }
    void Spend(double seconds) {
        left_ -= seconds;
        for (; seconds > 0; seconds -= 30) Pass(std::min(seconds, 30.0));
    }
    Purse Held() {
        Purse held{};
        const Row& player = lord_.Must("player");
        for (int currency = CURRENCY_TYPE::RMB; currency <= CURRENCY_TYPE::Silver; ++currency)
            held[static_cast<size_t>(currency)] = player.Int(CURRENCY_NAME(currency));
        return held;
    }
    int64_t Shortest() {
        const Purse held = Held();
        return std::ranges::min(yieldedCurrencies, {},
                                [&](int currency) { return held[static_cast<size_t>(currency)]; });
    }
    void CountGains(const Purse& before, bool isPrize = false) {
        const Purse now = Held();
        for (size_t i = 0; i < now.size(); ++i) income_[i] += std::max<int64_t>(0, now[i] - before[i]);
        if (isPrize) prizes_ += std::max<int64_t>(0, now[CURRENCY_TYPE::Coin] - before[CURRENCY_TYPE::Coin]);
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

    // Those whom the server plays were there before him.
    Lord& Begin(int run, const Beginning& beginning) {
        server_.realm.Shuffle(static_cast<uint64_t>(run - 1));
        if (!beginning.isAlone) Settle(server_.realm);
        return server_.LordOf(beginning.account);
    }
    // The king's tasks are done and paid up to the one at which he leaves them, and his city is as far as they ask.
    void LearnTheGame() {
        Listener device(lord_);
        lord_.listener = &device;
        Server::Arrive(lord_);
        ReadsFrom his(lord_);
        Ask(lord_, MSG_TAG::War_SelectCountry, lord_.playerId(), 0);
        Ask(lord_, MSG_TAG::WarGuide_End);
        if (!LeavesErrands()) Ask(lord_, MSG_TAG::War_Guide_OverWarGuide);
        lord_.realm().Do(lord_, [&] {
            using Levels = std::vector<std::pair<int64_t, int64_t>>;
            const Levels early{{101, 2}, {301, 1}, {302, 1}},
                asked{{101, 4}, {106, 4}, {107, 4}, {108, 3}, {103, 1}, {119, 1}, {127, 1},
                      {121, 2}, {122, 2}, {123, 3}, {301, 1}, {302, 1}, {303, 1}, {311, 1}};
            for (const auto& [building, level] : LeavesErrands() ? early : asked)
                OneOrNew(lord_, "homebuilding", {{"tmplId", building}}).Set("level", level);
            if (!LeavesErrands())
                for (int64_t type : {1101, 1102}) lord_.Must("soldier", {{"tmplId", type}}).Set("level", 4);
        });
        std::vector<int64_t> places;
        Row& line = lord_.Must("task", {{"tmplId", 10001}});
        while (line.Int("tmplId") != style_.leftAt) {
            const script::Table goal = Tasks().GetTaskTmpl(line.Int("tmplId")).Sub("param");
            if (goal.Text("name") == "building") places.push_back(goal.Sub("filter").Int("tmplId"));
            line.Set("completeTmplId", line.Int("tmplId"));
            if (!Ask(lord_, MSG_TAG::Task_Complete, line.id()))
                throw std::logic_error(base::Format("task %d doesn't end", line.Int("tmplId")));
        }
        while (Ask(lord_, MSG_TAG::Task_ChapterTake)) {}
        if (style_.bent != Style::Sensible) Take(places);  // the others do so on their first day
        lord_.listener = nullptr;
    }

    void Take(const std::vector<int64_t>& places) {
        for (const int64_t place : places) {
            lord_.realm().Do(lord_, [&] {  // the hand sees to full ranks
                for (Row* stack : lord_.All("teamsoldier"))
                    stack->Set("amount", Teams().SlotSize(GetRecord("team", stack->Int("teamId"))));
            });
            Explore();
            if (Ask(lord_, MSG_TAG::Building_Occupy, place) &&
                StepUp(lord_, Strongest(Teams().GetIdleTeams(), 1)))
                FightOut(lord_);
            Enter(place);
            if (const Row* lost = lord_.One("building", {{"tmplId", place}}); lost && !lost->Int("status"))
                lord_.realm().Do(lord_, [&] {  // he has tried again
                    lord_.Must("building", {{"tmplId", place}}).Set("status", BUILDING_STATUS::OCCUPIED);
                });
        }
    }

    bool LeavesErrands() const { return style_.bent == Style::Fighter || style_.bent == Style::Builder; }
    // As the client does when the lessons' time is over.
    void GiveLessonsUp() {
        const RecordPtr season = War().Season();
        if (!AreLessonsOver(lord_) && season &&
            lord_.Now() - season->Int("startTime") > LogicGlobalDef.Int("GuildWar_Timeout"))
            Ask(lord_, MSG_TAG::War_Guide_OverWarGuide, 1);
    }

    // ---- a visit

    void Visit() {
        constexpr double firstEvening = 45;
        Listener device(lord_);
        lord_.listener = &device;
        Server::Arrive(lord_);
        ReadsFrom his(lord_);
        GiveLessonsUp();
        left_ = 60 * (today_.number == 1 && LeavesErrands() ? firstEvening : style_.minutes);
        CountRaids();
        SeeEvents();
        TakeRewards();
        Explore();
        Shop();
        Train();
        BuildAll();
        RaiseHeroes();
        RaiseSoldiers();
        Train();
        if (today_.castles == 0) TryCastles();
        LookForFights();
        if (style_.bent == Style::Builder) {
            FightOnce();
        } else {
            Conquer();
            Climb();
            FightTheAbyss();
        }
        LookForFights();
        TakeRewards();
        BuildAll();
        Unlock();
        Train();
        LookForWorks();
        if (style_.bent != Style::Builder) {
            Plunder();  // at last: his teams are away then
            GoToWar();
        }
        if (left_ > 0) Spend(left_);
        lord_.listener = nullptr;
    }

    // The war's events greet him with their story or their mark on the map.
    void SeeEvents() {
        constexpr std::pair<const char*, const char*> events[] = {
            {"holycity", "blessed cities"},
            {"monstercity", "monsters before a city"},
            {"resourcecity", "a city full of resources"},
            {"cityjewel", "jewels in a city"}};
        for (const auto& [record, name] : events)
            if (lord_.One(record)) IsNew(name);
        if (const RecordPtr season = War().Season(); season && season->Int("warStatus") > 1)
            IsNew("the season's second phase");
    }
    // What somebody finds who comes for a few minutes.
    void LookForFights() {
        const std::vector<int64_t> teams = Strongest(Teams().GetIdleTeams(), raiders);
        if (today_.mayLose.empty()) today_.mayLose = FightHeMayLose(lord_, teams);
        if (today_.canWin.empty()) today_.canWin = PlaceToWin(lord_, teams);
    }
    void LookForWorks() {
        if (!today_.savesFor.empty()) return;
        std::vector<int64_t> buildings;
        if (style_.bent == Style::Follower)
            buildings = BuildingsAskedFor(TasksInList(lord_));
        else
            for (const script::Entry& entry : City().GetBuildingTmpls().Entries())
                buildings.push_back(entry.key.Int());
        today_.savesFor = WorthSavingFor(buildings, [this](int64_t currency) {
            const auto i = static_cast<size_t>(currency);
            return i < best_.size() ? static_cast<double>(std::max(best_[i], income_[i])) : 0;
        });
    }

    void TakeRewards() {
        constexpr int plain[] = {MSG_TAG::Activity_SignIn,       MSG_TAG::Activity_GetActPointDrop,
                                 MSG_TAG::Home_CollectAll,       MSG_TAG::War_ForceBonusTake,
                                 MSG_TAG::War_UpgradeWarTitle,   MSG_TAG::War_TakeWarTitleReward,
                                 MSG_TAG::WarCam_UpgradeWarLevel};
        for (int tag : plain) Does(5, tag);
        TakeGoals();
        TakeTasks();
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
        Does(5, MSG_TAG::Building_CurrencyGather, Shortest());
    }

    bool TakeTasks() {
        bool isPaid = false;
        for (int64_t task : Ids("task")) isPaid = Does(5, MSG_TAG::Task_Complete, task) || isPaid;
        return isPaid;
    }
    // Of the first seven days. Those that he had met before their day began are worth nothing to him.
    void TakeGoals() {
        const Row* day = lord_.One("aimTask");
        const bool isNew = day && std::exchange(goalsOf_, day->Int("tmplId")) != day->Int("tmplId");
        for (int64_t id : Ids("task")) {
            const int64_t goal = lord_.Must("task", {{"dataId", id}}).Int("completeTmplId");
            if (!TaskMgr::IsAimTask(goal) || !Does(5, MSG_TAG::Task_Complete, id)) continue;
            today_.metBefore += isNew;
        }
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
            const int64_t shortest = Shortest();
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

    // For the hall's next level, before he spends anything on others.
    bool IsSaving() {
        constexpr int64_t hallId = 101;
        if (style_.bent != Style::Follower && style_.bent != Style::Builder) return false;
        const BuildingState hall = StateOf(hallId);
        return hall.Step() && !hall.upgradeTime && UnmetCondition(hall).empty() &&
               !CostMgr::CanPay(StepCosts(hall)) && IsWanted(hallId);
    }
    bool IsWanted(int64_t building) {
        const std::vector<int64_t> asked = BuildingsAskedFor(TaskOnBar());
        return style_.bent != Style::Follower || std::ranges::find(asked, building) != asked.end();
    }
    void BuildAll() {
        do {
            Build();  // and what the next task names
            if (style_.bent == Style::Follower) RaiseSoldiers();
        } while (TakeTasks());
    }
    // What his army needs is two levels ahead of the rest.
    void Build() {
        LookForWorks();
        static const std::set<int64_t> first{101, 104, 105, 106, 107, 109, 110},
            forArmy{108, 111, 112, 113,
                    125, 129};  // a storehouse that holds its price, schools, a smithy, crystal for heroes
        std::vector<std::pair<int64_t, int64_t>> order;
        for (const script::Entry& entry : City().GetBuildingTmpls().Entries()) {
            const int64_t id = entry.key.Int();
            const bool isFirst = id == 101 && style_.bent != Style::Sensible;  // he has two works a day
            order.emplace_back(isFirst ? 0 : BuildingLevel(lord_, id) - (first.contains(id) ? 2 : 0), id);
        }
        std::ranges::sort(order);
        std::erase_if(order, [&](const auto& building) {
            const int64_t id = building.second;
            return !IsWanted(id) ||
                   (style_.bent == Style::Fighter && !forArmy.contains(id) && !first.contains(id));
        });
        if (IsSaving()) return;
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
            Does(10, MSG_TAG::Soldier_Buy, type);
        }
    }
    // The bar names them, or a place whose guards are no easy prey: there the hand leads to their next level.
    bool IsLedToRanks() {
        if (style_.bent != Style::Follower) return true;
        return std::ranges::any_of(TaskOnBar(), [](const script::Table& task) {
            return !NamedBy(task, "soldier").empty() || !IsEasyToTake(GuardsOnWay(task.Int("place")));
        });
    }
    void RaiseSoldiers() {
        Unlock();
        if (!IsLedToRanks() || IsSaving()) return;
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
        BuyEssences();
    }
    // For the crystal that recruits and stars have left.
    void BuyEssences() {
        constexpr int64_t academy = 3;
        if (!IsFuncOpen(FuncDef_Barrack)) return;
        Ask(lord_, MSG_TAG::BarrackShop_Request, academy);
        for (int64_t goods : Ids("barrackItem")) {
            const int64_t tmplId = lord_.Must("barrackItem", {{"dataId", goods}}).Int("tmplId");
            if (Shops().GetShopItemTmplate(tmplId).Sub("cost").Sub(1).Int("cyType") == CURRENCY_TYPE::Crystal)
                while (Does(3, MSG_TAG::BarrackShop_ItemBuy, goods, 1)) {}
        }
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
    // One of each kind of legend stays, and whoever will bring a leader's next star. The others bring soldierium and essences.
    void Dismiss() {
        std::set<int64_t> staying = Leading();
        const std::set<int64_t> leading = staying;
        for (int64_t id : Ids("hero")) {
            const Row& hero = lord_.Must("hero", {{"dataId", id}});
            const int64_t kind = hero.Int("tmplId");
            if (leading.contains(kind) || (Quality(hero) >= legend && staying.insert(kind).second)) continue;
            Does(1, MSG_TAG::Hero_HeroSacrifice, 0, 1, id);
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
    // With his best teams. He shuns whoever has half as much power again, and those who have beaten him until he is stronger.
    bool Fight() {
        constexpr double daring = 0.65, stronger = 1.15;
        constexpr int64_t dear = 4;  // a victory that costs more than this part of his soldiers
        const std::vector<int64_t>& guards = lord_.fight->terms.teams;
        const std::vector<int64_t> teams = Strongest(Teams().GetIdleTeams(), guards.size());
        const double odds = Odds(teams, guards);
        double& lostAt = lostAt_[guards.front()];
        if (odds < std::max(daring, stronger * lostAt)) return ++today_.unfit, false;
        const int64_t soldiers = SoldiersOf(teams);
        const Purse before = Held();
        if (!StepUp(lord_, teams)) return false;  // no action points are left
        const bool hasWon = FightOut(lord_), wasDear = (soldiers - SoldiersOf(teams)) * dear > soldiers;
        CountGains(before, true);
        lostAt = hasWon ? 0 : odds;
        odds_.push_back(odds);
        ++(!hasWon ? today_.lands.lost : wasDear ? today_.lands.dear : today_.lands.won);
        Spend(70);
        FillUp();
        return hasWon;
    }

    // He walks through all that is open of his land, and fights.
    void Conquer() {
        const double forTheRest = style_.bent == Style::Sensible ? 240 : 120;
        std::set<int64_t> tooStrong;
        while (left_ > forTheRest && HasSoldiers()) {
            Explore();
            LookForFights();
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
    // What nobody guards on his way he takes, too.
    void FightOnce() {
        constexpr double forTheRest = 120;
        for (bool hasFought = false; left_ > forTheRest && !hasFought;) {
            Explore();
            const int64_t next = Next({});
            lord_.fight = nullptr;
            if (!next ||
                !Does(5, KindOf(next) == "monster" ? MSG_TAG::Map_Monster : MSG_TAG::Building_Occupy, next))
                return;
            hasFought = lord_.fight != nullptr;
            if (!hasFought || Fight()) Enter(next);
        }
    }
    // When half of them have fallen, he waits until others are trained. Who comes for ten minutes fights with those he has.
    bool HasSoldiers() {
        if (style_.bent != Style::Sensible) return true;
        const auto teams = Strongest(Teams().GetIdleTeams(), 3);
        int64_t places = 0;
        for (int64_t team : teams)
            places += Teams().SlotSize(GetRecord("team", team)) * City().GetTeamSoldierTmplLimit();
        return 2 * SoldiersOf(teams) > places;
    }
    // The strongest guards whom he surely beats lead him on; when there are none, he tries the weakest.
    int64_t Next(const std::set<int64_t>& tooStrong) {
        constexpr double sure = 1.5;
        if (const int64_t led = LedTo(); led && !tooStrong.contains(led)) return led;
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
    // Where his tasks lead him: the first gate on the way that bars it.
    int64_t LedTo() {
        if (style_.bent != Style::Follower && style_.bent != Style::Builder) return 0;
        for (const Row* row : lord_.All("task")) {
            const script::Table task =
                row->Int("value") < 0 ? nullptr : Tasks().GetTaskTmpl(row->Int("tmplId"));
            const int64_t way = task ? GuardsOnWay(task.Int("place")) : 0;
            if (const Row* found = way ? lord_.One("building", {{"tmplId", way}}) : nullptr;
                found && IsOpen(*found))
                return way;
        }
        return 0;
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
        static const std::set<std::string> servants{"bootcamp", "attrschool", "brush", "plot"};
        if (servants.contains(KindOf(place))) IsNew(GetDesc(Config("worldmap/building", place).Text("name")));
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

    void TryCastles() {
        const auto teams = Strongest(Teams().GetAllTeams(), raiders);
        for (const Row* castle : lord_.All("raidtarget")) {
            ++today_.castles;
            today_.beatable += !teams.empty() && WouldWin(lord_, *castle, teams);
        }
    }
    bool IsFilled(const Row& castle) {
        Lord& host = lord_.realm().Must(castle.Int("targetPlayerId"));
        ReadsFrom his(host);
        return 24 * OwnReport().loot.front().value >= static_cast<double>(best_[CURRENCY_TYPE::Coin]);
    }
    // His three best teams go where a spy has found the weakest guard.
    void Plunder() {
        if (today_.filled == 0)
            for (const Row* castle : lord_.All("raidtarget")) today_.filled += IsFilled(*castle);
        std::vector<int64_t> teams = Strongest(Teams().GetIdleTeams(), raiders);
        double own = 0, least = 0;
        for (int64_t team : teams) own += Power(team);
        int64_t weakest = 0;
        for (int64_t id : Ids("raidtarget")) {
            Does(5, MSG_TAG::Raid_Investigate, lord_.playerId(), id);
            const double guards = TurretPower(lord_.Must("raidtarget", {{"dataId", id}}).Int("invTurretLv"));
            if (!weakest || guards < least) weakest = id, least = guards;
        }
        teams.resize(raiders);
        if (weakest && own > least)
            Does(10, MSG_TAG::Raid_Dispatch, lord_.playerId(), weakest, teams[0], teams[1], teams[2]);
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
        if (!AreLessonsOver(lord_)) return GoToLessons();
        WeighCities();
        for (int i = 0; i < 12; ++i) ServeCountry(lord_);
        Spend(30);
        FetchBox();
        for (const Row* opened : lord_.All("warpathbreak", {{"newOpen", 1}}))
            Ask(lord_, MSG_TAG::War_PathBreakOpenAnima, opened->id());
        for (const Row* army : IdleArmies())
            if (const Row* team = lord_.Find("team", army->Int("teamId")); team && team->Int("pos") > 1)
                March(*army);  // one stays at home
    }
    // His fresh teams beside the garrisons that he may meet today.
    void WeighCities() {
        if (!today_.war.empty()) return;
        std::vector<double> odds;
        double own = 0;
        for (int64_t team : Ids("team")) own = std::hypot(own, Power(team));
        for (const Row* city : CitiesToAttack(lord_))
            if (const double guards = PowerAt(lord_, *city, true))
                odds.push_back(own / guards);  // else it has just fallen
        if (odds.empty()) return;
        std::ranges::sort(odds, std::greater());
        today_.war = base::Format("%d at %d: %.1f to %.1f", static_cast<int>(odds.size()),
                                  lord_.Must("wartime").Int("oreLevel"), odds.front(), odds.back());
    }
    void GoToLessons() {
        for (const Row* city : CitiesToAttack(lord_))
            for (const Row* army : lord_.All(lessonArmy))
                Ask(lord_, MSG_TAG::War_Guide_MoveArmy, lord_.playerId(), CountryOf(lord_), 1,
                    army->Int("teamId"), city->Int("cityId"));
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
    void CompareWithOthers() {
        const auto power = [](Lord* lord) {
            return lord->Must("dsplayerinfo").Number("teamFightPowerHistroy");
        };
        std::vector<double> others;
        for (Lord* other : lord_.realm().Lords())
            if (other != &lord_) others.push_back(power(other) / power(&lord_));
        if (others.empty()) return;
        std::ranges::sort(others);
        today_.place =
            1 + static_cast<int>(std::ranges::count_if(others, [](double each) { return each > 1; }));
        today_.others = others[others.size() / 2];
        today_.strongest = others.back();
    }
    void Close() {
        constexpr int arena = 14;  // a bit of the opened functions
        ReadsFrom his(lord_);
        if (lord_.Must("openfunc", {{"index", 0}}).Int("value0") >> arena & 1) IsNew("Arena");
        if (const Row* joiner = lord_.One("warjoiner"); joiner && joiner->Int("workId") > 1)
            IsNew(GetDesc(War().GetWarTitleTmpl(joiner->Int("workId")).Text("name")));
        for (const Row* type : lord_.All("soldier"))  // badges and the barracks' levels bring them
            IsNew(GetDesc(Soldiers().GetSoldierTemplate(type->Int("tmplId")).Text("name")));
        today_.level = lord_.Must("player").Int("level");
        today_.hall = BuildingLevel(lord_, 101);
        for (int64_t team : Ids("team")) today_.power += Power(team);
        CompareWithOthers();
        for (const Row* task : lord_.All("task"))  // also those whose reward he hasn't taken
            today_.goals += TaskMgr::IsAimTask(task->Int("tmplId")) && task->Int("value") == -1;
        today_.places = std::ranges::count_if(lord_.All("building"), [](const Row* place) {
            return (place->Int("status") & BUILDING_STATUS::OCCUPIED) != 0;
        });
        today_.cities = Cities();
        std::ranges::sort(odds_);
        if (!odds_.empty()) today_.odds = odds_[odds_.size() / 2];
        odds_.clear();
        CloseAccounts();
    }
    void CloseAccounts() {
        today_.prizes = 100 * static_cast<double>(std::exchange(prizes_, 0)) /
                        static_cast<double>(std::max<int64_t>(1, income_[CURRENCY_TYPE::Coin]));
        for (size_t i = 0; i < income_.size(); ++i) {
            best_[i] = std::max(best_[i], income_[i]);
            week_[i] += income_[i];
        }
        income_ = {};
        double* store = today_.stores.data();
        for (int currency : yieldedCurrencies) *store++ = DaysOf(currency);
        *store = lord_.Must("player").Number("crystal") /
                 (LogicGlobalDef.Number("TavernVIPPay") * TavernMgr::drawsADay);
        if (today_.number % 7 == 0) CloseWeek();
    }
    double DaysOf(int currency) {
        const auto i = static_cast<size_t>(currency);
        return static_cast<double>(Held()[i]) / static_cast<double>(std::max<int64_t>(1, best_[i]));
    }
    // What comes in a day, and in how many days he would have got what he hasn't spent.
    void CloseWeek() {
        for (int currency :
             {CURRENCY_TYPE::RMB, CURRENCY_TYPE::Crystal, CURRENCY_TYPE::SkillExp, CURRENCY_TYPE::Soldierium,
              CURRENCY_TYPE::Honor, CURRENCY_TYPE::Achieve, CURRENCY_TYPE::Silver})
            today_.week +=
                base::Format("%s %d (%.1f), ", CURRENCY_NAME(currency),
                             static_cast<int>(week_[static_cast<size_t>(currency)] / 7), DaysOf(currency));
        const auto legends = std::ranges::count_if(
            lord_.All("hero"), [this](const Row* hero) { return Quality(*hero) >= legend; });
        today_.week += base::Format("%d legends", static_cast<int>(legends));
        week_ = {};
    }

    static constexpr int64_t boxes = 3, ticket = 174;  // a kind of item, and the tavern's
    static constexpr int64_t legend = 5;  // a hero's quality
    static constexpr size_t raiders = 3;  // teams that may go together

    const Style& style_;
    base::ManualClock& clock_;
    Server server_;
    Lord& lord_;
    int64_t midnight_ = 0;  // before the day that comes
    double left_ = 0;  // seconds of this visit
    std::map<int64_t, double> guards_;  // their power, by team
    std::map<int64_t, double> lostAt_;  // the odds with which he lost to them
    std::set<std::string> known_;
    int64_t goalsOf_ = 0;  // the day whose goals he has seen
    Day today_;
    std::vector<double> odds_;  // of this day's fights
    Purse income_{}, best_{}, week_{};  // of this day, of his best one, and of the week
    int64_t prizes_ = 0;
};

}  // namespace

void Live(const Style& style, int days, int run, const Beginning& beginning, base::ManualClock& clock,
          const std::function<void(const Day&)>& tell) {
    Life life(style, run, beginning, clock);
    while (days-- > 0) tell(life.Next());
}

}  // namespace pace
