#include "app/views/academy/uiskillnode.h"

#include "app/controls/markup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/views/academy/skillentry.h"
#include "battle/buff/magicnumber.h"

void UISkillNode::Update(const script::Value& skill) {
    int quality = static_cast<int>(skill["quality"].Int());
    ShowSkillIcons(*nodeIcon, *schoolNode, skill);
    SetQuality(*spriteQuality, quality);
    labelName->SetText(skill["name"].Text());
    SetTextQuality(*labelName, quality);
    lbDesc->SetText(ApplyDesc(skill["desc"].Text(), {{"lv", 1}, {"magicNum", battle::GetNum(1)}}));
    bool forOneHero = skill["learnAmt"].Int() == 1, learned = skill["heroId"].Int() != 0;
    SetIcon(*nodeLabel, !forOneHero ? "" : learned ? "other/battle" : "other/recruit");
}

namespace {
const ViewClass skillNodeView{
    "academy.uiskillnode", {.layout = "ui/skill/skill_list_child.csb"}, Make<UISkillNode>};
}
