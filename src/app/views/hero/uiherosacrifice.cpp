#include "app/views/hero/uiherosacrifice.h"

#include "app/views/base/currencywidgets.h"
#include "app/views/base/itemwidgets.h"
#include "config/heroes.h"
#include "record/army.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroreturns.h"

namespace {

// Returns the number of the place for each reward, if the rewards begin with one or two currencies. An empty
// result means that the rewards fill the places in order.
std::vector<int> PlacesForRewards(size_t currencies, size_t count) {
    static const std::map<size_t, std::vector<int>> places{{2, {1, 2}},
                                                           {3, {3, 1, 2}},
                                                           {4, {3, 1, 2, 4}},
                                                           {5, {9, 3, 1, 2, 4}},
                                                           {6, {9, 10, 3, 1, 2, 4}},
                                                           {7, {9, 10, 3, 1, 2, 4, 5}},
                                                           {8, {9, 10, 3, 1, 2, 4, 5, 6}},
                                                           {9, {9, 10, 3, 1, 2, 4, 5, 6, 7}},
                                                           {10, {9, 10, 3, 1, 2, 4, 5, 6, 7, 8}}};
    auto found = places.find(count);
    return (currencies == 1 || currencies == 2) && found != places.end() ? found->second : std::vector<int>();
}

}  // namespace

void UIHeroSacrifice::Update(const script::Value& hero) {
    const config::hero tmpl = Heroes().GetHeroTemplate(hero["tmplId"].Int());
    heroName->SetText(tmpl.name());
    for (int quality = 1; quality <= heroQuality.Count(); ++quality)
        heroQuality[quality].SetVisible(quality == tmpl.quality());

    std::vector<LearnedSkill> learned;
    for (const auto& skill : AllRecords<record::heroskill>({.heroId = hero["dataId"].Int()}))
        learned.push_back({skill->tmplId(), skill->level()});
    HeroRefund returns = DismissalRefund(hero, learned);
    DropList rewards = returns.currencies;
    rewards.insert(rewards.end(), returns.items.begin(), returns.items.end());
    std::vector<int> places = PlacesForRewards(returns.currencies.size(), rewards.size());
    std::set<int> used;
    for (size_t i = 0; i < rewards.size(); ++i) {
        int place = i < places.size() ? places[i] : 1;
        if (place > skillBook.Count()) place = 1;
        while (used.contains(place)) ++place;
        if (place > skillBook.Count()) break;
        used.insert(place);
        const Drop& reward = rewards[i];
        Reward& slot = skillBook[place];
        if (reward.type == DROP_TYPE::Currency)
            SetCurrency(reward.param, reward.amount, {&*slot.ndIcon, &*slot.lbAmt});
        else
            SetItemInfo(reward.param, std::to_string(static_cast<int64_t>(reward.amount)),
                        {.icon = &*slot.ndIcon, .amount = &*slot.lbAmt});
    }
    for (int place = 1; place <= skillBook.Count(); ++place)
        skillBook[place].Root().SetVisible(used.contains(place));
}

namespace {
const ViewClass heroSacrificeView{
    "hero.uiherosacrifice", {.layout = "ui/hero/hero_list_node1.csb"}, Make<UIHeroSacrifice>};
}
