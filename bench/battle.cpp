// Whole battles without a display. Measures how many seconds of battle one second of processor time
// simulates.
#include <benchmark/benchmark.h>

#include "base/log.h"
#include "battle/field.h"
#include "config/fights.h"
#include "config/skills.h"
#include "rules/army/fieldtables.h"
#include "script/script.h"

using namespace battle;

namespace {

// The game's effect templates, and 100 more that exist only to take computing time. Half of the 100 change
// attributes that strikes read.
class Templates : public BuffTables {
  public:
    static constexpr int first = 1, last = 100;
    Templates() {
        for (int id = first; id <= last; ++id) {
            const std::string text =
                base::Format(id % 2 ? "{type=8, tmplid=%d, params={optype='add', role=%d, dmgtype=30, "
                                      "lifebase=-1, value=function(level) return 10 end}}"
                                    : "{type=1, tmplid=%d, params={attrtype='attack', operate='absolute', "
                                      "lifebase=600000 + %d, value=function(level) return 0.1 end}}",
                             id, id / 2 % 2 + 1);
            weights_.push_back(
                std::make_shared<BuffEffectTmpl>(script::Evaluate(text, "weight").AsTable(), id));
        }
    }
    EffectTmplPtr GetEffectTmpl(int id) override {
        return id >= first && id <= last ? weights_[static_cast<size_t>(id - first)]
                                         : BuffTables::GetEffectTmpl(id);
    }

  private:
    std::vector<EffectTmplPtr> weights_;
};

TeamInfoPtr Team(CombatTables& tables, const std::vector<int>& soldiers, const std::vector<int>& skills,
                 bool weighted) {
    auto team = std::make_shared<TeamInfo>();
    HeroInfo& hero = team->heroInfo.emplace();
    hero.level = 40;
    hero.attributes = Attributes(script::Table::New(
        {{"attack", 60}, {"defence", 60}, {"magic", 60}, {"magicgrow", 1000}, {"soldiers", 100}}));
    for (int skill : skills) hero.skills.push_back({.tmpl = tables.GetSoldierSkillTmpl(skill), .level = 5});
    for (int soldier : soldiers) {
        StackInfo& stack = team->soldiers.emplace_back();
        stack.info = tables.GetSoldierInfo(soldier, 5, 40).value();
        stack.count = 300;
        stack.sort = static_cast<double>(team->soldiers.size());
    }
    if (weighted)
        for (int id = Templates::first; id <= Templates::last; ++id) {
            team->soldierBuffs.push_back({id, 1});
            team->heroBuffs.push_back({id, 1});
        }
    return team;
}

void Fight(benchmark::State& state) {
    const auto tables = std::make_shared<FieldTables>();
    const auto templates = std::make_shared<Templates>();
    const auto map = std::make_shared<CombatMapTmpl>(
        script::Evaluate(
            "{id=1, cols=13, rows=7, hexsize={x=50, y=50}, centeroffset={x=0, y=0}, obstacles={}}", "map")
            .AsTable());
    base::SetPrintFunc([](const std::string&) {});
    const bool weighted = state.range(0), logged = state.range(1);
    double seconds = 0;
    uint32_t seed = 1;
    for (auto _ : state) {
        CombatField field({.map = map,
                           .seed = seed++,
                           .attack = {Team(*tables, {1101, 1202, 1303, 1402, 1103},
                                           {64101, 64202, 64301, 64403, 65501, 53401, 53301}, weighted)},
                           .defence = {Team(*tables, {1201, 1302, 1403, 1102, 1301},
                                            {64102, 64201, 64303, 64401, 64701, 53501, 53101}, weighted)},
                           .gathersLog = logged,
                           .buffs = templates,
                           .tables = tables});
        field.PrepareCombat();
        field.StartCombat(false);
        seconds += field.m_nCombatUseTime / 1000;
    }
    state.counters["battle seconds"] = benchmark::Counter(seconds, benchmark::Counter::kIsRate);
    state.counters["seconds a fight"] = benchmark::Counter(seconds, benchmark::Counter::kAvgIterations);
}

}  // namespace

BENCHMARK(Fight)
    ->ArgNames({"hundred effects", "log"})
    ->Args({0, 0})
    ->Args({1, 0})
    ->Args({0, 1})
    ->Unit(benchmark::kMillisecond);
