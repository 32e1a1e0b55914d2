// Recruiting heroes.
#include "config/activities.h"
#include "config/heroes.h"
#include "devserver/economy.h"
#include "devserver/features/calendar.h"
#include "message/city.h"
#include "record/army.h"
#include "record/goods.h"
#include "rules/city/citymgr.h"
#include "rules/economy/tavernmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

constexpr int masses = 1, elite = 2, legends = 3;  // lists in "tavern/exhibition"

std::vector<int64_t> RecommendedHeroes() {
    const config::tavernpage shown = Tavern().GetExhibitionTmpl(legends);
    std::vector<int64_t> heroes;
    for (int i = 1; i <= shown.recommend(); ++i) heroes.push_back(shown.Int(i));
    return heroes;
}

// Returns the heroes of this quality that the screen shows beside the button.
std::vector<int64_t> ShownHeroes(int64_t style, int64_t quality) {
    std::vector<int64_t> heroes;
    for (int list : style == TavernMgr::CrystalDraw ? std::vector{masses} : std::vector{elite, legends}) {
        const script::Table shown = Tavern().GetExhibitionTmpl(list);
        for (int i = 1; i <= shown.Length(); ++i)
            if (Heroes().GetHeroTemplate(shown.Int(i)).quality() == quality) heroes.push_back(shown.Int(i));
    }
    return heroes;
}

// Returns the heroes for the draw that is sure to bring a great one. While the lord has none of them, the
// hero that comes with the first purchase is left out, so that the player doesn't get the same hero twice.
std::vector<int64_t> GuaranteedHeroes(Lord& lord) {
    std::vector<int64_t> heroes = RecommendedHeroes();
    if (std::ranges::any_of(heroes,
                            [&](int64_t hero) { return lord.FindOne<record::hero>({.tmplId = hero}); }))
        return heroes;
    const auto promised = ReadDrops(Config<config::firstpurchase>().Sub(1).dropList());
    std::erase_if(heroes, [&](int64_t hero) {
        return std::ranges::any_of(promised, [hero](const Drop& drop) {
            return drop.type == DROP_TYPE::Hero && drop.param == hero;
        });
    });
    return heroes;
}

// Souls are drawn for heroes whom the lord has or of whom he has souls, so that they add up to another card.
std::vector<int64_t> HeroesForSouls(Lord& lord, const std::vector<int64_t>& heroes) {
    std::vector<int64_t> begun;
    std::ranges::copy_if(heroes, std::back_inserter(begun), [&](int64_t hero) {
        return lord.FindOne<record::hero>({.tmplId = hero}) ||
               lord.FindOne<record::heroSoul>({.tmplId = hero});
    });
    return begun.empty() ? heroes : begun;
}

int64_t RandomHero(Realm& realm, const std::vector<int64_t>& heroes) {
    if (heroes.empty())
        throw std::logic_error("tavern/exhibition contains no hero for this draw of tavern/draw");
    return realm.RandomOf(heroes);
}

Drop DrawReward(Lord& lord, record::tavern& tavern, int64_t style, int64_t heroLevel) {
    Realm& realm = lord.realm();
    constexpr int64_t levelUnit = 1 << 16;
    const int64_t hero = DROP_TYPE::Hero + heroLevel * levelUnit;
    if (style == TavernMgr::PremiumDraw) {
        tavern.Set({.criticalCount = (tavern.criticalCount() + 1) % (TavernMgr::drawsToCritical + 1)});
        if (tavern.criticalCount() == 0) return {hero, RandomHero(realm, GuaranteedHeroes(lord)), 1};
    }
    const ConfigTable<config::taverndraw> rows = Config("tavern/draw").Sub(style);
    std::vector<int64_t> weights;
    for (int i = 1; i <= rows.Length(); ++i) weights.push_back(rows.Sub(i).weight());
    const auto row = rows.Sub(static_cast<int64_t>(realm.RandomByWeight(weights)) + 1);
    const std::vector<int64_t> heroes = ShownHeroes(style, row.quality());
    if (row.kind() == DROP_TYPE::Hero) return {hero, RandomHero(realm, heroes), row.amount()};
    return {row.kind(), RandomHero(realm, HeroesForSouls(lord, heroes)), row.amount()};
}

const OnRequest recruit{[](Lord& lord, const request::Home_Tavern& request) {
    const int style = static_cast<int>(request.style), amount = static_cast<int>(request.amount);
    Require((style == TavernMgr::CrystalDraw && amount == 1) ||
                (style == TavernMgr::PremiumDraw && (amount == 1 || amount == 10)),
            "招募失败");
    auto& tavern = FindOrAdd<record::tavern>(lord);
    Cost price;
    ThrowIfRefused(Tavern().WhyNotDraw(style, amount, price));
    Pay(lord, {price});
    if (style == TavernMgr::CrystalDraw) {
        if (!lord.IsToday(tavern.refreshTime())) tavern.Set({.amount = TavernMgr::drawsADay});
        tavern.Set({.refreshTime = lord.Now()});
        tavern.Add({.amount = -1});
    } else if (price.value == 0) {
        tavern.Set({.goldFreeTime = lord.Now() + LogicGlobalDef.Int("TavernFreeTime")});
    }
    AddRecruitsToRanking(lord, style, amount);
    const auto hall = Tavern().GetTavernLvTmpl(City().LevelOfFunc(CityMgr::BuildingFunc_Hall));
    reply::Home_Tavern won{.heroLevel = hall ? hall.heroLevel() : 1, .prizes = {}};
    for (int i = 0; i < amount; ++i)
        for (const Drop& drop : Give(lord, {DrawReward(lord, tavern, style, won.heroLevel)}))
            won.prizes.push_back(drop);
    return won;
}};

}  // namespace
}  // namespace dev
