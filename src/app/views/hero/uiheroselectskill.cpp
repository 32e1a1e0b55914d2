#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/musicutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/screenturn.h"
#include "app/controls/specialinits.h"
#include "app/controls/timelineutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/animationutil.h"
#include "app/views/hero/heroinfo.h"
#include "app/views/hero/herotalent.h"
#include "app/views/hero/skillslot.h"
#include "app/views/hero/uiherohead.h"
#include "base/format.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/richtext.h"
#include "engine/scene.h"
#include "message/heroes.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"
#include "rules/hero/heroattributes.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Shows what a new star brings: a choice between two skills, a new skill slot, or stronger talents.
class UIHeroSelectSkill final : public ViewBase {
    struct AttributeRow : Scope {
        Member<engine::Text> lbName{*this, "lbName"}, lbBefore{*this, "lbBefore"}, lbNow{*this, "lbNow"};
    };
    struct Offer : SkillSlot {
        Member<Node> imgChosen{*this, "imgChosen"};
    };
    Member<Widget> lyRoot{*this, "lyRoot"};
    Member<Node> ndHero{*this, "ndHero"}, ndStars{*this, "ndStars"};
    Members<AttributeRow> heroAttr{*this, "heroAttr"};
    Member<Node> ndSkill{*this, "ndSkill"}, ndSlot{*this, "ndSlot"}, ndTalent{*this, "ndTalent"},
        imgDescBg{*this, "imgDescBg"}, lbChoose{*this, "lbChoose"}, lbClose{*this, "lbClose"};
    Maybe<Node> ndCelebration{*this, "ndCelebration"};
    Members<Offer> skillCell{*this, "skillCell"};
    Member<RichText> lbSkillDesc{*this, "lbSkillDesc"};
    Member<engine::Text> lbName{*this, "lbName"}, lbSlot{*this, "lbSlot"}, lbTalent{*this, "lbTalent"};
    Members<HeroTalent> talent{*this, "talent"};

    HeroInfo hero;
    PtrTo<record::heroselectskill> choice;
    int64_t chosen = 0;

    void onCreate(CallArgs args) override {  // args: the hero's dataId
        const auto record = RecordArgument<record::hero>(args, 0);
        hero = HeroInfo(record);
        UpdateComponent(*this, "heroData", record);
        ShowAttributes();
        ShowGain();
        lyRoot->OnClick([this] { ConfirmAndClose(); });

        Node& scene = *TheEngine().RunningScene();
        scene.AddChild(Self(), 2);
        HoldScreen(*this);
        lyRoot->SetOpacity(0);
        lyRoot->Run(FadeIn(0.25));
        PlayTimeline(*this, "open", [] {});
        Celebrate(*ndCelebration, "rise");
        ShowHeroFigure(*ndHero, hero.tmpl());
        lbName->SetText(hero.tmpl().name());
        if (const NodePtr star = Find("lbStar")) AvoidOverlap(*star, *lbName);
        SetStar(*ndStars, hero.star());
        if (!ndStars->Children().empty()) AnimateNewStar(*ndStars->Children().back());
    }

    void ShowGain() {
        // The hero's new star can arrive before the record of the choice.
        const KeepCurrent kept(*this, [this] {
            if (!choice) ShowGain();
        });
        choice = OneRecord<record::heroselectskill>({.heroId = hero.id()});
        bool opensSlot = !choice && Heroes().GetSkillPosStarOpenTmpl(hero.quality(), hero.star());
        ndSkill->SetVisible(choice != nullptr);
        ndSlot->SetVisible(opensSlot);
        ndTalent->SetVisible(!choice && !opensSlot);
        if (choice) ShowOffers();
        SetLocalString(*lbSlot, hero.star());
        if (ndTalent->IsVisible()) ShowTalents();
    }

    // Animates the new star, which falls onto the hero from above.
    void AnimateNewStar(Node& star) {
        constexpr double falls = 0.3, rests = 0.12, afterRays = 0.6;
        const float scale = star.ScaleX();
        star.SetScale(scale * 7);
        star.SetOpacity(0);
        star.SetRotation(-150);
        star.Run(Sequence({Wait(afterRays),
                           Parallel({FadeIn(falls / 2),
                                     Eased(ScaleTo(falls, scale * 0.85f), Ease(Curve::Cubic, Direction::In)),
                                     RotateTo(falls, 0)}),
                           Call([] { PlayEffect("audio/sound/base/pop.mp3"); }), ScaleTo(rests, scale * 1.3f),
                           ScaleTo(rests, scale)}));
    }

    void ShowAttributes() {
        AttributeMap before = hero.Attributes(hero.star() - 1, hero.level()),
                     now = hero.Attributes(hero.star(), hero.level());
        for (int i = 1; i <= HideUnusedAndCountUsed(heroAttr, std::size(heroAttributes)); ++i) {
            const char* attribute = heroAttributes[i - 1];
            SetLocalString(*heroAttr[i].lbName, GetDesc(attribute));
            SetLocalString(*heroAttr[i].lbBefore, before[attribute]);
            SetLocalString(*heroAttr[i].lbNow, now[attribute]);
        }
    }

    int64_t OfferedSkill(int number) const { return number == 1 ? choice->tmplId1() : choice->tmplId2(); }

    void ShowOffers() {
        for (int number = 1; number <= skillCell.Count(); ++number) {
            if (const config::skill skill = Skills().GetSkillTmpl(OfferedSkill(number)))
                skillCell[number].Show(skill, 1, hero.ExtraSkillLevels(OfferedSkill(number)));
            skillCell[number].RootAs<Widget>().OnClick([this, number] { Choose(OfferedSkill(number)); });
        }
        Choose(OfferedSkill(1));
        lyRoot->MarkAsJustShown();
    }

    void Choose(int64_t skillId) {
        chosen = skillId;
        const config::skill skill = chosen ? Skills().GetSkillTmpl(chosen) : nullptr;
        for (int number = 1; number <= skillCell.Count(); ++number)
            skillCell[number].imgChosen->SetVisible(OfferedSkill(number) == chosen);
        for (Node* part : {&*imgDescBg, &*lbClose}) part->SetVisible(chosen != 0);
        lbChoose->SetVisible(chosen == 0);
        lbSkillDesc->SetText(skill ? SkillDescription(skill, 1 + hero.ExtraSkillLevels(chosen)) : "");
    }

    void ShowTalents() {
        int level = Heroes().GetTalentLv(hero.quality(), hero.star());
        auto roman = [](int number) { return GetDesc("romannum" + std::to_string(number)); };
        SetLocalString(*lbTalent, roman(Heroes().GetTalentLv(hero.quality(), hero.star() - 1)), roman(level));
        for (int place = 1; place <= talent.Count(); ++place) {
            auto skill = hero.TalentAt(place);
            talent[place].Root().SetVisible(skill.has_value());
            if (skill) talent[place].setTalent(skill, level);
        }
        CenterVisibleNodes(NodesOf(talent), {});
    }

    // Closes the view. If the server offers a choice, the player must make it first, unless it was already
    // made elsewhere.
    void ConfirmAndClose() {
        if (!choice || !GetRecord<record::heroselectskill>(choice->dataId())) return RemoveFromParent();
        if (!chosen) return FloatMsg("必须选一个技能", false);
        // The first skill is preselected. A quick tap on the button is ignored, since the player might not
        // have read the choice yet.
        if (chosen == OfferedSkill(1) && IsHastyAnswer()) return;
        AskServer(*this,
                  request::Hero_SelectSkill{.heroselectskillId = choice->dataId(), .skillTmplId = chosen},
                  [this] { RemoveFromParent(); });
    }
};

const ViewClass heroSelectSkillView{"hero.uiheroselectskill",
                                    {.layout = "ui/hero/hero_upstareffect.csb", .autoLayout = true},
                                    Make<UIHeroSelectSkill>};

}  // namespace
