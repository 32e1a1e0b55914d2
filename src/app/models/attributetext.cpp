// Attributes of equipment as rich texts.
#include "app/controls/markup.h"
#include "base/format.h"
#include "battle/buff/magicnumber.h"
#include "rules/army/skillmanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

ItemManager::AttrText ItemManager::GetEquipAttrTypeDescHtml(int64_t type, int64_t param, double value) {
    static const std::string gold = "<font color='#F7DF96'>", green = "<font color='#28EE28'>",
                             end = "</font>";
    if (type >= 1 && type <= 4) {
        std::string name = gold + GetDesc("equipAttrType", type) + end;
        if (param == 1) return {name + green + "+" + GetDesc("{1}%", value) + end, ""};
        if (param == 2)
            return {GetDesc("{1}成长", name) + green + "+" + base::Format("%.1f", value / 1000) + end, ""};
        return {name + green + "+" + base::NumberText(value) + end, ""};
    }
    if (type != 10) return {};
    script::Table skill = Skills().GetSkillTmpl(param);
    if (!skill) return {};
    return {GetDesc("{1}<font color='#28EE28'>{2}级</font>", skill.Text("name"), value),
            ApplyDesc(skill.Text("desc"), {{"lv", value}, {"magicNum", battle::GetNum(value)}})};
}
