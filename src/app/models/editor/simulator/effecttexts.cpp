#include "app/models/editor/simulator/effecttexts.h"

#include <algorithm>
#include <cmath>

#include "app/models/editor/simulator/levelvalue.h"
#include "base/format.h"
#include "battle/buff/buffhandle.h"
#include "battle/combatenum.h"
#include "battle/skilltmpl.h"
#include "config/skills.h"
#include "rules/army/buffmanager.h"
#include "rules/tables/localization.h"

using battle::BUFFDEFINES;
using script::Table;
using script::Value;
using OptionalText = std::optional<std::string>;

namespace {

constexpr double unlimitedRange = 9, allEnemies = 11;

void AppendText(OptionalText& text, const OptionalText& next, const char* separator = "，") {
    if (!next) return;
    text = text ? *text + separator + *next : *next;
}

battle::EffectTmplPtr FindEffect(int id) {
    if (auto effect = GetManager<BuffManager>().GetBuffEffectTmpl(id)) return effect;
    throw script::Error(base::Format("there is no buff effect %d", id));
}

std::string PercentText(const Value& value) { return formatLevelValue(value, "percent").text; }
std::string HundredthText(double value) { return Number(std::floor(value / 100)); }

// `value` is a formula or a number.
OptionalText ChanceText(const char* name, const Value& value) {
    if (value.AsFunction()) return name + PercentText(value);
    if (value.type() != script::Type::Number) return {};
    return std::string(name) + (value.Number() > 0 ? "+" : "") + HundredthText(value.Number()) + "%";
}

OptionalText DamageText(const Table& params) {
    script::Function rate = params.Func("extrafactor");
    double first = 0;
    try {
        if (rate) first = rate(1).Number();
    } catch (const script::Error&) {}
    if (first <= 0) return {};
    return "（伤害率" + HundredthText(first) + "%）";
}

OptionalText AttributeChangeText(const Table& part) {
    struct Name {
        const char *attribute, *text;
        bool isShare = false;
    };
    static constexpr Name names[] = {
        {"hp", "生命"},     {"dmgMin", "杀伤力"},        {"defence", "防御"},
        {"attack", "攻击"}, {"dodge", "闪避概率", true}, {"drain", "伤害吸血", true}};
    for (const Name& name : names) {
        if (part.Text("attrtype") != name.attribute) continue;
        LevelValue value = formatLevelValue(part["value"], name.isShare ? "percent" : part.Text("operate"));
        if (value.first == 0.0) return {};
        return name.text + value.text;
    }
    return {};
}

OptionalText AttributesText(const Table& params) {
    OptionalText text = AttributeChangeText(params);
    for (const auto& [place, part] : params.Sub("addattrlist").Entries())
        AppendText(text, AttributeChangeText(part.AsTable()));
    return text;
}

// Describes which units get a trigger: their race, side and kind.
std::string TriggerOwnersText(const Table& params) {
    std::string text = params.Has("race") ? GetDesc("soldierRace", params.Int("race")) : "";
    int64_t team = params.Int("team"), unit = params.Int("unittype");
    if (team == 2 && (unit == 1 || unit == 2)) text += "敌方";
    if (team == 1 || team == 2) text += unit == 1 ? "兵种" : unit == 2 ? "英雄" : "";
    return text;
}

OptionalText DescribeEffect(int id, std::vector<int> above);

OptionalText TriggerText(const Table& params, const std::vector<int>& above) {
    OptionalText text;
    if (params.Int("type") == 2) text = TriggerOwnersText(params);
    int id = static_cast<int>(params.Int("triggerid"));
    auto trigger = GetManager<BuffManager>().GetBuffTriggerTmpl(id);
    if (!trigger) throw script::Error(base::Format("there is no buff trigger %d", id));
    if (trigger->timing == battle::TRIG_TIMING::BEFORE_SKILL_USE) AppendText(text, "每行动一次", "");
    OptionalText effects;
    for (int effect : trigger->effectlist) AppendText(effects, DescribeEffect(effect, above));
    AppendText(text, effects, "");
    if (trigger->maxtimes > 0) AppendText(text, "(最多叠加" + std::to_string(trigger->maxtimes) + "次)", "");
    return text;
}

OptionalText DamageCorrectionText(const Table& params) {
    static constexpr std::pair<int, const char*> schools[] = {
        {2, "光明"}, {4, "黑暗"}, {8, "元素"}, {16, "精神"}};
    constexpr int every = 2 | 4 | 8 | 16, magic = 1;
    std::string text = params.Int("role") == 2 ? "受到" : "", operation = params.Text("optype");
    int type = static_cast<int>(params.Int("dmgtype"));
    for (const auto& [bit, name] : schools) {
        if ((type & every) == every || !(type & bit)) continue;
        text += name;
        break;
    }
    if (type & magic) text += "魔法";
    if (operation == "add" || operation == "multiply") text += "伤害" + PercentText(params["value"]);
    return text.empty() ? OptionalText() : text;
}

OptionalText SpecialParameterText(const Table& params) {
    std::string name = params.Text("name");
    if (name == battle::SP_PARAMS::SKILL_CRITICALPROB) return "技能暴击概率" + PercentText(params["value"]);
    if (name == battle::SP_PARAMS::BASE_SKILL_CRITICALPROB)
        return "普攻暴击概率" + PercentText(params["value"]);
    if (name == battle::SP_PARAMS::SKILL_PROB) return "技能释放概率" + PercentText(params["value"]);
    if (name == battle::SP_PARAMS::SKILL_COLDTIME)
        return "技能冷却时间" + formatLevelValue(params["value"], "second").text;
    return {};
}

OptionalText DamageToKindText(const Table& params) {
    std::string text = params.Int("role") == 1 ? "对" : params.Int("role") == 2 ? "被" : "";
    for (const auto& [key, value] : params.Sub("filter").Entries()) {
        std::string name = key.Text();
        if (name == "type") text += GetDesc("soldierType", value) + "兵种";
        if (name == "race") text += GetDesc("soldierRace", value) + "兵种";
        if (name == "grade") text += value.Int() == 1 ? "普通兵种" : value.Int() == 2 ? "精英兵种" : "";
    }
    script::Function share = params.Func("value");
    double first = share ? share(1).Number() : 0;
    if (first > 0) text += "伤害+" + HundredthText(first) + "%";
    return text;
}

OptionalText PursuitText(const Table& params) {
    if (params.Has("skillid")) return {};
    if (params.Has("probFunc")) return "追击概率" + PercentText(params["probFunc"]);
    return ChanceText("追击概率", params["prob"]);
}

// `above`: the effects whose triggers lead to this one. A cycle ends where it reaches one of them again.
OptionalText DescribeEffect(int id, std::vector<int> above) {
    if (std::find(above.begin(), above.end(), id) != above.end()) return {};
    above.push_back(id);
    battle::EffectTmplPtr effect = FindEffect(id);
    Table params = effect->table.Sub("params");
    switch (static_cast<BUFFDEFINES>(effect->type)) {
        case BUFFDEFINES::NORMAL_DAMAGE: return DamageText(params);
        case BUFFDEFINES::MODIFY_ATTR: return AttributesText(params);
        case BUFFDEFINES::TRIGGER: return TriggerText(params, above);
        case BUFFDEFINES::STREAK: return ChanceText("连击概率", params["prob"]);
        case BUFFDEFINES::CRITICAL:
            if (params.Func("times")) return "暴击伤害" + PercentText(params["times"]);
            return params.Func("prob") ? OptionalText() : ChanceText("暴击概率", params["prob"]);
        case BUFFDEFINES::DMG_CORRECT: return DamageCorrectionText(params);
        case BUFFDEFINES::SP_PARAMS: return SpecialParameterText(params);
        case BUFFDEFINES::DMG_BY_TARGET_TEMPLATE: return DamageToKindText(params);
        case BUFFDEFINES::DMG_REFLECTION: return "反伤比例" + PercentText(params["percent"]);
        case BUFFDEFINES::PURSUIT: return PursuitText(params);
        default: return {};
    }
}

}  // namespace

std::string stripMarkup(std::string text) {
    for (size_t open; (open = text.find('<')) != std::string::npos;) {
        size_t close = text.find('>', open);
        if (close == std::string::npos) break;
        text.erase(open, close - open + 1);
    }
    return text;
}

OptionalText describeBuff(int effect) { return DescribeEffect(effect, {}); }

std::string buildEffectDesc(const config::skill& skill) {
    OptionalText text;
    std::vector<int> rest;
    bool isActive = skill.type() == battle::SKILL_TYPE::ACTIVE;
    const config::skilltarget target = skill.target();
    if (isActive && target.type() == static_cast<int>(battle::TARGET_TYPE::RANDOM_ENEMY)) {
        double range = skill.range(), enemies = target.params().Number("enemynum");
        text = range < unlimitedRange ? "攻击自身" + Number(range) + "格内" : "攻击";
        *text += enemies >= allEnemies ? "所有敌人" : "随机" + Number(enemies) + "个敌人";
    }
    for (double id : skill.bufflist().Numbers()) {
        int effect = static_cast<int>(id);
        if (isActive && FindEffect(effect)->type == static_cast<int>(BUFFDEFINES::NORMAL_DAMAGE))
            AppendText(text, describeBuff(effect), "");
        else
            rest.push_back(effect);
    }
    for (int effect : rest) AppendText(text, describeBuff(effect));
    return text.value_or("");
}
