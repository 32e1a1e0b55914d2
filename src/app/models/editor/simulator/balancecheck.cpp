#include "app/models/editor/simulator/balancecheck.h"

#include <numeric>

#include "app/models/editor/simulator/checkfights.h"
#include "app/models/editor/simulator/teamtables.h"
#include "app/models/editor/simulator/worktemplates.h"
#include "base/clock.h"
#include "base/log.h"
#include "config/equipment.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"

using script::Table;
using script::Value;
using Elements = std::vector<Value>;
using Records = std::vector<Table>;  // check teams, or parts of them

namespace {

struct Run {
    Table file;                   // "balancecheck.lua", with templates instead of their ids
    Table chosen = Table::New();  // passed to filters: the current choice for each tag
    ShowStandings show;
};

Elements ElementsOf(const Table& list) {
    Elements things;
    for (int i = 1; i <= list.Length(); ++i) things.push_back(list[i]);
    return things;
}

template <class Lookup>
void ReplaceIds(Table ids, const char* kind, const Lookup& lookup) {
    if (!ids) throw script::Error(base::Format("balancecheck.lua has no list for a %s", kind));
    for (int i = 1; i <= ids.Length(); ++i) {
        Table tmpl = lookup(ids[i].Int());
        if (!tmpl) throw script::Error(base::Format("can't find %s %d", kind, ids[i].Int()));
        ids.Set(i, tmpl);
    }
}

void ReplaceAllIds(const Table& file) {
    auto skill = [](int64_t id) { return Skills().GetSkillTmpl(id); };
    ReplaceIds(file.Sub("heros"), "heroTmpl", [](int64_t id) { return Heroes().GetHeroTemplate(id); });
    ReplaceIds(file.Sub("soldiers"), "soldierTmpl",
               [](int64_t id) { return Soldiers().GetSoldierTemplate(id); });
    ReplaceIds(file.Sub("herotalents"), "skillTmpl", skill);
    ReplaceIds(file.Sub("heroskills"), "skillTmpl", skill);
    Table sets = file.Sub("heroequips");
    if (!sets) throw script::Error("balancecheck.lua has no heroequips");
    for (int i = 1; i <= sets.Length(); ++i)
        ReplaceIds(sets.Sub(i), "equipTmpl", [](int64_t id) { return Items().GetEquipTemplate(id); });
}

void KeepMatching(Elements& things, const script::Function& filter, const Table& chosen) {
    if (filter) std::erase_if(things, [&](const Value& thing) { return !filter(chosen, thing).IsTrue(); });
}

// Adds the part's lists to those of the record and replaces all other fields.
void AddPart(Table record, const Table& part) {
    for (const auto& [key, value] : part.Entries()) {
        Table added = value.AsTable();
        if (!added || added.Length() == 0) {
            record.Set(key.Text(), value);
            continue;
        }
        Elements all = ElementsOf(record.Sub(key.Text()));
        for (const Value& thing : ElementsOf(added)) all.push_back(thing);
        record.Set(key.Text(), Table::List(all));
    }
}

// All combinations of one record from each list; the last list changes fastest.
Records Combinations(const Table& start, const std::vector<Records>& lists) {
    Records all{start};
    for (const Records& list : lists) {
        Records longer;
        for (const Table& record : all)
            for (const Table& part : list) {
                longer.push_back(Table::New());
                CopyFields(record, longer.back());
                AddPart(longer.back(), part);
            }
        all = std::move(longer);
    }
    return all;
}

LongTask SelectBest(Run& run, std::string label, const Table& rule, Records& records) {
    Records teams;
    for (const Table& record : records) {
        teams.push_back(Table::New());
        CopyFields(run.chosen, teams.back());
        CopyFields(record, teams.back());
    }
    std::vector<size_t> order;
    co_await doCombatSelect(label, teams, static_cast<int>(rule.Int("gradeAmt", usualGrade)), run.show,
                            order);
    order.resize(std::min(order.size(), static_cast<size_t>(std::max<int64_t>(0, rule.Int("selectAmt")))));
    Records best;
    for (size_t place : order) best.push_back(records[place]);
    records = best;
}

LongTask RunStage(Run& run, Table stage, std::string label, Records& records);

// Combines a group with all results of the stages below it.
LongTask CombineGroup(Run& run, Table stage, std::string label, std::string place, Value group,
                      Records& records) {
    std::string tag = stage.Text("tag");
    Table below = stage.Sub("subIter");
    std::vector<Records> lists;
    for (int i = 1; i <= below.Length(); ++i) {
        Records found;
        co_await RunStage(run, below.Sub(i), base::Format("%s %s[%s]", label, tag, place), found);
        lists.push_back(found);
    }
    Records combined = Combinations(Table::New({{tag, group}}), lists);
    for (size_t i = 0; i < combined.size(); ++i)
        printInfo("subiter %s res %d : %s", tag, i + 1, teamSummary(combined[i]));
    if (below.Has("selectAmt"))
        co_await SelectBest(run, base::Format("%s %s sub select %d ", label, tag, below.Int("selectAmt")),
                            below, combined);
    records.insert(records.end(), combined.begin(), combined.end());
}

LongTask RunStage(Run& run, Table stage, std::string label, Records& records) {
    std::string tag = stage.Text("tag");
    Table pool = run.file.Sub(tag);
    if (!pool) throw script::Error(base::Format("balancecheck.lua has no list {%s}", tag));
    Elements groups = ElementsOf(pool);
    KeepMatching(groups, stage.Func("filter"), run.chosen);
    if (stage.Has("groupAmt")) groups = getGroupList(groups, stage["groupAmt"]);
    KeepMatching(groups, stage.Func("groupFilter"), run.chosen);

    printInfo("anylize %s idx %d", tag, 1);
    for (size_t i = 0; i < groups.size(); ++i) {
        run.chosen.Set(tag, groups[i]);
        if (stage.Sub("subIter"))
            co_await CombineGroup(run, stage, label, base::Format("%d/%d", i + 1, groups.size()), groups[i],
                                  records);
        else
            records.push_back(Table::New({{tag, groups[i]}}));
    }
    printInfo("anylize %s idx %d", tag, 2);
    if (stage.Has("selectAmt")) {
        co_await SelectBest(run, base::Format("%s %s select %d ", label, tag, stage.Int("selectAmt")), stage,
                            records);
        if (!records.empty()) CopyFields(records.front(), run.chosen);
    }
    for (size_t i = 0; i < records.size(); ++i)
        printInfo("iter %s res %d : %s", tag, i + 1, teamSummary(records[i]));
}

}  // namespace

Elements getGroupList(const Elements& items, const Value& spec) {
    Table rule = spec.AsTable();
    Table whole = Table::List(items);
    Elements list = rule ? ElementsOf(rule.Func("initFunc")(whole).AsTable()) : items;
    size_t size = static_cast<size_t>(std::max<int64_t>(0, rule ? rule.Int("groupAmt") : spec.Int()));
    Elements groups;
    if (size == 0 || size > list.size()) return groups;

    std::vector<size_t> places(size);
    std::iota(places.begin(), places.end(), 0);
    double told = base::TheClock().ProcessorTime();
    for (bool more = true; more;) {
        Elements group;
        for (size_t place : places) group.push_back(list[place]);
        groups.push_back(Table::List(group));
        if (groups.size() % 1000 == 0 || base::TheClock().ProcessorTime() > told + 1) {
            printInfo("getGroupList amt %d", groups.size());
            told = base::TheClock().ProcessorTime();
        }
        size_t last = size;  // the last index that can still advance
        while (last > 0 && places[last - 1] == list.size() - size + last - 1) --last;
        more = last > 0;
        if (more)
            std::iota(places.begin() + static_cast<std::ptrdiff_t>(last) - 1, places.end(),
                      places[last - 1] + 1);
    }
    return rule ? ElementsOf(rule.Func("resFunc")(Table::List(groups), whole).AsTable()) : groups;
}

LongTask CheckBalance(ShowStandings show) {
    Run run{.file = ReadWorkFile("balancecheck.lua"), .show = std::move(show)};
    ReplaceAllIds(run.file);
    Table stages = run.file.Sub("teamIter");
    if (!stages) co_return;
    ResetCombatField();
    size_t total = 0;
    for (int i = 1; i <= stages.Length(); ++i) {
        Records records;
        co_await RunStage(run, stages.Sub(i), "", records);
        total += records.size();
    }
    printInfo("total team %d", total);
}
