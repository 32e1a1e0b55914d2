#include "app/controls/hintbase.h"
#include "engine/text.h"
#include "rules/tables/localization.h"

namespace {

class HintHeroAttrDetail final : public HintBase {
    Member<engine::Text> attrName{*this, "attrName"}, attrDesc{*this, "attrDesc"},
        growDesc{*this, "growDesc"};
    void onCreate(CallArgs args) override {  // args: an attribute such as "攻击"
        std::string attribute = args[0].Text();
        attrName->SetText(GetDesc(attribute));
        attrDesc->SetText(GetDesc(attribute + "描述"));
        growDesc->SetText(GetDesc(attribute + "成长描述"));
    }
};

const ViewClass hintHeroAttrDetailView{
    "hint.hintheroattrdetail", {.layout = "ui/hero/hint_hero_attrdetail.csb"}, Make<HintHeroAttrDetail>};

}  // namespace
