#include "tools/deviations.h"

#include "config/shops.h"
#include "config/tasks.h"
#include "config/warmap.h"
#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "devserver/features/raids.h"
#include "devserver/features/warseason.h"
#include "devserver/people.h"
#include "devserver/played.h"
#include "message/activity.h"
#include "message/alliance.h"
#include "message/camp.h"
#include "message/city.h"
#include "message/heroes.h"
#include "message/lands.h"
#include "message/raids.h"
#include "message/shops.h"
#include "message/smithy.h"
#include "message/soldiers.h"
#include "message/teams.h"
#include "message/warmap.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/season.h"
#include "record/warmap.h"
#include "record/world.h"
#include "row/city.h"
#include "rules/army/soldiermanager.h"
#include "rules/city/citymgr.h"
#include "rules/economy/tavernmgr.h"
#include "rules/tables/config.h"
#include "rules/tasks/openfuncs.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warshop.h"

namespace {

using namespace dev;

class DeviationActions {
  public:
    DeviationActions(Lord& lord, int64_t task) : lord_(lord), task_(task) {}
    int done = 0;

    // ---- spending

    void RaiseSoldiers() {
        for (int64_t type : SoldierTypeIds())
            while (!IsWanted("soldier", type) && (Request(request::Soldier_LevelUpgrade{.tmplId = type}) ||
                                                  Request(request::Soldier_StarUpgrade{.tmplId = type}))) {}
    }
    void Build() {
        constexpr int most = 4, hall = 101;  // `hall` is left out, since it unlocks new buildings
        for (int round = 0; round < most; ++round)
            for (const script::Entry& entry : City().GetBuildingTmpls().Entries())
                if (const int64_t id = entry.key.Int(); id != hall && !IsWanted("homebuilding", id))
                    Request(request::Home_BuildingUpgrade{
                        .tmplId = id, .finishNow = false, .levelAndPlace = BuildingLevel(lord_, id) + 1});
    }
    void Train() {
        for (int64_t type : SoldierTypeIds())
            for (int64_t some = Soldiers().GetBarrackTmpl().buildAmount(); some > 5; some /= 2)
                Request(request::Soldier_Build{.tmplId = type, .amount = some});
    }
    void Recruit() {
        for (int way : {TavernMgr::CrystalDraw, TavernMgr::PremiumDraw})
            while (Request(request::Home_Tavern{.style = way, .amount = 1})) {}
    }
    void Shop() {
        constexpr std::pair<int64_t, int64_t> shops[] = {{FuncDef_CountryShop, 2}, {FuncDef_HeroExchange, 1}};
        for (const auto& [function, shop] : shops)
            if (IsFuncOpen(function) && Request(request::Shop_Request{.shop = shop}))
                for (int64_t goods :
                     Ids("shopitem", {{"shopId", lord_.FindOrThrow<record::shop>({.tmplId = shop}).id()}}))
                    Request(request::Shop_Buy{.goodsId = goods});
        if (IsFuncOpen(FuncDef_CountryWarShop))
            for (const warshop::Offer& offer : warshop::Offers())
                Request(request::WarShop_Buy{.goodsId = offer.record->dataId()});
    }
    void BuyBadges() {
        for (const config::badge& badge : Config<config::badge>().Rows())
            Request(request::Home_BarrackExchange{.item = badge.id(), .amount = 1});
    }
    void GiveBooksAway() {  // uses them up on the newest hero
        const int64_t hero = Ids("hero").back();
        for (int64_t book : {195, 196, 197})
            while (lord_.FindOne<record::item>({.tmplId = book}) &&
                   Request(request::Hero_UseExpItem{.heroId = hero, .item = book, .amount = 1})) {}
    }
    void RaiseFiefs() {
        for (const auto* plot : lord_.All<record::warPrivateBuild>())
            if (const auto* city = lord_.Find<record::warcity>(plot->warcityId()))
                while (Request(request::War_UpgradeCityBuilding{
                    .playerId = lord_.playerId(), .cityId = city->cityId(), .tmplId = plot->tmplId()})) {}
    }
    void DonateToCapital() {
        if (!IsAtWar()) return;
        const int64_t capital = War().GetPlayerHomeCityIdNew();
        for (const config::warbuilding& building : ConfigList<config::warbuilding>(capital).Rows())
            while (Request(request::War_UpgradeCityBuilding{
                .playerId = lord_.playerId(), .cityId = capital, .tmplId = building.tmplid()})) {}
    }

    // ---- taking things before a task asks for them

    void ClaimRewards() {
        Request(request::War_TakeCityReward{.playerId = lord_.playerId()});
        for (int64_t kind = 1; kind < 12; ++kind)
            while (Request(request::Liveness_Take{.kind = kind})) {}
    }
    void TrainHeroes() {
        for (int64_t hero : Ids("hero")) Request(request::Hero_Train{.heroId = hero});
    }
    void SpeedUpTraining() {
        for (int64_t hero : Ids("hero"))
            while (Request(request::Hero_TrainCrash{.heroId = hero})) {}
    }
    void JoinAlliance() {
        if (MembershipOf(lord_)) return;
        for (int64_t alliance : Ids("guild"))
            if (Request(request::Guild_Join{.playerId = lord_.playerId(), .guildId = alliance})) return;
    }
    void Explore() {
        constexpr int rounds = 4;
        for (int round = 0; round < rounds; ++round)
            for (const auto* place : lord_.All<record::building>())
                if (const int64_t id = place->tmplId(); !IsWanted("building", id) && place->status() == 0 &&
                                                        Request(request::Building_Occupy{.buildId = id}))
                    if (lord_.fight && SendTeams(lord_, Ids("team"))) FightAllRounds(lord_);
    }

    // ---- losing things and giving them up

    void LoseSoldiers() {  // leaves a handful in each place, as after many fights
        constexpr int64_t left = 14;
        for (auto* stack : lord_.All<record::teamsoldier>())
            stack->Set({.amount = std::min(stack->amount(), left)});
        lord_.DeleteAll<record::homesoldier>();
        ++done;
    }
    void ResetSoldiers() {
        for (int64_t type : SoldierTypeIds())
            for (bool byLevel : {true, false})
                Request(request::Soldier_Reset{.tmplId = type, .byLevel = byLevel});
    }
    void DismissHeroes() {
        for (int64_t hero : Ids("hero"))
            Request(request::Hero_HeroSacrifice{.skillTmplId = 0, .heroIds = {hero}});
    }
    void MeltEquipment() {
        for (int64_t piece : Ids("equip"))
            Request(request::Equip_Equip{.equipId = piece, .heroId = 0}),
                Request(request::Equip_Dissolve{.equipId = piece});
    }
    void ReplaceFirstLeader() { Request(request::Team_Create{.heroId = Ids("hero").back(), .pos = 1}); }
    void DissolveTeams() {
        for (int64_t team : Ids("team")) Request(request::Team_Destroy{.teamId = team});
    }
    void SendSoldiersHome() {
        for (int64_t troop : Ids("teamsoldier"))
            if (const auto* row = lord_.Find<record::teamsoldier>(troop))
                Request(request::Team_RemoteSoldier{.teamId = row->teamId(), .tmplId = row->tmplId()});
    }
    void LeaveLands() {
        for (const auto* place : lord_.All<record::building>())
            Request(request::Building_GiveUpOccupy{.buildId = place->tmplId()});
    }
    void LeaveFiefs() {
        for (const auto* own : lord_.All<record::warplyPowerCity>())
            Request(request::War_GiveupCityPower{.cityId = own->cityId()});
    }

    // ---- sending teams away

    void March() {
        if (!IsAtWar()) return;
        for (const auto* army : lord_.All<record::wararmy>({.armyPlayerId = lord_.playerId()}))
            for (const auto* city : lord_.All<record::warcity>())
                if (city->cityId() != army->cityId() &&
                    Request(request::War_MoveArmy{
                        .playerId = lord_.playerId(),
                        .countryId = CountryOf(lord_),
                        .orders = {{.teamId = army->teamId(), .cityId = city->cityId()}}}))
                    break;
    }
    void GuardCastle() {
        int64_t place = 1;
        for (int64_t team : Ids("team"))
            Request(
                request::Raid_SetDefenceTeam{.playerId = lord_.playerId(), .pos = place++, .teamId = team});
    }
    static request::Raid_Dispatch MakeRaid(Lord& raider, int64_t target, int64_t team) {
        return {.playerId = raider.playerId(), .targetId = target, .team1 = team, .team2 = 0, .team3 = 0};
    }
    void Raid() {
        for (int64_t team : Ids("team"))
            for (int64_t target : Ids("raidtarget"))
                if (Request(MakeRaid(lord_, target, team))) break;
    }
    void GetRaided() {  // up to three players of other countries and alliances send teams
        constexpr int most = 3;
        if (auto* raid = lord_.FindOne<row::raid>()) raid->Set({.wallProtectTime = 0});
        for (Lord* other : lord_.realm().Lords()) {
            if (done == most) return;
            if (other == &lord_ || !CountryOf(*other) || !CountryOf(lord_) || AreFriends(lord_, *other))
                continue;
            lord_.realm().RunTransaction(*other, [&] { AddRaidTarget(*other, lord_); });
            const auto* target = FindRaidTarget(*other, lord_.playerId());
            for (const auto* team : other->All<record::team>())
                if (target && SendRequest(*other, MakeRaid(*other, target->id(), team->id()))) {
                    ++done;
                    break;
                }
        }
    }

  private:
    bool Request(const TqrNetMsg& request) {
        const bool isTaken = SendRequest(lord_, request);
        done += isTaken;
        return isTaken;
    }
    template <class... T>
    bool Request(int tag, const T&... values) {
        TqrNetMsg request(tag);
        (request.Write(values), ...);
        return Request(request);
    }
    // Returns a copy, since rows may be deleted meanwhile.
    std::vector<int64_t> Ids(const char* tag, const Fields& filter = {}) {
        std::vector<int64_t> ids;
        for (const Row* row : lord_.All(tag, filter)) ids.push_back(row->id());
        return ids;
    }
    std::vector<int64_t> SoldierTypeIds() {
        std::vector<int64_t> types;
        for (const auto* type : lord_.All<record::soldier>()) types.push_back(type->tmplId());
        return types;
    }
    bool IsAtWar() { return lord_.FindOne<record::warjoiner>() != nullptr; }
    bool IsWanted(const char* tag, int64_t tmplId) {
        const config::taskgoal goal = Tasks().GetTaskTmpl(task_).param();
        return goal.filter() && goal.name() == tag && !goal.filter()["tmplId"].AsTable() &&
               goal.filter().Int("tmplId") == tmplId;
    }

    Lord& lord_;
    const int64_t task_;
};

struct Deviation {
    const char* name;
    void (DeviationActions::*act)();
    int64_t requiredFunction = 0;
};
constexpr Deviation deviations[] = {
    {"soldiers", &DeviationActions::RaiseSoldiers},
    {"city", &DeviationActions::Build, FuncDef_City},
    {"train", &DeviationActions::Train},
    {"recruit", &DeviationActions::Recruit},
    {"shops", &DeviationActions::Shop},
    {"badges", &DeviationActions::BuyBadges, FuncDef_Barrack},
    {"books", &DeviationActions::GiveBooksAway},
    {"fiefs", &DeviationActions::RaiseFiefs},
    {"gifts", &DeviationActions::DonateToCapital},
    {"take", &DeviationActions::ClaimRewards},
    {"learn", &DeviationActions::TrainHeroes, FuncDef_HeroTrain},
    {"cram", &DeviationActions::SpeedUpTraining, FuncDef_HeroTrain},
    {"alliance", &DeviationActions::JoinAlliance},
    {"explore", &DeviationActions::Explore},
    {"weak", &DeviationActions::LoseSoldiers},
    {"reset", &DeviationActions::ResetSoldiers, FuncDef_SoldierReset},
    {"dismiss", &DeviationActions::DismissHeroes, FuncDef_HeroSacrifice},
    {"melt", &DeviationActions::MeltEquipment},
    {"lead", &DeviationActions::ReplaceFirstLeader},
    {"disband", &DeviationActions::DissolveTeams},
    {"empty", &DeviationActions::SendSoldiersHome},
    {"leavelands", &DeviationActions::LeaveLands},
    {"leavefiefs", &DeviationActions::LeaveFiefs},
    {"march", &DeviationActions::March},
    {"wall", &DeviationActions::GuardCastle},
    {"raid", &DeviationActions::Raid},
    {"raided", &DeviationActions::GetRaided},
};

}  // namespace

std::vector<std::string> Deviations() {
    std::vector<std::string> names;
    for (const Deviation& each : deviations) names.emplace_back(each.name);
    return names;
}

int Deviate(Lord& lord, int64_t task, const std::string& how) {
    const auto* found = std::ranges::find(deviations, how, &Deviation::name);
    if (found == std::end(deviations)) throw std::invalid_argument("there is no deviation \"" + how + "\"");
    ScopedRecordSource scope(lord);
    if (found->requiredFunction && !IsFuncOpen(found->requiredFunction)) return 0;
    DeviationActions newcomer(lord, task);
    (newcomer.*found->act)();
    return newcomer.done;
}
