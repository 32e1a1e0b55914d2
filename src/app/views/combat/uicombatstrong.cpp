#include "app/views/combat/waystogrow.h"
#include "engine/scrollview.h"
#include "packages/mvc/viewbase.h"

using namespace engine;

namespace {

// Ways to raise soldiers or heroes; first those that lag behind the enemy's.
class UICombatStrong final : public ViewBase {
    struct Tab : Scope {
        Member<Node> tuijian{*this, "tuijian"};
    };
    Members<Tab> btTab{*this, "btTab"};
    Member<ScrollView> scroll{*this, "ScrollView"};

    void onCreate(CallArgs args) override {  // 1 for soldiers or 2 for heroes, own and enemy values
        const std::vector<WayToGrow> ways =
            FindWaysToGrow(args[0].Int() == 1 ? "isSoldier" : "isHero", args[1].AsTable(), args[2].AsTable());
        std::vector<Vec2> places;
        for (Tab& tab : btTab) {
            places.push_back(tab.Root().Position());
            tab.Root().SetVisible(false);
        }
        for (size_t i = 0; i < ways.size(); ++i) {
            Tab& tab = btTab[ways[i].number];
            tab.Root().SetVisible(true);
            tab.Root().SetPosition(places[i]);
            tab.tuijian->SetVisible(ways[i].recommended);
            BindWay(tab.RootAs<Button>(), ways[i]);
        }
        if (ways.size() < places.size())
            scroll->SetInnerSize({places[ways.size()].x - places[0].x - 10, scroll->GetSize().height});
    }
};

const ViewClass combatStrongView{
    "combat.uicombatstrong", {.layout = "ui/combat/single_strong.csb", .popup = true}, Make<UICombatStrong>};

}  // namespace
