#include "app/views/bag/equiptexts.h"

#include "app/controls/markup.h"
#include "app/models/attributetext.h"
#include "base/text.h"
#include "config/equipment.h"
#include "rules/tables/localization.h"

namespace {

std::string GreenToWhite(std::string text) {
    base::ReplaceAll(text, "<font color='#28EE28'>", "<font color='#FFFFFF'>");
    return text;
}

bool IsLucky(const config::extraattribute& tmpl, double value) { return value == tmpl.attrValueSpe(); }
std::string WithLuckMark(const std::string& text, bool lucky) {
    return lucky ? text + GetDesc("<font color='#FFFF00'>（幸运）</font>") : GreenToWhite(text);
}
auto ExtraAttributeTexts(const config::extraattribute& tmpl, double value) {
    return GetEquipAttrTypeDescHtml(tmpl.attrType(), tmpl.attrParam(), value);
}

}  // namespace

std::string AttributeText(const config::equipmentattribute& entry) {
    return GetEquipAttrTypeDescHtml(entry.type(), entry.param(), entry.value()).text;
}

std::string FullAttributeText(const config::equipmentattribute& entry) {
    auto [text, description] = GetEquipAttrTypeDescHtml(entry.type(), entry.param(), entry.value());
    return GreenToWhite(description.empty() ? text : GetDesc("{1}，{2}", text, description));
}

std::string PlainAttributeText(const config::equipmentattribute& entry) {
    auto [text, description] = GetEquipAttrTypeDescHtml(entry.type(), entry.param(), entry.value());
    return GreenToWhite(description.empty() ? text : description);
}

std::string SetBonusText(const script::Table& bonus) {
    if (std::string text = bonus.Text("desc"); !text.empty()) return ApplyDesc(text);
    std::string all;
    for (int i = 1; i <= bonus.Length(); ++i) {
        if (i > 1) all += "<font color='#FFFFFF'>" + GetDesc("，") + "</font>";
        all += AttributeText(bonus.Sub(i));
    }
    return all;
}

ExtraAttribute ReadExtraAttribute(const config::extraattribute& tmpl, double value) {
    auto [text, description] = ExtraAttributeTexts(tmpl, value);
    const bool lucky = IsLucky(tmpl, value);
    return {WithLuckMark(text, lucky), description, lucky};
}

std::string ExtraAttributeText(const config::extraattribute& tmpl, double value) {
    auto [text, description] = ExtraAttributeTexts(tmpl, value);
    return WithLuckMark(description.empty() ? text : GetDesc("{1}，{2}", text, description),
                        IsLucky(tmpl, value));
}
