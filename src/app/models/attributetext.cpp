#include "app/models/attributetext.h"

#include "app/controls/markup.h"
#include "base/format.h"
#include "battle/buff/magicnumber.h"
#include "config/skills.h"
#include "rules/army/skillmanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/bonussources.h"
#include "rules/tables/localization.h"

namespace {
const ManagerPart<ItemManager> itemTexts{
    nullptr, {{"GetEquipAttrTypeDescHtml", script::Method<&GetEquipAttrTypeDescHtml>}}};
}

AttrText::operator script::Results() const {
    if (text.empty()) return {};
    return description.empty() ? script::Results(text) : script::Results{text, description};
}

AttrText GetEquipAttrTypeDescHtml(int64_t type, int64_t param, double value) {
    if (type >= AttrEntry::Attack && type <= AttrEntry::Soldiers) {
        const std::string name = "<font color='#F7DF96'>" + GetDesc("equipAttrType", type) + "</font>";
        const auto plus = [](const std::string& what, const std::string& amount) -> AttrText {
            return {GetDesc("{1}<font color='#28EE28'>+{2}</font>", what, amount), ""};
        };
        if (param == AttrEntry::Percent) return plus(name, GetDesc("{1}%", value));
        if (param == AttrEntry::PerLevel)
            return plus(GetDesc("{1}成长", name), base::Format("%.1f", value / 1000));
        return plus(name, base::NumberText(value));
    }
    if (type != AttrEntry::Skill) return {};
    config::skill skill = Skills().GetSkillTmpl(param);
    if (!skill) return {};
    return {GetDesc("{1}<font color='#28EE28'>{2}级</font>", skill.name(), value),
            ApplyDesc(skill.desc(), {{"lv", value}, {"magicNum", battle::GetNum(value)}})};
}
