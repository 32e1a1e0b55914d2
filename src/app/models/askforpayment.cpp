#include "app/models/askforpayment.h"

#include "app/controls/hastytap.h"
#include "app/controls/usedup.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/screens.h"
#include "config/equipment.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

namespace {

void TellShortage(const Cost& lack) {
    const auto& [type, param, value] = lack;
    if (type != DROP_TYPE::Item && type != DROP_TYPE::Currency) return;
    Guides().NoteFailedTap(lack);
    if (type == DROP_TYPE::Item) {
        config::item item = Items().GetItemTemplate(param);
        TellPlayer(GetDesc("{1}不足", item ? item.name() : GetDesc("未知物品")), false);
    } else if (param > CURRENCY_TYPE::Crystal) {
        TellPlayer(GetDesc("{1}不足", Currencies().GetCurrencyName(param)), false);
    } else {
        PopUp("base.view.uialertlackofmoney", {param});
    }
}

// Data scripts choose with `asks` whether the player is asked.
const ManagerPart<CostMgr> askedPrices{
    nullptr, {{"CheckCost", script::Method<[](int64_t type, int64_t param, double value, bool asks) {
                   CostMgr::Check check = CostMgr::CheckCost(type, param, value);
                   if (asks) check.ok = AskForPayment({type, param, value});
                   return check;
               }>}}};
const ManagerPart<HeroManager> askedSkillPrices{
    nullptr,
    {{"CheckSkillUpgradeCost", script::Method<[](const script::Table& skill, int64_t level, bool asks) {
          return asks ? AskForSkillPayment(skill, level) : Heroes().CheckSkillUpgradeCost(skill, level);
      }>}}};

}  // namespace

bool AskForPayment(const Cost& price) {
    if (!CostMgr::CanPay({price})) return TellShortage(price), false;
    if (price.value <= 0) return true;
    if (IsHastyTap()) return false;
    ExpectPayment(price);
    return true;
}

bool AskForPayment(const CostList& prices) {
    return std::ranges::all_of(prices, [](const Cost& price) { return AskForPayment(price); });
}

bool AskForSkillPayment(const config::skill& skill, int64_t level) {
    if (!Heroes().GetSkillUpgradeTmpl(skill.quality(), level)) return false;
    CostList prices = Heroes().GetSkillUpgradeCost(skill, level);
    // The book is displayed first, but asked for last.
    std::ranges::stable_partition(prices, [book = skill.book()](const Cost& price) {
        return price.type != DROP_TYPE::Item || price.param != book;
    });
    return AskForPayment(prices);
}
