#include "app/controls/binding.h"
#include "app/controls/markup.h"
#include "app/controls/musicutil.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/soldierwidgets.h"
#include "app/views/soldier/soldierentry.h"
#include "app/views/soldier/soldierlook.h"
#include "config/skills.h"
#include "record/army.h"

using namespace engine;
using script::Value;

namespace {

// Celebrates a new star or level of a soldier type. A touch closes it when everything has been shown.
class UISoldierUpEffect final : public ViewBase {
    struct Attribute : Scope {
        Member<Text> attrVal{*this, "attrVal"};
    };
    Members<Particles> particle{*this, "particle"};
    Member<Node> touchNode{*this, "touchNode"}, nodeIcon{*this, "nodeIcon"};
    Maybe<Node> ndSoldier{*this, "ndSoldier"};
    Maybe<Node> ndCelebration{*this, "ndCelebration"};
    Member<Text> soldierStar{*this, "soldierStar"}, featDesc{*this, "featDesc"},
        soldierLv{*this, "soldierLv"};
    Members<Attribute> soldierAttr{*this, "soldierAttr"};
    bool closable = false;

    void onCreate(CallArgs args) override {  // args: dataId of the type, RaisedBy
        auto soldier = GetRecord<record::soldier>(args[0].Int());
        bool byStar = args[1].Int() == static_cast<int>(RaisedBy::Star);
        SetScreenTouch(
            [this] {
                if (closable) RemoveFromParent();
            },
            touchNode->Self());
        if (!soldier) {
            closable = true;
            return;
        }
        SetSimpleSkeleton(*ndSoldier, "skeleton/soldier/" + TemplateOf(soldier).resid())->Play("cheer", true);
        // The sound of a new star has already been played.
        Celebrate(*ndCelebration, "rise", nullptr, !byStar);
        if (byStar)
            ShowStar(soldier);
        else
            ShowLevel(soldier);
        PlayCelebration(*this, particle, byStar ? "upstar" : "uplv", [this] { closable = true; });
    }

    void ShowStar(const PtrTo<record::soldier>& soldier) {
        soldierStar->SetText(std::to_string(soldier->star()));
        const config::skill skill = SkillOfStar(soldier, soldier->star());
        if (!skill) return;
        SetIcon(*nodeIcon, "skill/" + skill.icon());
        featDesc->SetText(skill.name());
    }

    void ShowLevel(const PtrTo<record::soldier>& soldier) {
        SetSoldierLevelTag(soldier->tmplId(), soldier->level(), {.whole = &*soldierLv});
        std::vector<std::string> gains = SoldierGainTexts(soldier);
        for (int i = 1; i <= HideUnusedAndCountUsed(soldierAttr, gains.size()); ++i)
            SetLocalString(*soldierAttr[i].attrVal, gains[static_cast<size_t>(i - 1)]);
    }
};

const ViewClass soldierUpEffectView{"soldier.uisoldierupeffect",
                                    {.layout = "ui/soldier/soldier_upeffect.csb", .autoLayout = true},
                                    Make<UISoldierUpEffect>};

}  // namespace
