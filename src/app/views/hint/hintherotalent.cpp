#include "app/controls/hintbase.h"
#include "app/controls/markup.h"
#include "app/controls/rowplaces.h"
#include "battle/buff/magicnumber.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "rules/tables/localization.h"

namespace {

class HintHeroTalent final : public HintBase {
    Member<engine::Text> skName{*this, "skName"}, skLevel{*this, "skLevel"};
    Member<engine::RichText> skDesc{*this, "skDesc"};
    void onCreate(CallArgs args) override {  // args: skill template, talent level
        int level = static_cast<int>(args[1].Int(1));
        skName->SetText(args[0]["name"].Text());
        skLevel->SetVisible(level > 1);
        if (level > 1) skLevel->SetText(GetDesc("romannum" + std::to_string(level)));
        PlaceAfter(*skLevel, *skName);
        skDesc->SetText(
            ApplyDesc(args[0]["desc"].Text(), {{"lv", level}, {"magicNum", battle::GetNum(level)}}));
    }
};

const ViewClass hintHeroTalentView{
    "hint.hintherotalent", {.layout = "ui/hero/hint_hero_talent.csb"}, Make<HintHeroTalent>};

}  // namespace
