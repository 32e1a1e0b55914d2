#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/markup.h"
#include "app/controls/qualityutil.h"
#include "battle/buff/magicnumber.h"
#include "config/heroes.h"
#include "engine/richtext.h"
#include "record/army.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

namespace {

class HintSkill final : public HintBase {
    Member<engine::Text> labelSkillName{*this, "labelSkillName"}, labelLearnLimit{*this, "labelLearnLimit"};
    Member<engine::RichText> labelSkillDesc{*this, "labelSkillDesc"};

    void onCreate(CallArgs args) override {  // args: skill, level
        const script::Value& skill = args[0];
        double level = args[1].Number(1);
        labelSkillName->SetText(skill["name"].Text());
        SetTextQuality(*labelSkillName, skill["quality"].Int());
        labelSkillDesc->SetText(
            ApplyDesc(skill["desc"].Text(), {{"lv", level}, {"magicNum", battle::GetNum(level)}}));
        labelLearnLimit->SetVisible(skill["learnAmt"].Int() == 1);  // only one hero can learn it
        if (!labelLearnLimit->IsVisible()) return;
        int64_t heroId = skill["heroId"].Int();
        auto learner = heroId ? GetRecord<record::hero>(heroId) : nullptr;
        std::string name = learner ? Heroes().GetHeroTemplate(learner->tmplId()).name() : "";
        SetLocalString(*labelLearnLimit, learner ? "(" + name + GetDesc("已学") + ")" : "");
    }
};

const ViewClass hintSkillView{"hint.hintskill", {.layout = "ui/skill/hint_skill.csb"}, Make<HintSkill>};

}  // namespace
