#include "rules/economy/artifacts.h"

#include "config/city.h"
#include "config/equipment.h"
#include "config/heroes.h"
#include "record/goods.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"

int64_t EngravingsLeft(const config::engraving& row) {
    const config::smithy smith =
        Items().Getblacksmithlevel(City().LevelOfFunc(CityMgr::BuildingFunc_Blacksmith));
    const auto used = OneRecord<record::extaverndailylimit>({.tmplId = row.dailyLimit()});
    const int64_t count = used && IsToday(used->refreshTime()) ? used->count() : 0;
    return row.dailyLimitCount() + smith.exTavernDailyLimitCount() - count;
}

bool IsWearableBy(const script::Value& equip, const script::Value& hero) {
    const script::Value condition = equip["condition"];
    if (condition.IsNil() || condition == script::Value("")) return true;
    const script::Function test = condition.AsFunction();
    return test && test.TryCall(hero, Heroes().GetHeroTemplate(hero["tmplId"].Int())).IsTrue();
}

bool IsSetDrawing(const config::drawing& drawing) { return drawing && drawing.chartKey() > 0; }

bool CanConvertWith(const record::equip& piece, const config::drawing& drawing) {
    const config::equipment tmpl = Items().GetEquipTemplate(piece.tmplId());
    return tmpl && IsSetDrawing(drawing) && tmpl.chartKey() == drawing.chartKey() &&
           tmpl.id() != drawing.equipTmplId();
}
