// The simulated player's soldiers and heroes.
#include "bench/pace/finds.h"
#include "bench/pace/life.h"
#include "config/equipment.h"
#include "config/shops.h"
#include "config/tasks.h"
#include "message/camp.h"
#include "message/heroes.h"
#include "message/shops.h"
#include "message/smithy.h"
#include "message/soldiers.h"
#include "message/teams.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/shopmgr.h"
#include "rules/tasks/openfuncs.h"
#include "rules/world/guards.h"

namespace pace {

using namespace dev;

void SimulatedPlayer::Train() {
    std::map<int64_t, int64_t> wanted;
    for (const auto& team : Teams().GetAllTeams()) {
        const auto stacks = lord_.All<record::teamsoldier>({.teamId = team->dataId()});
        for (const auto* stack : stacks)
            wanted[stack->tmplId()] += Teams().SlotCapacity(team) * 5 / 4 - stack->amount();
        if (std::ssize(stacks) >= City().GetTeamSoldierTmplLimit()) continue;
        for (const auto* type : lord_.All<record::soldier>())
            if (!lord_.FindOne<record::teamsoldier>({.teamId = team->dataId(), .tmplId = type->tmplId()})) {
                wanted[type->tmplId()] += Teams().SlotCapacity(team);
                break;
            }
    }
    for (const char* tag : {"homesoldier", "trainsoldier"})
        for (const Row* row : lord_.All(tag)) wanted[row->Int("tmplId")] -= row->Int("amount");
    std::vector<std::pair<int64_t, int64_t>> order;  // the type with the greatest shortage first
    for (const auto& [type, amount] : wanted) order.emplace_back(amount, type);
    std::ranges::sort(order, std::greater());
    for (const auto& [amount, type] : order)
        for (int64_t some = std::min(amount, Soldiers().GetBarrackTmpl().buildAmount()); some > 5; some /= 2)
            if (Request(6, request::Soldier_Build{.tmplId = type, .amount = some})) break;
    FillUp();
}

void SimulatedPlayer::FillUp() {
    const auto fills = Teams().PlanAutoAdd(Teams().GetAllTeams()).fills;
    for (const auto& fill : fills)
        SendRequest(lord_,
                    request::Team_AddSoldier{
                        .teamId = fill.teamId, .tmplId = fill.tmplId, .level = fill.level, .pos = fill.pos});
    if (!fills.empty()) SpendTime(8);
}

// Buys badges for further soldier types, but keeps the soldierium that ranks need.
void SimulatedPlayer::UnlockSoldiers() {
    constexpr int64_t forRanks = 500;
    for (const config::badge& badge : Config<config::badge>().Rows()) {
        const int64_t item = badge.id(), type = item - 2000;
        if (lord_.FindOne<record::soldier>({.tmplId = type})) continue;
        const auto* held = lord_.FindOne<record::item>({.tmplId = item});
        const int64_t missing = Soldiers().GetSoldierTemplate(type).amount() - (held ? held->stack() : 0);
        if (missing > 0 &&
            lord_.FindOrThrow<record::player>().soldierium() >= forRanks + missing * badge.price())
            Request(5, request::Home_BarrackExchange{.item = item, .amount = missing});
        Request(10, request::Soldier_Buy{.tmplId = type});
    }
}

// True if the player should upgrade the soldiers. A follower only does so if the task on the bar asks for
// it, or if it leads to guards who aren't easily beaten.
bool SimulatedPlayer::NeedsStrongerSoldiers() {
    if (style_.strategy != Style::Follower) return true;
    return std::ranges::any_of(TaskOnBar(), [](const config::task& task) {
        return !TemplatesNamedBy(task, "soldier").empty() || !IsEasyToTake(FirstPlaceToTake(task.place()));
    });
}

void SimulatedPlayer::RaiseSoldiers() {
    UnlockSoldiers();
    if (!NeedsStrongerSoldiers() || IsSaving()) return;
    std::set<int64_t> used;
    for (const auto* stack : lord_.All<record::teamsoldier>()) used.insert(stack->tmplId());
    for (bool hasRisen = true; hasRisen;) {
        hasRisen = false;
        for (int64_t type : used) {
            hasRisen = Request(3, request::Soldier_LevelUpgrade{.tmplId = type}) || hasRisen;
            hasRisen = Request(3, request::Soldier_StarUpgrade{.tmplId = type}) || hasRisen;
        }
    }
    for (const auto& old : Teams().GetAllVeteranSoldiers())
        if (old.teamId)
            Request(4, request::Team_SoldierUpLv{.teamId = old.teamId, .tmplId = old.tmplId});
        else if (const auto* stack =
                     lord_.FindOne<record::homesoldier>({.tmplId = old.tmplId, .level = old.level}))
            Request(4,
                    request::Team_HomeSoldierUpLv{.homesoldierId = stack->id(), .amount = stack->amount()});
}

void SimulatedPlayer::RaiseHeroes() {
    AssignLeaders();
    for (int64_t id : Ids("herotrain"))
        Request(4, request::Hero_TrainComplete{
                       .heroId = lord_.FindOrThrow<record::herotrain>({.dataId = id}).heroId()});
    for (const auto* team : lord_.All<record::team>()) {
        const int64_t hero = team->heroId();
        for (int64_t book : {195, 196, 197})
            if (const auto* item = lord_.FindOne<record::item>({.tmplId = book}))
                Request(5, request::Hero_UseExpItem{.heroId = hero, .item = book, .amount = item->stack()});
        Request(4, request::Hero_Train{.heroId = hero});
        LearnSkills(hero);
        Equip(hero);
    }
    Dismiss();
    BuyEssences();
}

// Spends the crystal that is left after recruiting and raising stars on essences.
void SimulatedPlayer::BuyEssences() {
    constexpr int64_t academy = 3;
    if (!IsFuncOpen(FuncDef_Barrack)) return;
    SendRequest(lord_, request::BarrackShop_Request{.shop = academy});
    for (int64_t goods : Ids("barrackItem")) {
        const int64_t tmplId = lord_.FindOrThrow<record::barrackItem>({.dataId = goods}).tmplId();
        if (Shops().GetShopItemTmplate(tmplId).cost().Sub(1).cyType() == CURRENCY_TYPE::Crystal)
            while (Request(3, request::BarrackShop_ItemBuy{.goodsId = goods, .amount = 1})) {}
    }
}

// Gives each team the best free hero as its leader. Heroes of one kind lead only one team.
void SimulatedPlayer::AssignLeaders() {
    for (int64_t pos = 1; pos <= City().GetMaxTeam(); ++pos) {
        const auto* team = lord_.FindOne<record::team>({.pos = pos});
        const auto* leader = team ? lord_.Find<record::hero>(team->heroId()) : nullptr;
        const std::set<int64_t> others = LeaderTemplates(pos);
        for (const auto* hero : lord_.All<record::hero>())
            if (!others.contains(hero->tmplId()) && (!leader || Quality(*hero) > Quality(*leader)))
                leader = hero;
        if (leader && (!team || leader->id() != team->heroId()))
            Request(10, request::Team_Create{.heroId = leader->id(), .pos = pos});
    }
}

std::set<int64_t> SimulatedPlayer::LeaderTemplates(int64_t exceptAt) {
    std::set<int64_t> kinds;
    for (const auto* team : lord_.All<record::team>())
        if (team->pos() != exceptAt)
            kinds.insert(lord_.FindOrThrow<record::hero>({.dataId = team->heroId()}).tmplId());
    return kinds;
}

// Keeps one hero of each legendary kind, and those that give a leader the next star. The others are exchanged
// for soldierium and essences.
void SimulatedPlayer::Dismiss() {
    std::set<int64_t> staying = LeaderTemplates();
    const std::set<int64_t> leading = staying;
    for (int64_t id : Ids("hero")) {
        const auto& hero = lord_.FindOrThrow<record::hero>({.dataId = id});
        const int64_t kind = hero.tmplId();
        if (leading.contains(kind) || (Quality(hero) >= legend && staying.insert(kind).second)) continue;
        Request(1, request::Hero_HeroSacrifice{.skillTmplId = 0, .heroIds = {id}});
    }
}

void SimulatedPlayer::LearnSkills(int64_t hero) {
    const int64_t kind = lord_.FindOrThrow<record::hero>({.dataId = hero}).tmplId();
    for (int64_t card : Ids("hero", {{"tmplId", kind}}))
        if (card != hero) Request(10, request::Hero_UpgradeStar{.heroId = hero, .usedHeroIds = {card}});
    for (const auto* offer : lord_.All<record::heroselectskill>())
        SendRequest(lord_, request::Hero_SelectSkill{.heroselectskillId = offer->id(),
                                                     .skillTmplId = offer->tmplId1()});
    for (int64_t pos = 1; pos <= 6; ++pos) {
        if (const auto* held = lord_.FindOne<record::heroskill>({.heroId = hero, .pos = pos})) {
            while (Request(
                4, request::Hero_LearnSkill{.heroId = hero, .pos = pos, .skillTmplId = held->tmplId()})) {}
            continue;
        }
        for (const auto* item : lord_.All<record::item>())
            if (item->tmplId() / 10000 == 6 &&
                Request(6,
                        request::Hero_LearnSkill{.heroId = hero, .pos = pos, .skillTmplId = item->tmplId()}))
                break;
    }
    while (Request(4, request::Hero_ExSkillUpgradeLv{.heroId = hero})) {}
}

int64_t SimulatedPlayer::EquipmentValue(const record::equip& piece) {
    const config::equipment tmpl = Items().GetEquipTemplate(piece.tmplId());
    return tmpl.grade() * 10 + tmpl.star();
}

void SimulatedPlayer::Equip(int64_t hero) {
    for (const auto* piece : lord_.All<record::equip>())
        if (piece->forgePos()) Request(4, request::Equip_Build_Get{.equipId = piece->id()});
    for (int64_t recipe = 4; recipe >= 1; --recipe)
        Request(5, request::Equip_Build{.from = recipe, .drawing = 0, .place = 1});
    std::map<int64_t, record::equip*> best;  // by the place where the piece is worn
    for (auto* piece : lord_.All<record::equip>())
        if (piece->forgeEndtime() == 0 && (piece->heroId() == 0 || piece->heroId() == hero))
            if (record::equip*& other = best[Items().GetEquipTemplate(piece->tmplId()).type()];
                !other || EquipmentValue(*piece) > EquipmentValue(*other))
                other = piece;
    for (const auto& [place, piece] : best)
        if (piece->heroId() == 0) Request(3, request::Equip_Equip{.equipId = piece->id(), .heroId = hero});
}
}  // namespace pace
