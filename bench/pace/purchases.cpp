// What the simulated player buys, based on what they have seen by then.
#include "bench/pace/finds.h"
#include "bench/pace/life.h"
#include "config/tasks.h"
#include "devserver/economy.h"
#include "message/city.h"
#include "message/heroes.h"
#include "message/shops.h"
#include "record/army.h"
#include "record/city.h"
#include "record/goods.h"
#include "rules/city/citymgr.h"
#include "rules/city/citywork.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/tavernmgr.h"
#include "rules/tables/localization.h"
#include "rules/tasks/openfuncs.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/warshop.h"

namespace pace {

using namespace dev;

void SimulatedPlayer::Shop() {
    if (IsFuncOpen(FuncDef_CountryWarShop)) SpendSilver();
    // The country's shop sells books for honour, and the hero exchange sells souls for merit.
    constexpr std::pair<int64_t, int64_t> shops[] = {{FuncDef_CountryShop, 2}, {FuncDef_HeroExchange, 1}};
    for (const auto& [function, shop] : shops) {
        if (!IsFuncOpen(function) || !Request(3, request::Shop_Request{.shop = shop})) continue;
        for (int64_t goods :
             Ids("shopitem", {{"shopId", lord_.FindOrThrow<record::shop>({.tmplId = shop}).id()}}))
            Request(3, request::Shop_Buy{.goodsId = goods});
    }
    Request(4, request::Home_BuyWorker{});
    Request(4, request::Home_BuyTrainer{});
    Recruit();
}

// Spends silver on the scarcest currency and the rest on tickets for the tavern, until the exchange has to
// cool down.
void SimulatedPlayer::SpendSilver() {
    for (bool hasBought = true; hasBought;) {
        const int64_t shortest = ScarcestCurrency();
        hasBought = false;
        for (const warshop::Offer& offer : warshop::Offers())
            if (offer.drop.type == DROP_TYPE::Currency ? offer.drop.param == shortest
                                                       : offer.drop.param == ticket)
                hasBought = Request(2, request::WarShop_Buy{.goodsId = offer.record->dataId()}) || hasBought;
    }
}

void SimulatedPlayer::Recruit() {
    for (int way : {TavernMgr::CrystalDraw, TavernMgr::PremiumDraw})
        while (Request(6, request::Home_Tavern{.style = way, .amount = 1})) {}
    for (int64_t souls : Ids("heroSoul"))
        while (const auto* row = lord_.Find<record::heroSoul>(souls))
            if (!Request(5, request::Hero_SoulCombine{.tmplId = row->tmplId()})) break;
}

// True while the player saves for the hall's next level and buys no other building.
bool SimulatedPlayer::IsSaving() {
    constexpr int64_t hallId = 101;
    if (style_.strategy != Style::Follower && style_.strategy != Style::Builder) return false;
    const BuildingState hall = BuildingStateOf(hallId);
    return hall.NextLevelRow() && !hall.upgradeTime && UnmetCondition(hall).empty() &&
           !CostMgr::CanPay(UpgradeCosts(hall)) && IsWanted(hallId);
}

bool SimulatedPlayer::IsWanted(int64_t building) {
    const std::vector<int64_t> asked = BuildingsAskedFor(TaskOnBar());
    return style_.strategy != Style::Follower || std::ranges::find(asked, building) != asked.end();
}

void SimulatedPlayer::BuildAll() {
    do {
        Build();  // also builds what the next task asks for
        if (style_.strategy == Style::Follower) RaiseSoldiers();
    } while (TakeTasks());
}

// Raises buildings. Those that the army needs are kept two levels ahead of the rest.
void SimulatedPlayer::Build() {
    NoteSavingGoal();
    // `forArmy`: a storehouse that holds the army's costs, schools, a smithy, and crystal for heroes.
    static const std::set<int64_t> first{101, 104, 105, 106, 107, 109, 110},
        forArmy{108, 111, 112, 113, 125, 129};
    std::vector<std::pair<int64_t, int64_t>> order;
    for (const script::Entry& entry : City().GetBuildingTmpls().Entries()) {
        const int64_t id = entry.key.Int();
        // Players who come for ten minutes can only build twice a day, so for them the hall comes first.
        const bool isFirst = id == 101 && style_.strategy != Style::Sensible;
        order.emplace_back(isFirst ? 0 : BuildingLevel(lord_, id) - (first.contains(id) ? 2 : 0), id);
    }
    std::ranges::sort(order);
    std::erase_if(order, [&](const auto& building) {
        const int64_t id = building.second;
        return !IsWanted(id) ||
               (style_.strategy == Style::Fighter && !forArmy.contains(id) && !first.contains(id));
    });
    if (IsSaving()) return;
    for (const auto& [rank, id] : order)
        if (const int64_t next = BuildingLevel(lord_, id) + 1; Request(
                10, request::Home_BuildingUpgrade{.tmplId = id, .finishNow = false, .levelAndPlace = next})) {
            if (next == 1) NoteNews(GetDesc(City().GetBuildingTmpl(id).name()));
            if (GoldToFinish(lord_.FindOrThrow<record::homebuilding>({.tmplId = id}).upgradeTime()) == 0)
                Request(
                    2, request::Home_BuildingUpgrade{.tmplId = id, .finishNow = true, .levelAndPlace = next});
        }
}
}  // namespace pace
