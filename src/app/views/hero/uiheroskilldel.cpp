#include "app/controls/component/listening.h"
#include "app/controls/component/secondaryview.h"
#include "app/controls/component/texthelpers.h"
#include "app/controls/message/messagedelegate.h"
#include "app/views/base/modelinits.h"
#include "engine/widget.h"
#include "rules/army/skillmanager.h"
#include "rules/economy/costmgr.h"
#include "rules/hero/heromanager.h"

using namespace engine;

namespace {

// Forgets a skill after showing what comes back.
class UIHeroSkillDel final : public ViewBase {
    Member<Node> ndReturns{*this, "ndReturns"};
    Member<Widget> btCancel{*this, "btCancel"}, btSure{*this, "btSure"};

    void onCreate(CallArgs args) override {  // parent, the hero's dataId, the place, the learned skill, what follows
        int64_t heroId = args[1].Int(), pos = args[2].Int();
        script::Table skill = Skills().GetSkillTmpl(args[3]["tmplId"].Int());
        ShowCostRow(*ndReturns, Heroes().GetSkillUpgradeRevertCost(skill, args[3]["level"].Int()),
                    {.checksColour = false, .noHint = true});
        btCancel->OnClick([this] { CloseSecondaryView(*this); });
        btSure->OnClick([this, heroId, pos, done = args[4].AsFunction()] {
            MsgDelegate.SendSimpleWaitingMsg(MSG_TAG::Hero_LearnSkill, {heroId, pos, 0}, true,
                                             SafeAckFunc(*this, [this, done](const TqrNetMsg& reply) {
                                                 if (!reply.ReadString().empty()) return;
                                                 CloseSecondaryView(*this);
                                                 if (done) done();
                                             }));
        });
        OpenSecondaryView(args[0].Need<Node>(), *this, ClosesOutside(*this));
    }
};

const ViewClass view{"hero.uiheroskilldel", {.layout = "ui/hero/hero_skill_del.csb"}, Make<UIHeroSkillDel>};

}  // namespace
