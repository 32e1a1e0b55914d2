#include "devserver/economy.h"

#include "rules/city/citymgr.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/playermgr.h"
#include "rules/hero/heromanager.h"

namespace dev {

void Need(bool holds, const char* refusal) {
    if (!holds) throw std::runtime_error(refusal);
}

namespace {

// Brings the column of a currency that grows back up to now.
void Settle(Lord& lord, int64_t currency) {
    script::Table rule = ActPoints().GetRecoverTmpl(currency);
    if (!rule || rule.Int("maxPoint") <= 0) return;
    Row& player = lord.Must("player");
    const char* column = CURRENCY_NAME(static_cast<int>(currency));
    Row* record = lord.One("actPoint", {{"currencyType", currency}});
    if (!record) {
        lord.Add("actPoint", {{"currencyType", currency}, {"freshTime", lord.Now()}});
        return player.Set(column, std::max(player.Int(column), rule.Int("maxPoint")));
    }
    if (!lord.IsToday(record->Int("freshTime"))) record->Set("buyAmt", 0);  // counts the day's purchases
    int64_t periods =
        std::max<int64_t>(0, lord.Now() - record->Int("freshTime")) / rule.Int("recoverTime");
    if (player.Int(column) < rule.Int("maxPoint"))
        player.Set(column,
                   std::min(rule.Int("maxPoint"), player.Int(column) + periods * rule.Int("recoverPoint")));
    record->Add("freshTime", periods * rule.Int("recoverTime"));
}

}  // namespace

void Pay(Lord& lord, const CostList& costs, int64_t times) {
    World& world = lord;
    for (bool take : {false, true}) {
        for (const Cost& cost : costs) {
            auto amount = static_cast<int64_t>(cost.value) * times;
            if (amount <= 0) continue;
            bool isItem = cost.type == DROP_TYPE::Item;
            if (!isItem && !take) Settle(lord, cost.param);
            Row* row = isItem ? world.One("item", {{"tmplId", cost.param}}) : world.One("player");
            const char* column = isItem ? "stack" : CURRENCY_NAME(static_cast<int>(cost.param));
            Need(row && column && row->Int(column) >= amount, "资源不足");
            if (!take) continue;
            row->Add(column, -amount);
            if (isItem && row->Int(column) == 0) world.Delete(*row);
        }
    }
}

void PayGold(Lord& lord, int64_t amount) {
    Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, static_cast<double>(amount)}});
}

void Give(Lord& lord, const DropList& drops, bool show) {
    World& world = lord;
    if (show)
        for (Row* old : world.All("tempdrop")) world.Delete(*old);
    for (const Drop& drop : drops) {
        auto amount = static_cast<int64_t>(drop.amount);
        switch (GetRootDropType(drop.type)) {
            case DROP_TYPE::Currency:
                Settle(lord, drop.param);
                world.Must("player").Add(CURRENCY_NAME(static_cast<int>(drop.param)), amount);
                break;
            case DROP_TYPE::Item:
                if (Items().GetItemTemplate(drop.param)) {
                    Row* item = world.One("item", {{"tmplId", drop.param}});
                    if (!item) item = &world.Add("item", {{"tmplId", drop.param}, {"new", 1}});
                    item->Add("stack", amount);
                } else {
                    for (int64_t i = 0; i < amount; ++i)
                        world.Add("equip", {{"tmplId", drop.param}, {"new", 1}});
                }
                break;
            case DROP_TYPE::Hero: {
                int64_t exclusive = Heroes().GetHeroTemplate(drop.param).Int("exSkill");
                world.Add("hero", {{"tmplId", drop.param},
                                   {"level", 1},
                                   {"new", 1},
                                   {"exSkillTmplId", exclusive},
                                   {"exSkillLv", exclusive ? 1 : 0}});
                break;
            }
            case DROP_TYPE::HeroSoul: {
                Row& soul = OneOrNew(world, "heroSoul", {{"tmplId", drop.param}});
                soul.Add("stack", amount);
                break;
            }
            case DROP_TYPE::PlayerXP:
                GainPlayerExp(world, amount);
                break;
        }
        if (show)
            world.Add("tempdrop",
                      {{"droptype", drop.type}, {"dropparam", drop.param}, {"dropamount", amount}});
    }
}

void GainPlayerExp(World& world, int64_t exp) {
    Row& player = world.Must("player");
    exp += player.Int("exp");
    while (true) {
        script::Value needed = GetManager<PlayerMgr>().GetLevelMaxExp(player.Int("level"));
        if (needed.IsNil() || exp < needed.Int()) break;
        exp -= needed.Int();
        player.Add("level", 1);
    }
    player.Set("exp", exp);
}

void GainHeroExp(Lord& lord, Row& hero, int64_t exp) {
    int64_t quality = Heroes().GetHeroTemplate(hero.Int("tmplId")).Int("quality"),
            most = lord.Must("player").Int("level");
    exp += hero.Int("exp");
    for (script::Value needed; hero.Int("level") < most; exp -= needed.Int(), hero.Add("level", 1)) {
        needed = Heroes().GetLevelMaxExp(quality, hero.Int("level"));
        if (needed.IsNil() || exp < needed.Int()) break;
    }
    hero.Set("exp", exp);
}

Row& OneOrNew(World& world, const std::string& tag, const Fields& fields) {
    Row* row = world.One(tag, fields);
    return row ? *row : world.Add(tag, fields);
}

int64_t BuildingLevel(World& world, int64_t tmplId) {
    if (Row* row = world.One("homebuilding", {{"tmplId", tmplId}})) return row->Int("level");
    return City().GetBuildingTmpl(tmplId).Sub("upgrade")[0].IsNil() ? 1 : 0;
}

int64_t LevelOfFunc(World& world, int func) {
    return BuildingLevel(world, City().BuildingOfFunc(func).Int("id"));
}

bool HasMonthlyCard(Lord& lord) {
    for (const script::Table& card : Activities().payments.MonthCards())
        if (Row* owned = lord.One("paydailyreward", {{"tmplId", card.Int("id")}});
            owned && owned->Int("endTime") > lord.Now())
            return true;
    return false;
}

}  // namespace dev
