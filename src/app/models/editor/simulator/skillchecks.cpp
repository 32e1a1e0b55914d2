#include "app/models/editor/simulator/skillchecks.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <regex>
#include <set>

#include "app/controls/markup.h"
#include "app/models/editor/simulator/effecttexts.h"
#include "app/models/editor/simulator/worktemplates.h"
#include "base/files.h"
#include "base/log.h"
#include "battle/buff/buffhandle.h"
#include "config/skills.h"
#include "config/soldiers.h"
#include "rules/army/buffmanager.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"

using battle::BUFFDEFINES;
using script::Table;

namespace {

constexpr int64_t baseSkill = -1;  // key of the base skill; the keys of other skills are stars

struct SkillCheckEntry {
    int64_t skId = 0;
    config::skill skTmpl;
    std::string name, desc, cfgEftDesc;

    SkillCheckEntry() = default;
    explicit SkillCheckEntry(int64_t id) {
        SetSkill(id);
        name = skTmpl.name();
        desc = cfgEftDesc;
    }
    bool DescriptionMatches(const std::string& effect) const;
    void SetSkill(int64_t id) {
        skId = id;
        skTmpl = Skills().GetSkillTmpl(id);
        if (!skTmpl) throw script::Error(base::Format("there is no skill %d", id));
        cfgEftDesc = stripMarkup(skTmpl.desc());
    }
};

// The numbers in a text at a level. Above level 1 only formulas count, since other numbers don't grow.
std::vector<double> NumbersIn(std::string text, double level) {
    if (level > 1) {
        std::string growing;
        for (size_t open = 0; (open = text.find("${", open)) != std::string::npos;) {
            const size_t close = std::min(text.find('}', open), text.size() - 1);
            growing += text.substr(open, close + 1 - open) + " ";
            open = close;
        }
        text = growing;
    }
    text = ApplyDesc(text, {{"lv", level}});
    std::vector<double> numbers;
    for (const char* at = text.c_str(); *at;) {
        char* end = nullptr;
        if (std::isdigit(static_cast<unsigned char>(*at))) numbers.push_back(std::strtod(at, &end));
        at = end ? end : at + 1;
    }
    return numbers;
}

// Whether the skill's description agrees with `effect`, the text that was generated from the skill's effects.
// Descriptions have their own wording and contain more. They must contain all numbers of the generated text,
// but one number can stand for several effects. A limit for repetitions may be missing.
bool SkillCheckEntry::DescriptionMatches(const std::string& effect) const {
    static const std::regex limit(R"(\(最多叠加\d+次\))");
    const bool tellsLimit = cfgEftDesc.find("最多") != std::string::npos;
    const std::string needed = tellsLimit ? effect : std::regex_replace(effect, limit, "");
    constexpr double first = 1, later = 10;
    for (double level : {first, later}) {
        const std::vector<double> told = NumbersIn(cfgEftDesc, level);
        for (double value : NumbersIn(needed, level)) {
            const bool isUnknown = value == 0;  // a formula that the generated text can't express
            const auto isSame = [value](double number) { return std::abs(number - value) < 0.01; };
            if (!isUnknown && std::ranges::none_of(told, isSame)) return false;
        }
    }
    return true;
}

// A soldier type's skills by star. If a star has both a skill and a stronger form of another one, the
// stronger form is compared.
std::map<int64_t, SkillCheckEntry> SkillsByStar(const config::soldiertype& soldier) {
    std::map<int64_t, SkillCheckEntry> entries;
    for (const auto& [key, value] : soldier.skills().Entries()) {
        const config::soldierskill slot = value.AsTable();
        if (slot.Has("skId")) {
            SkillCheckEntry own(slot.skId());
            auto [entry, isNew] = entries.try_emplace(key.Int(), own);
            if (isNew) continue;
            entry->second.name = own.name;
            entry->second.desc = own.skTmpl.desc();
            continue;
        }
        for (const auto& [star, form] : slot.Entries()) {
            int64_t id = config::soldierskill(form.AsTable()).skId();
            auto [entry, isNew] = entries.try_emplace(star.Int());
            if (isNew)
                entry->second = SkillCheckEntry(id);
            else
                entry->second.SetSkill(id);
        }
    }
    return entries;
}

void AddBlock(std::string& report, const std::string& block) {
    if (!report.empty()) report += "\n";
    report += block;
}

std::string FileText(const std::string& name) {
    if (std::optional<std::string> text = base::TheFiles().Read(name)) return *text;
    throw script::Error(base::Format("there is no %s", name));
}

// `above`: the effects that lead to this one. A cycle ends where it reaches one of them again.
void AddEffect(std::vector<ConfigPage>& pages, const std::string& from, int id, std::vector<int> above) {
    if (std::find(above.begin(), above.end(), id) != above.end()) return;
    above.push_back(id);
    std::string title = from + "创建buff[" + std::to_string(id) + "]";
    pages.push_back({title, FileText("config/buff/effects/" + std::to_string(id) + ".lua")});
    auto effect = GetManager<BuffManager>().GetBuffEffectTmpl(id);
    if (!effect) throw script::Error(base::Format("the buff effect %d can't be read", id));
    const script::Table params = effect->table.Sub("params");
    if (effect->type == static_cast<int>(BUFFDEFINES::TRIGGER)) {
        std::string trigger = params.Text("triggerid");
        title += "创建trigger[" + trigger + "]";
        pages.push_back({title, FileText("config/buff/triggers/" + trigger + ".lua")});
        auto tmpl = GetManager<BuffManager>().GetBuffTriggerTmpl(static_cast<int>(params.Int("triggerid")));
        if (!tmpl) throw script::Error(base::Format("the buff trigger %s can't be read", trigger));
        for (int next : tmpl->effectlist) AddEffect(pages, title, next, above);
    } else if (effect->type == static_cast<int>(BUFFDEFINES::DEFENCESHIELD)) {
        AddEffect(pages, title, static_cast<int>(params.Int("damagebuffid")), above);
    }
}

}  // namespace

std::string CheckSoldierSkills() {
    std::set<int64_t> ids;
    for (const auto& [race, list] : ReadWorkFile("config/soldier/barracklv.lua").Entries())
        for (double id : list.AsTable().Numbers()) ids.insert(static_cast<int64_t>(id));
    std::string report;
    for (int64_t id : ids) {
        auto soldier = Soldiers().GetSoldierTemplate(id);
        if (!soldier) throw script::Error(base::Format("there is no soldier type %d", id));
        for (const auto& [star, entry] : SkillsByStar(soldier)) {
            std::string effect = buildEffectDesc(entry.skTmpl);
            std::string which = base::Format("士兵 %s[%d] %d星技能 %s[%d] 效果", soldier.name(), id, star,
                                             entry.name, entry.skId);
            if (entry.DescriptionMatches(effect))
                printInfo("%s相符 %s", which, effect);
            else if (star != baseSkill)
                AddBlock(report, which + effect + "\n" + entry.desc);
        }
    }
    return report;
}

std::string CheckConfiguredSkills() {
    std::string report;
    for (const auto& [label, group] : ReadWorkFile("skillcheck.lua").Entries())
        for (double id : group.AsTable().Numbers()) {
            SkillCheckEntry entry(static_cast<int64_t>(id));
            std::string effect = buildEffectDesc(entry.skTmpl);
            std::string which = base::Format("技能 %s[%d] 效果", entry.name, entry.skId);
            if (entry.DescriptionMatches(effect))
                printInfo("%s相符 %s", which, effect);
            else
                AddBlock(report, which + "：" + effect + "\n描述：" + entry.desc);
        }
    return report;
}

std::vector<ConfigPage> SkillConfigPages(const std::string& skill) {
    int64_t id = script::Value(skill).Int();
    Table tmpl = Skills().GetSkillTmpl(id);
    std::vector<ConfigPage> pages{
        {"技能skill[" + skill + "]", FileText("config/skills/" + std::to_string(id) + ".lua")}};
    for (const char* list : {"bufflist", "userbufflist", "spebufflist"})
        for (double effect : tmpl.Sub(list).Numbers()) AddEffect(pages, "技能", static_cast<int>(effect), {});
    return pages;
}
