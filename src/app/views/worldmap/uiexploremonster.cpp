#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "config/lands.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/world.h"
#include "rules/clock/servertime.h"
#include "rules/world/buildingmanager.h"

using namespace engine;

namespace {

// A monster at a place of the explored map, and when it can be fought again.
class UIExploreMonster final : public ViewBase {
    Member<Node> ndhead{*this, "ndhead"}, lyFirstBlood{*this, "lyFirstBlood"},
        lbdeaddesc{*this, "lbdeaddesc"}, lbcankill{*this, "lbcankill"};
    Member<Text> lbdeadtime{*this, "lbdeadtime"};

    // args: building, picture of the head, time until which the monster is dead.
    void onCreate(CallArgs args) override {
        const int64_t id = args[0].Int(), deadTime = args[2].Int();
        const config::landplace building = Buildings().GetBuildingTmpl(id);
        SetIcon(*ndhead, "head/" + args[1].Text());
        lyFirstBlood->SetVisible(building && !OneRecord<record::mapMonster>({.tmplId = id}) &&
                                 building.Has("firstDropList"));
        const bool mayFight = Buildings().FightsLeft(building).value_or(1) > 0,
                   isDead = deadTime > ServerTime();
        Show(mayFight && isDead, mayFight && !isDead);
        if (mayFight && isDead) SetTimeCountDown(*lbdeadtime, {}, deadTime, [this] { Show(false, true); });
    }
    void Show(bool waits, bool canFight) {
        lbdeaddesc->SetVisible(waits);
        lbdeadtime->SetVisible(waits);
        lbcankill->SetVisible(canFight);
    }
};

const ViewClass exploreMonsterView{"worldmap.uiexploremonster",
                                   {.layout = "ui/campaign_battle/nation/holycity_minimap_node.csb"},
                                   Make<UIExploreMonster>};

}  // namespace
