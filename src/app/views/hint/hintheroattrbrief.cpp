#include "app/controls/hintbase.h"
#include "engine/text.h"
#include "rules/tables/localization.h"

namespace {

class HintHeroAttrBrief final : public HintBase {
    Member<engine::Text> attrDesc{*this, "attrDesc"};
    // Args: an attribute such as "攻击".
    void onCreate(CallArgs args) override { attrDesc->SetText(GetDesc(args[0].Text() + "描述")); }
};

const ViewClass hintHeroAttrBriefView{
    "hint.hintheroattrbrief", {.layout = "ui/hero/hint_hero_attrbrief.csb"}, Make<HintHeroAttrBrief>};

}  // namespace
