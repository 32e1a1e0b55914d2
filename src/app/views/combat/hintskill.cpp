#include "app/controls/hintbase.h"
#include "app/controls/markup.h"
#include "app/controls/qualityutil.h"
#include "battle/buff/magicnumber.h"
#include "config/skills.h"
#include "engine/richtext.h"
#include "rules/tables/localization.h"

namespace {

class HintSkill final : public HintBase {
    Member<engine::Text> labelSkillName{*this, "labelSkillName"}, lbActive{*this, "lbActive"};
    Member<engine::RichText> labelSkillDesc{*this, "labelSkillDesc"};

    void onCreate(CallArgs args) override {  // skill, level, whether the team's soldiers fully activate it
        const config::skill skill = args[0].AsTable();
        const std::string words = skill.desc();
        labelSkillName->SetText(GetDesc(skill.name()));
        SetTextQuality(*labelSkillName, skill.quality());
        labelSkillDesc->SetVisible(!words.empty());
        if (!words.empty())
            labelSkillDesc->SetText(
                ApplyDesc(GetDesc(words), {{"lv", args[1].Number(1)}, {"magicNum", battle::GetNum(1)}}));
        lbActive->SetVisible(args[2].IsTrue());
    }
};

const ViewClass hintSkillView{"combat.hintskill", {.layout = "ui/combat/hint_skill.csb"}, Make<HintSkill>};

}  // namespace
