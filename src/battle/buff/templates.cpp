#include "battle/buff/templates.h"

#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "battle/buff/buffhandle.h"
#include "battle/buff/ids.h"
#include "battle/buff/triggerhandle.h"
#include "battle/rows.h"
#include "config/skills.h"
#include "script/script.h"

namespace battle {
namespace {

// Returns the template with this id from the cache, or reads its file. Missing and broken templates are
// cached, too, since a battle asks for them at every firing.
template <class Tmpl>
std::shared_ptr<const Tmpl> Get(std::unordered_map<int, std::shared_ptr<const Tmpl>>& kept, int id, bool keep,
                                const char* folder) {
    if (auto found = kept.find(id); found != kept.end()) return found->second;
    std::shared_ptr<const Tmpl> tmpl;
    const std::string name = base::Format("config/buff/%s/%d.lua", folder, id);
    try {
        base::TheFiles().ReadWithFallback(name, [&](const std::string& text) {
            const script::WithoutRandom fair;
            script::Table table = script::Evaluate(text, name).AsTable();
            if (!table) throw base::Mismatch("%s contains no table", name);
            script::CompileFormulas(table, name);
            if constexpr (std::is_same_v<Tmpl, BuffTriggerTmpl>) {
                table.Set("tag", "trigger");
                table.Set("id", id);
            }
            tmpl = std::make_shared<Tmpl>(table, id);
        });
    } catch (const base::Mismatch& error) {
        printMismatch("%s", error.what());
    }
    if (keep) kept.emplace(id, tmpl);
    return tmpl;
}

}  // namespace

BuffEffectTmpl::BuffEffectTmpl(const config::effect& row, int id)
    : id(id), tmplid(Int(row.tmplid(id))), type(Int(row.type(-1))), group(Int(row.group())), table(row) {
    const config::effectparams params = row.params();
    ownertype = Int(params.ownertype(~0));
    lifebase = params.lifebase();
    lifegrowth = params.lifegrowth();
    stack = static_cast<STACK_TYPE>(params.stack(static_cast<int>(STACK_TYPE::IGNORED)));
    trig = {Int(params.triganima()), Int(params.triganchor(1))};
    loop = {Int(params.loopanima()), Int(params.loopanchor(1))};
    exit = {Int(params.exitanima()), Int(params.exitanchor(1))};
    schools = Int(params, "type");
    kind = MakeEffectKind(type, {params, tmplid, group});
}
BuffEffectTmpl::~BuffEffectTmpl() = default;

BuffTriggerTmpl::BuffTriggerTmpl(const config::trigger& row, int id)
    : id(id),
      tmplid(Int(row.tmplid(id))),
      timing(static_cast<TRIG_TIMING>(row.timing())),
      type(static_cast<TRIG_DEFINES>(row.type(-1))),
      group(Int(row.group())),
      maxtimes(Int(row.maxtimes())),
      inverval(row.inverval()),
      delay(row.delay()),
      update_interval(row.update_interval()),
      trigprobfunc(row, "trigprobfunc", base::Format("trigger %d, trigprobfunc", id)),
      lasttimefunc(row, "lasttimefunc", base::Format("trigger %d, lasttimefunc", id)),
      effectlist(ReadIds(row.effectlist())),
      rmeffect(row.rmeffect()),
      condition(MakeCondition(type, row.params(), id)),
      table(row) {}
BuffTriggerTmpl::~BuffTriggerTmpl() = default;

EffectTmplPtr BuffTables::GetEffectTmpl(int id) { return Get(effects_, id, keep_, "effects"); }
TriggerTmplPtr BuffTables::GetTriggerTmpl(int id) { return Get(triggers_, id, keep_, "triggers"); }

}  // namespace battle
