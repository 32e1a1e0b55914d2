#include "battle/skilltmpl.h"

#include <algorithm>

#include "base/format.h"
#include "battle/buff/ids.h"
#include "battle/rows.h"
#include "config/skills.h"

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

SkillTmpl::SkillTmpl(const config::skill& row)
    : id(Int(row.id())),
      type(Int(row.type())),
      priority(Int(row.priority())),
      school(Int(row.school())),
      passive(IsPassive(type)),
      useprob(Maybe(row, "useprob")),
      atkcold(row.atkcold()),
      anilength(std::max(1.0, row.anilength())),
      hitdelay(row.hitdelay()),
      range(row.range()),
      bufflist(ReadIds(row.bufflist())),
      spebufflist(ReadIds(row.spebufflist())),
      userbufflist(ReadIds(row.userbufflist())),
      hasSoldierMatch(row.Has("soldierMatch") && row.Has("soldierMatchMax")),
      name(row.name()),
      hitanimate(row.hitanimate()),
      fielduseeffect(row.fielduseeffect()),
      fielduseeffectname(row.fielduseeffectname()),
      icon(Int(row, "icon")),
      useeffect(Int(row.useeffect())),
      useeffanchor(Int(row.useeffanchor(1))),
      fieldeffect(Int(row.fieldeffect())),
      fieldefftype(Int(row.fieldefftype())),
      table(row) {
    const std::string where = base::Format("skill %d, ", id);
    probFunc = Formula(table, "probFunc", where + "probFunc");
    soldierMatch = Formula(table, "soldierMatch", where + "soldierMatch");
    soldierMatchMax = Formula(table, "soldierMatchMax", where + "soldierMatchMax");
    exbufflist = ExBuff::List(row.exbufflist(), where + "exbufflist");
    speexbufflist = ExBuff::List(row.speexbufflist(), where + "speexbufflist");
    userexbufflist = ExBuff::List(row.userexbufflist(), where + "userexbufflist");

    const script::Table need = row.prereq().params(), aim = row.target().params();
    prereq = {static_cast<REQUIRE_TYPE>(row.prereq().type()), ReadIds(need.Sub("grouplist")),
              need.Number("buffnum")};
    target = {static_cast<TARGET_TYPE>(row.target().type()), Maybe(aim, "enemynum"), Maybe(aim, "range")};
    usage = {static_cast<USAGE_TYPE>(row.usage().type()), row.usage().params().Sub("dmgtimes").Numbers()};
    if (row.projectile()) projectile = std::make_shared<ProjectileTmpl>(row.projectile());
}

}  // namespace battle
