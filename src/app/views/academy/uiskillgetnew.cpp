#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/qualityutil.h"
#include "app/controls/usedup.h"
#include "app/views/academy/skillentry.h"
#include "app/views/hero/skillslot.h"
#include "app/views/hero/uiherohead.h"
#include "config/skills.h"
#include "engine/richtext.h"
#include "message/heroes.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"

using namespace engine;

namespace {

// Popup for starting a research by sacrificing a hero with a skill that the academy doesn't know yet.
class UISkillGetNew final : public ViewBase {
    Member<Node> consumHero{*this, "consumHero"}, panelHeroList{*this, "panelHeroList"},
        skillBg{*this, "skillBg"}, skillQuality{*this, "skillQuality"}, skillIcon{*this, "skillIcon"},
        schoolNode{*this, "schoolNode"};
    Maybe<Node> lbChoose{*this, "lbChoose"};
    Member<engine::Text> skillName{*this, "skillName"}, schoolName{*this, "schoolName"};
    Member<RichText> skillDesc{*this, "skillDesc"};
    Member<Widget> buttonGetNew{*this, "buttonGetNew"};

    PtrTo<record::hero> hero;  // the selected hero, or null
    int64_t skillId = 0;
    std::shared_ptr<UIHeroHead> head;
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        head = AddHeroHead(*consumHero);
        list = AddHeroRow(*panelHeroList,
                          {.isChosen = [this](const PtrTo<record::hero>& other) { return other == hero; },
                           .isGray =
                               [this](const PtrTo<record::hero>& other) {
                                   return other == hero || !Skills().GetHeroNewSkill(other->dataId());
                               },
                           .touched = [this](const PtrTo<record::hero>& other) { ToggleHero(other); }});
        buttonGetNew->OnClick([this] { Research(); });
        Rebuild();
    }

    // Lists the heroes: first those with a skill that is new to the academy, from weakest to strongest, then
    // the others.
    void Rebuild() {
        const KeepCurrent kept(*this, [this] { Rebuild(); });
        ListRows rows;
        bool stays = false;
        for (const auto& other : HeroesWithoutTeam()) {
            bool teaches = Skills().GetHeroNewSkill(other->dataId()) != 0;
            rows.insert(teaches ? rows.begin() : rows.end(), other);
            stays = stays || (teaches && other == hero);
        }
        list->UpdateData(rows);
        ChooseHero(stays ? hero : nullptr);
    }

    void ToggleHero(const PtrTo<record::hero>& other) {
        if (other == hero) return ChooseHero(nullptr);
        if (!Skills().GetHeroNewSkill(other->dataId())) return FloatMsg("该英雄没有可以拆解的新技能", false);
        ChooseHero(other);
    }

    void ChooseHero(const PtrTo<record::hero>& other) {
        hero = other;
        skillId = hero ? Skills().GetHeroNewSkill(hero->dataId()) : 0;
        for (int i = 0; i < static_cast<int>(list->Rows().size()); ++i) list->RefreshRow(i);
        buttonGetNew->SetEnabled(hero != nullptr);
        GrayNode(*buttonGetNew, !hero);
        if (hero)
            head->Update(hero, {.onClick = [this] { ChooseHero(nullptr); }, .removable = true});
        else
            head->Update(nullptr);
        const config::skill skill = hero ? Skills().GetSkillTmpl(skillId) : nullptr;
        skillBg->SetVisible(bool(skill));
        lbChoose->SetVisible(!skill);
        if (!skill) return;
        skillName->SetText(skill.name());
        SetTextQuality(*skillName, skill.quality());
        SetQuality(*skillQuality, skill.quality());
        skillDesc->SetText(SkillDescription(skill, 1));
        ShowSkillIcons(*skillIcon, *schoolNode, skill);
        schoolName->SetText(Skills().GetSchoolName(skill.school()));
    }

    void Research() {
        if (!hero || IsHastyTap()) return;
        const request::Hero_HeroSacrifice request{.skillTmplId = skillId, .heroIds = {hero->dataId()}};
        ChooseHero(nullptr);
        ExpectRecordChange("hero");
        AskServer(*this, request, [this] { CloseSecondaryView(*this); });
    }
};

const ViewClass skillGetNewView{
    "academy.uiskillgetnew", {.layout = "ui/skill/skill_getnew.csb", .popup = true}, Make<UISkillGetNew>};

}  // namespace
