#include "rules/hero/heroreturns.h"

#include "config/heroes.h"
#include "config/skills.h"
#include "rules/army/skillmanager.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/dropmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroraising.h"
#include "rules/tables/logicglobaldef.h"

int64_t RefundOf(int64_t paid) { return paid * LogicGlobalDef.Int("HeroSaleSkill") / 1000; }

namespace {

// The refunds for a hero. `books` adds up the skill books for the hero itself and for its exclusive skill.
struct RefundSum {
    DropList currencies, items;
    int64_t book = 0, books = 0, soldierium = 0;
};

void AddExclusiveSkillRefund(RefundSum& to, int64_t skillId, int64_t level) {
    if (skillId <= 0 || level <= 1) return;
    const config::skill skill = Skills().GetSkillTmpl(skillId);
    int64_t paidBooks = 0;
    for (const config::exclusiveskilllevel& row : Heroes().ExSkillUpgradesTo(skill.quality(), level)) {
        for (const Cost& cost : ReadCosts(row.cost())) {
            auto value = static_cast<int64_t>(cost.value);
            if (cost.type == DROP_TYPE::Item) {
                paidBooks += value;
                to.book = cost.param;
            } else if (cost.param == CURRENCY_TYPE::Coin) {
                to.currencies.emplace_back(DROP_TYPE::Currency, CURRENCY_TYPE::Coin, RefundOf(value));
            } else if (cost.param == CURRENCY_TYPE::Soldierium) {
                to.soldierium += RefundOf(value);
            }
        }
    }
    if (paidBooks > 0) to.books += std::max<int64_t>(1, RefundOf(paidBooks));
}

void AddExperienceRefund(RefundSum& to, int64_t quality, int64_t level, int64_t exp) {
    level = std::min<int64_t>(level, Heroes().GetLevelMax(quality));
    for (int64_t passed = 1; passed < level; ++passed) exp += Heroes().GetLevelMaxExp(quality, passed).Int();
    int64_t left = exp * LogicGlobalDef.Int("War_Forege_FenjieHero") / 100;
    for (const config::experienceitem& row : Heroes().ExperienceItemRows().Rows()) {
        int64_t item = row.itemid(), worth = ExpOfItem(item);
        if (worth <= 0 || left < worth) continue;
        to.items.emplace_back(DROP_TYPE::Item, item, left / worth);
        left %= worth;
    }
}

}  // namespace

HeroRefund DismissalRefund(const script::Value& hero, const std::vector<LearnedSkill>& learned) {
    int64_t quality = Heroes().GetHeroTemplate(hero["tmplId"].Int()).quality();
    RefundSum all;
    for (const LearnedSkill& each : learned) {
        for (const Cost& cost :
             Heroes().GetSkillUpgradeRevertCost(Skills().GetSkillTmpl(each.tmplId), each.level)) {
            if (cost.type == DROP_TYPE::Currency)
                all.currencies.emplace_back(cost.type, cost.param, cost.value);
            if (cost.type == DROP_TYPE::Item) all.items.emplace_back(cost.type, cost.param, cost.value);
        }
    }
    if (const config::herodismissal worth = Skills().GetHeroSkillExpTmpl(quality, hero["star"].Int())) {
        all.soldierium = worth.skillExp();
        for (const Drop& drop : ReadDrops(worth.dropList())) {
            if (drop.type != DROP_TYPE::Item) continue;
            all.book = drop.param;
            all.books += static_cast<int64_t>(drop.amount);
        }
    }
    AddExclusiveSkillRefund(all, hero["exSkillTmplId"].Int(), hero["exSkillLv"].Int());
    if (all.books > 0) all.items.emplace_back(DROP_TYPE::Item, all.book, all.books);
    if (all.soldierium > 0)
        all.currencies.emplace_back(DROP_TYPE::Currency, CURRENCY_TYPE::Soldierium, all.soldierium);
    AddExperienceRefund(all, quality, hero["level"].Int(), hero["exp"].Int());
    return {DropManager::MergeDropAry({all.currencies}), DropManager::MergeDropAry({all.items})};
}
