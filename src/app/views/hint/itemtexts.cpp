#include "app/views/hint/itemtexts.h"

#include "app/controls/markup.h"
#include "config/equipment.h"
#include "config/heroes.h"
#include "record/goods.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

namespace {

ItemTexts TextsByKey(const std::string& name, const std::string& key) {
    return {GetDesc(name), GetDesc(key + "_desc"), GetDesc(key + "_source")};
}

ItemTexts DescribeBagItem(int64_t id) {
    const config::item item = Items().GetItemOrEquip(id);
    ItemTexts texts{item.name(), ApplyDesc(item.desc()), {}, true};
    if (auto owned = OneRecord<record::item>({.tmplId = id})) texts.amount = owned->stack();
    if (item.sourceid() > 0) {
        const config::itemsource source = Items().GetSourceGotoTemplate(item.sourceid());
        texts.source = GetDesc(source.desc());
        if (source.goto_()) texts.goTo = source;
    }
    return texts;
}

}  // namespace

ItemTexts DescribeItem(int64_t type, int64_t param) {
    switch (type) {
        case DROP_TYPE::Currency: {
            const char* key = CURRENCY_NAME(param);
            if (!key) return {};
            ItemTexts texts = TextsByKey(key, key);
            texts.hasAmount = true;
            texts.amount = CostMgr::CheckCost(type, param, 0).owned;  // includes points that regenerate
            return texts;
        }
        case DROP_TYPE::Item: return DescribeBagItem(param);
        case DROP_TYPE::WarjoinerDevote:
        case DROP_TYPE::WarDevote: return TextsByKey("countryDevote", "countryDevote");
        case DROP_TYPE::PlayerXP:
        case DROP_TYPE::TeamHeroXP:
        case DROP_TYPE::TeamHeroEXP: return TextsByKey("exp_Name", "exp");
        case DROP_TYPE::Guwu: return TextsByKey("guwu_name", "guwu");
        case DROP_TYPE::Hero:
        case DROP_TYPE::HeroSoul: {
            const config::hero hero = Heroes().GetHeroTemplate(param);
            return {hero.name(), type == DROP_TYPE::Hero ? hero.desc() : hero.soulDesc(), hero.source()};
        }
        default: return {};
    }
}
