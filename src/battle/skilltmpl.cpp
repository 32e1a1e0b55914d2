#include "battle/skilltmpl.h"

#include <algorithm>

#include "base/format.h"
#include "battle/buff/ids.h"
#include "battle/rows.h"

namespace battle {
namespace {

std::optional<double> Maybe(const script::Table& table, script::Key key) {
    return table.Has(key) ? std::optional(table.Number(key)) : std::nullopt;
}

bool IsPassive(int type) {
    return type == SKILL_TYPE::PASSIVE || type == SKILL_TYPE::SCHOOL_LEVEL ||
           type == SKILL_TYPE::HERO_ATTRIBUTES || type == SKILL_TYPE::SOLDIER_LEVEL;
}

}  // namespace

SkillTmpl::SkillTmpl(const script::Table& table)
    : id(Int(table, "id")),
      type(Int(table, "type")),
      priority(Int(table, "priority")),
      school(Int(table, "school")),
      passive(IsPassive(type)),
      useprob(Maybe(table, "useprob")),
      atkcold(table.Number("atkcold")),
      anilength(std::max(1.0, table.Number("anilength"))),
      hitdelay(table.Number("hitdelay")),
      range(table.Number("range")),
      bufflist(ReadIds(table.Sub("bufflist"))),
      spebufflist(ReadIds(table.Sub("spebufflist"))),
      userbufflist(ReadIds(table.Sub("userbufflist"))),
      hasSoldierMatch(table.Has("soldierMatch") && table.Has("soldierMatchMax")),
      name(table.Text("name")),
      hitanimate(table.Text("hitanimate")),
      fielduseeffect(table.Text("fielduseeffect")),
      fielduseeffectname(table.Text("fielduseeffectname")),
      icon(Int(table, "icon")),
      useeffect(Int(table, "useeffect")),
      useeffanchor(Int(table, "useeffanchor", 1)),
      fieldeffect(Int(table, "fieldeffect")),
      fieldefftype(Int(table, "fieldefftype")),
      table(table) {
    const std::string where = base::Format("skill %d, ", id);
    probFunc = Formula(table, "probFunc", where + "probFunc");
    soldierMatch = Formula(table, "soldierMatch", where + "soldierMatch");
    soldierMatchMax = Formula(table, "soldierMatchMax", where + "soldierMatchMax");
    exbufflist = ExBuff::List(table.Sub("exbufflist"), where + "exbufflist");
    speexbufflist = ExBuff::List(table.Sub("speexbufflist"), where + "speexbufflist");
    userexbufflist = ExBuff::List(table.Sub("userexbufflist"), where + "userexbufflist");

    const script::Table need = table.Sub("prereq"), aim = table.Sub("target"), use = table.Sub("usage");
    prereq = {static_cast<REQUIRE_TYPE>(Int(need, "type")), ReadIds(need.Sub("params").Sub("grouplist")),
              need.Sub("params").Number("buffnum")};
    target = {static_cast<TARGET_TYPE>(Int(aim, "type")), Maybe(aim.Sub("params"), "enemynum"),
              Maybe(aim.Sub("params"), "range")};
    usage = {static_cast<USAGE_TYPE>(Int(use, "type")), use.Sub("params").Sub("dmgtimes").Numbers()};
    if (const script::Table flight = table.Sub("projectile"))
        projectile = std::make_shared<ProjectileTmpl>(flight);
}

}  // namespace battle
