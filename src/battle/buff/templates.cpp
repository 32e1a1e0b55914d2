#include "battle/buff/templates.h"

#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "battle/buff/buffhandle.h"
#include "battle/buff/ids.h"
#include "battle/buff/triggerhandle.h"
#include "battle/rows.h"
#include "script/script.h"

namespace battle {
namespace {

Animation ReadAnimation(const script::Table& params, const char* id, const char* anchor) {
    return {Int(params, id), Int(params, anchor, 1)};
}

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

BuffEffectTmpl::BuffEffectTmpl(const script::Table& table, int id)
    : id(id),
      tmplid(Int(table, "tmplid", id)),
      type(Int(table, "type", -1)),
      group(Int(table, "group")),
      table(table) {
    const script::Table params = table.Sub("params");
    ownertype = Int(params, "ownertype", ~0);
    lifebase = params.Number("lifebase");
    lifegrowth = params.Number("lifegrowth");
    stack = static_cast<STACK_TYPE>(Int(params, "stack", static_cast<int>(STACK_TYPE::IGNORED)));
    trig = ReadAnimation(params, "triganima", "triganchor");
    loop = ReadAnimation(params, "loopanima", "loopanchor");
    exit = ReadAnimation(params, "exitanima", "exitanchor");
    schools = Int(params, "type");
    kind = MakeEffectKind(type, {params, tmplid, group});
}
BuffEffectTmpl::~BuffEffectTmpl() = default;

BuffTriggerTmpl::BuffTriggerTmpl(const script::Table& table, int id)
    : id(id),
      tmplid(Int(table, "tmplid", id)),
      timing(static_cast<TRIG_TIMING>(Int(table, "timing"))),
      type(static_cast<TRIG_DEFINES>(Int(table, "type", -1))),
      group(Int(table, "group")),
      maxtimes(Int(table, "maxtimes")),
      inverval(table.Number("inverval")),
      delay(table.Number("delay")),
      update_interval(table.Number("update_interval")),
      trigprobfunc(table, "trigprobfunc", base::Format("trigger %d, trigprobfunc", id)),
      lasttimefunc(table, "lasttimefunc", base::Format("trigger %d, lasttimefunc", id)),
      effectlist(ReadIds(table.Sub("effectlist"))),
      rmeffect(table.IsTrue("rmeffect")),
      condition(MakeCondition(type, table.Sub("params"), id)),
      table(table) {}
BuffTriggerTmpl::~BuffTriggerTmpl() = default;

EffectTmplPtr BuffTables::GetEffectTmpl(int id) { return Get(effects_, id, keep_, "effects"); }
TriggerTmplPtr BuffTables::GetTriggerTmpl(int id) { return Get(triggers_, id, keep_, "triggers"); }

}  // namespace battle
