#include "app/views/soldier/uitinysoldierskill.h"

#include "app/controls/colorutil.h"
#include "app/controls/layoutlook.h"
#include "app/controls/markup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "battle/buff/magicnumber.h"
#include "config/skills.h"
#include "config/soldiers.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr float width = 539, textWidth = 408, lowest = 84, gap = 16;

struct SkillTexts {
    std::string description, needs;
    bool active;
};

SkillTexts TextsOf(const script::Value& soldier, const script::Table& row) {
    const config::soldierskill info = row.Sub("skInfo");
    const config::skill skill = Skills().GetSkillTmpl(info.skId());
    SkillTexts texts{GetDesc("{1}：{2}", skill.name(),
                             ApplyDesc(skill.desc(), {{"lv", 1}, {"magicNum", battle::GetNum(1)}})),
                     "", true};
    if (soldier["star"].Int() < row.Int("star"))
        return {texts.description, GetDesc("兵种升到{1}星后可开启", row["star"]), false};
    std::string items;
    for (const config::skillcondition& needed : info.condition().Rows()) {
        auto other = Soldiers().GetSoldierDataByTmplId(needed.soldier());
        bool met = other && other->star() >= needed.star();
        std::string item =
            GetDesc("{1}星", needed.star()) + Soldiers().GetSoldierTemplate(needed.soldier()).name();
        if (!items.empty()) items += ",";
        items += met ? item : "<font color='#ff0000'>" + item + "</font>";
        texts.active = texts.active && met;
    }
    if (!items.empty()) texts.needs = GetDesc("(激活条件：{1})", items);
    return texts;
}

float HeightOf(const std::string& text) {
    static auto measure = [] {
        auto rich = New<RichText>();
        rich->SetDefaults({.font = userFont, .fontSize = 16});
        rich->SetMaximumWidth(textWidth);
        return rich;
    }();
    measure->SetText(text);
    return measure->GetSize().height;
}

float HeightOf(const SkillTexts& texts) {
    float height = HeightOf(texts.description);
    if (!texts.needs.empty()) height += std::max(30.f, HeightOf(texts.needs));
    return std::max(height + 10, lowest) + gap;
}

}  // namespace

Size UITinySoldierSkill::CaculateSize(const script::Value& soldier, const script::Table& row) {
    return {width, HeightOf(TextsOf(soldier, row))};
}

void UITinySoldierSkill::Show(const script::Value& soldier, const script::Table& row, bool isLast) {
    SkillTexts texts = TextsOf(soldier, row);
    if (getResourceNode()->GetSize().height > 0) getResourceNode()->SetSize({width, HeightOf(texts)});
    const config::soldierskill info = row.Sub("skInfo");
    SetIcon(*skIcon, "skill/" + Skills().GetSkillTmpl(info.skId()).icon(), {.async = false});
    for (Node* text : {&*skDesc, &*activeDesc}) EnsureWrapWidth(*text, textWidth);
    skDesc->SetText(texts.description);
    activeDesc->SetText(texts.needs);
    activeDesc->SetVisible(!texts.needs.empty());
    GrayNode(*ndBg, !texts.active);
    GrayNode(*skDesc, !texts.active);
    imgLine->SetVisible(!isLast);
    PlaceBelowTexts();
}

// Moves the conditions below the description, unless the layout places them. If the layout doesn't set the
// row's height, also moves the separator line and the background down to the end of the texts.
void UITinySoldierSkill::PlaceBelowTexts() {
    const Node& row = *getResourceNode();
    const auto bottomOf = [&row](const RichText& text) { return row.ToLocal(text.ToWorld({})).y; };
    const auto moveBy = [](Node& node, float way) { node.SetPosition(node.Position() + Vec2{0, way}); };
    if (!IsPlacedByParent(*activeDesc))
        moveBy(*activeDesc, bottomOf(*skDesc) - bottomOf(*activeDesc) - activeDesc->Box().height);
    if (row.GetSize().height > 0) return;
    constexpr float leastNeeds = 30, below = 10, highest = -82;
    const float needs = activeDesc->IsVisible() ? std::max(activeDesc->Box().height, leastNeeds) : 0;
    const float line = std::min(bottomOf(*skDesc) - needs - below, highest),
                way = line - PositionIn(row, *imgLine).y;
    moveBy(*imgLine, way);
    moveBy(*ndBg, way);
}

namespace {
const ViewClass tinySoldierSkillView{
    "soldier.uitinysoldierskill", {.layout = "ui/soldier/solider_skill_node.csb"}, Make<UITinySoldierSkill>};
}
