#include "app/controls/askserver.h"
#include "app/controls/hastytap.h"
#include "app/controls/popup.h"
#include "app/views/base/modelinits.h"
#include "config/skills.h"
#include "engine/widget.h"
#include "message/heroes.h"
#include "rules/army/skillmanager.h"
#include "rules/economy/costmgr.h"
#include "rules/hero/heromanager.h"

using namespace engine;

namespace {

// Forgets a skill. Shows first what the player gets back.
class UIHeroSkillDel final : public ViewBase {
    Member<Node> ndReturns{*this, "ndReturns"};
    Member<Widget> btCancel{*this, "btCancel"}, btSure{*this, "btSure"};

    void onCreate(CallArgs args) override {  // args: the hero's dataId, the slot, the learned skill, callback
        int64_t heroId = args[0].Int(), pos = args[1].Int();
        const config::skill skill = Skills().GetSkillTmpl(args[2]["tmplId"].Int());
        ShowCostRow(*ndReturns, Heroes().GetSkillUpgradeRevertCost(skill, args[2]["level"].Int()),
                    {.checksColour = false, .noHint = true});
        btCancel->OnClick([this] { CloseSecondaryView(*this); });
        btSure->OnClick([this, heroId, pos, done = args[3].AsFunction()] {
            if (IsHastyTap()) return;
            AskServer(*this, request::Hero_LearnSkill{.heroId = heroId, .pos = pos, .skillTmplId = 0},
                      [this, done] {
                          CloseSecondaryView(*this);
                          if (done) done();
                      });
        });
    }
};

const ViewClass heroSkillDelView{
    "hero.uiheroskilldel", {.layout = "ui/hero/hero_skill_del.csb", .popup = true}, Make<UIHeroSkillDel>};

}  // namespace
