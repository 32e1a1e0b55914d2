#include "app/views/hint/hintsoldier.h"

#include <ranges>

#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/fillwords.h"
#include "app/controls/hintbase.h"
#include "app/controls/layoutlook.h"
#include "app/controls/markup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/models/screens.h"
#include "battle/buff/magicnumber.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "config/soldiers.h"
#include "engine/button.h"
#include "engine/grid.h"
#include "engine/richtext.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/city/citymgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

std::string SkillText(const config::skill& skill, double level, double magicLevel) {
    return ApplyDesc(skill.desc(), {{"lv", level}, {"magicNum", battle::GetNum(magicLevel)}});
}

class HintSoldier final : public HintBase {
    struct Attribute : Scope {
        Member<Text> attrVal{*this, "attrVal"};
    };
    struct Train : Scope {
        Maybe<Button> btnTrain{*this, "btnTrain"}, btnUpgrade{*this, "btnUpgrade"};
    };
    Member<Text> labelName{*this, "labelName"}, labelLv{*this, "labelLv"};
    Members<Node> sprStar{*this, "sprStar"};
    Members<Attribute> nodeAttr{*this, "nodeAttr"};
    Members<Train> nodeTrain{*this, "nodeTrain"};
    Member<Node> panelSkill{*this, "panelSkill"}, exclamation{*this, "exclamation"};
    Member<Node> ndSkillMatch{*this, "ndSkillMatch"}, ndSkillIcon{*this, "ndSkillIcon"};
    Member<RichText> lbSkillDesc{*this, "lbSkillDesc"};

    void onCreate(CallArgs args) override {  // args: the fields of SoldierHint in their order
        const script::Value& soldier = args[0];
        if (soldier.IsNil()) return;
        int64_t tmplId = soldier["tmplId"].Int();
        bool isMonster = args[1].IsTrue();
        int level = static_cast<int>(soldier["level"].Int());
        auto tmpl = Soldiers().GetSoldierTemplate(tmplId);
        auto own = Soldiers().GetSoldierDataByTmplId(tmplId);
        int star = static_cast<int>(soldier["star"].Int(own ? own->star() : 0));

        labelName->SetText(tmpl.name());
        labelLv->SetText(Soldiers().GetSoldierLevelTag(tmplId, level));
        AvoidOverlap(*labelLv, *labelName);
        for (int i = 1; i <= sprStar.Count(); ++i) {
            sprStar[i].SetVisible(i <= star);
            AvoidOverlap(sprStar[i], i > 1 ? sprStar[i - 1] : *labelLv);
        }
        ShowAttributes(tmpl, Soldiers().GetSoldierAttrs(tmplId, star, level, !isMonster));
        ShowSkills(tmpl, Soldiers().GetSoldierActiveSkills(tmplId, star, isMonster));
        exclamation->SetVisible(!isMonster && City().GetChurchSoldierLv() < level);
        int shown = isMonster || !args[2].IsTrue() ? 0 : args[3].Int() == 1 ? 2 : 1;
        for (int i = 1; i <= nodeTrain.Count(); ++i) {
            nodeTrain[i].Root().SetVisible(i == shown);
            BindButtons(nodeTrain[i], own);
        }
        ShowMatchWithHero(args[4], tmpl, level, star);
    }

    void ShowAttributes(const config::soldiertype& tmpl, const AttributeMap& attributes) {
        auto number = [&](const char* name) { return script::Value(attributes[name]).Text(); };
        std::string texts[] = {number("hp"),
                               number("attack"),
                               number("defence"),
                               number("dmgMin") + "-" + number("dmgMax"),
                               GetDesc("soldierRace", tmpl.race()),
                               GetDesc("soldierType", tmpl.type()),
                               GetDesc("soldierRange", tmpl.range()),
                               GetDesc("soldierSpeed", attributes["speed"])};
        for (int i = 1; i <= std::min(nodeAttr.Count(), 8); ++i) nodeAttr[i].attrVal->SetText(texts[i - 1]);
    }

    // Returns the skills that every soldier of the type has. The template lists them under negative keys.
    static std::set<int64_t> BaseSkills(const config::soldiertype& tmpl) {
        std::set<int64_t> skills;
        for (const script::Entry& entry : tmpl.skills().Entries()) {
            if (entry.key.Number() >= 0) continue;
            const config::soldierskill skill = entry.value.AsTable();
            if (skill.Has("skId")) skills.insert(skill.skId());
            for (const script::Table& form : skill.Rows()) skills.insert(config::soldierskill(form).skId());
        }
        return skills;
    }
    void ShowSkills(const config::soldiertype& tmpl, const std::vector<SoldierManager::Skill>& skills) {
        const std::set<int64_t> base = BaseSkills(tmpl);
        const float width = panelSkill->GetSize().width;
        const auto column = New<Grid>();  // grows from the panel's lower edge
        column->SetAnchor({0, 0});
        column->SetColumns(1);
        column->SetAlign({0, 0.5f});
        column->SetGap({0, 5});
        // The first skill is at the bottom.
        for (const auto& [id, skillLevel] : std::views::reverse(skills)) {
            if (base.contains(id)) continue;
            const config::skill skill = Skills().GetSkillTmpl(id);
            auto text = New<RichText>();
            text->SetMaximumWidth(width > 0 ? width : 440);
            text->SetDefaults({.font = userFont, .fontSize = 18});
            text->SetText(GetDesc("{1}：{2}", skill.name(),
                                  SkillText(skill, skillLevel ? static_cast<double>(skillLevel) : 1, 1)));
            column->AddChild(text);
        }
        panelSkill->AddChild(column);
        panelSkill->SetVisible(!column->Children().empty());
    }

    void BindButtons(Train& train, const PtrTo<record::soldier>& own) {
        if (train.btnTrain)
            train.btnTrain->OnClick([this, own] {
                if (!own) return FloatMsg(GetDesc("该兵种尚未开启"), false);
                if (City().LevelOfFunc(CityMgr::BuildingFunc_Soldier) <= 0)
                    return FloatMsg(GetDesc("尚未建造兵营，无法训练"), false);
                HideHint();
                PopUp("soldier.uisoldierrecruit", {own});
            });
        if (train.btnUpgrade && own)
            train.btnUpgrade->OnClick([this] {
                HideHint();
                PopUp("team.uiteamveteran");
            });
    }

    void ShowMatchWithHero(const script::Value& hero, const config::soldiertype& tmpl, int level, int star) {
        const config::skill match =
            hero.IsNil() ? nullptr : Soldiers().GetMatchingTalent(hero, tmpl, level, star);
        ndSkillMatch->SetVisible(static_cast<bool>(match));
        if (!match) return;
        const config::hero heroTmpl = Heroes().GetHeroTemplate(hero["tmplId"].Int());
        int talent = Heroes().GetTalentLv(heroTmpl.quality(), static_cast<int>(hero["star"].Int()));
        SetIcon(*ndSkillIcon, "skill/" + match.icon() + "b");
        EnsureWrapWidth(*lbSkillDesc);
        SetLocalString(*lbSkillDesc, heroTmpl.name(), SkillText(match, talent, talent));
    }
};

const ViewClass hintSoldierView{
    "hint.hintsoldier", {.layout = "ui/soldier/hint_soldier.csb"}, Make<HintSoldier>};

}  // namespace
