#include "rules/economy/artifacts.h"

#include "record/goods.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"

int64_t EngravingsLeft(const script::Table& row) {
    const script::Table smith =
        Items().Getblacksmithlevel(City().LevelOfFunc(CityMgr::BuildingFunc_Blacksmith));
    const auto used = OneRecord<record::extaverndailylimit>({.tmplId = row.Int("dailyLimit")});
    const int64_t count = used && IsToday(used->refreshTime()) ? used->count() : 0;
    return row.Int("dailyLimitCount") + (smith ? smith.Int("exTavernDailyLimitCount") : 0) - count;
}

bool IsWearableBy(const script::Value& equip, const script::Value& hero) {
    const script::Value condition = equip["condition"];
    if (condition.IsNil() || condition == script::Value("")) return true;
    const script::Function test = condition.AsFunction();
    return test && test.TryCall(hero, Heroes().GetHeroTemplate(hero["tmplId"].Int())).IsTrue();
}

bool IsSetDrawing(const script::Table& drawing) { return drawing && drawing.Int("chartKey") > 0; }

bool CanConvertWith(const record::equip& piece, const script::Table& drawing) {
    const script::Table tmpl = Items().GetEquipTemplate(piece.tmplId());
    return tmpl && IsSetDrawing(drawing) && tmpl.Int("chartKey") == drawing.Int("chartKey") &&
           tmpl.Int("id") != drawing.Int("equipTmplId");
}
