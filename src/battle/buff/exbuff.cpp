#include "battle/buff/exbuff.h"

#include "battle/buff/effect.h"
#include "battle/buff/trigger.h"
#include "battle/field.h"
#include "battle/hero.h"
#include "battle/soldier.h"
#include "battle/team.h"

namespace battle {
namespace {

std::vector<BuffOwner*> Candidates(const ExBuff& entry, BuffOwner& owner) {
    if (entry.target.IsFunction()) {
        const auto unit = entry.target.TryCall(owner).As<BuffOwner>();
        return unit ? std::vector<BuffOwner*>{unit.get()} : std::vector<BuffOwner*>();
    }
    if (!entry.byMask) return {&owner};
    std::vector<BuffOwner*> units;
    const int mask = static_cast<int>(entry.target.Number());
    if (mask & static_cast<int>(BUFF_OWNER::SOLDIER))
        for (bool isDefend : {false, true})
            for (const auto& soldier : owner.field->GetTeam(isDefend)->m_tSoldiers)
                units.push_back(soldier.get());
    if (mask & static_cast<int>(BUFF_OWNER::HERO))
        for (bool isDefend : {false, true})
            if (BuffOwner* hero = owner.field->GetTeamHero(isDefend)) units.push_back(hero);
    return units;
}

}  // namespace

ExBuff::ExBuff(const script::Table& entry, const std::string& where)
    : target(entry, "target", where + ", target"),
      byMask(entry.Has("target") && !target.IsFunction()),
      filter(entry, "filter", where + ", filter") {
    const script::Table list = entry.Sub("tmpl");
    for (int i = 1; i <= list.Length(); ++i) {
        const script::Table element = list.Sub(i);
        const std::string tag = element.Text("tag");
        if (tag == "buff" || tag == "trigger")
            tmpl.push_back({tag == "trigger", static_cast<int>(element.Int("id"))});
    }
}

std::vector<ExBuff> ExBuff::List(const script::Table& list, const std::string& where) {
    std::vector<ExBuff> entries;
    for (int i = 1; i <= list.Length(); ++i) entries.emplace_back(list.Sub(i), where);
    return entries;
}

void BuffOwner::ExCreate(BuffOwner& source, const std::vector<ExBuff>& list, double level) {
    int index = 0;
    for (const ExBuff& entry : list) {
        Log("buffowner", "ex create buff index %d", ++index);
        std::vector<BuffOwner*> units = Candidates(entry, *this);
        if (entry.filter.IsFunction())
            std::erase_if(units, [&](BuffOwner* unit) {
                return entry.filter.TryCall(*this, *unit) != script::Value(true);
            });
        for (BuffOwner* unit : units)
            for (const ExBuff::Element& element : entry.tmpl)
                if (element.isTrigger)
                    BuffTrigger::Create(*unit, source, element.id, level, {});
                else
                    BuffEffect::Create(*unit, source, element.id, level, {});
    }
}

}  // namespace battle
