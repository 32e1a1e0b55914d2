#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/fillwords.h"
#include "app/controls/hastytap.h"
#include "app/controls/popup.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/soldier/soldierentry.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/richtext.h"
#include "engine/scene.h"
#include "message/soldiers.h"
#include "rules/army/soldierprices.h"

using namespace engine;

namespace {

// Resets a soldier type to its first level or star and returns a part of the costs.
class UISoldierReset final : public ViewBase {
    struct Reward : Scope {
        Member<Node> ndIcon{*this, "ndIcon"}, itemQuality{*this, "itemQuality"};
        Member<Text> lbAmt{*this, "lbAmt"}, lbName{*this, "lbName"};
    };
    Member<RichText> lbDesc{*this, "lbDesc"};
    Members<Reward> dropList{*this, "dropList"};
    Member<Button> btClose{*this, "btClose"}, btReset{*this, "btReset"};

    void onCreate(CallArgs args) override {  // args: soldier, 1 to reset the level or 0 to reset the stars
        const script::Value& soldier = args[0];
        bool byLevel = args[1].Int() == 1;
        auto tmpl = TemplateOf(soldier);
        int64_t tmplId = soldier["tmplId"].Int();
        int64_t level = byLevel ? tmpl.initLv(1) : soldier["level"].Int(),
                star = byLevel ? soldier["star"].Int() : tmpl.initStar();
        SetLocalString(*lbDesc, Soldiers().GetSoldierLevelTag(tmplId, level), star);

        DropList back = ResetRefund(tmplId, soldier[byLevel ? "level" : "star"].Int(), byLevel);
        ShowInPlaces(dropList, back, [](Reward& slot, const Drop& drop) {
            SetDrop(drop, {&*slot.ndIcon, &*slot.lbAmt, &*slot.lbName, &*slot.itemQuality, true});
        });
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btReset->OnClick([this, tmplId, byLevel] {
            if (IsHastyTap()) return;
            AskServer(*this, request::Soldier_Reset{.tmplId = tmplId, .byLevel = byLevel}, [this] {
                FloatMsg("重置成功", true);
                CloseSecondaryView(*this);
            });
        });
        OpenSecondaryView(*this);
    }
};

const ViewClass soldierResetView{
    "soldier.uisoldierreset", {.layout = "ui/soldier/solider_reset.csb"}, Make<UISoldierReset>};

}  // namespace
