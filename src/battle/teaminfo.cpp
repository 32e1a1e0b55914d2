#include "battle/teaminfo.h"

namespace battle {
namespace {

int Int(const script::Table& table, script::Key key, int fallback = 0) {
    return static_cast<int>(table.Number(key, fallback));
}

}  // namespace

SoldierInfo::SoldierInfo(const script::Table& soldierTemplate)
    : tmplid(Int(soldierTemplate, "tmplid")),
      type(Int(soldierTemplate, "type", 1)),
      race(Int(soldierTemplate, "race", -1)),
      grade(Int(soldierTemplate, "grade", -1)),
      resid(Int(soldierTemplate, "resid", tmplid)),
      isfly(soldierTemplate.Truth("isfly") && soldierTemplate.Number("isfly", 1) != 0),
      initpos(Int(soldierTemplate, "initpos")),
      moveTarget(Int(soldierTemplate, "moveTarget")),
      baseRange(soldierTemplate.Number("baseRange")),
      tmpl(soldierTemplate) {}

}  // namespace battle
