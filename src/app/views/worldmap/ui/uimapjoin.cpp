#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/layoutlook.h"
#include "app/controls/musicutil.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/pressaction.h"
#include "app/views/base/modelinits.h"
#include "app/views/base/soldierwidgets.h"
#include "app/views/hero/starrows.h"
#include "app/views/hero/uiherohead.h"
#include "engine/engine.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

int64_t LevelOf(const Drop& drop) { return std::max<int64_t>(1, GetSubDropType(drop.type)); }

class UIMapJoinNode final : public ViewBase {
    Member<Widget> bgContainer{*this, "bgContainer"};
    Member<Node> iconNode{*this, "iconNode"}, sprNew{*this, "sprNew"};
    Maybe<Node> sprDot{*this, "sprDot"};
    Members<Node> cardBg{*this, "cardBg"};
    Members<Image> nodeStar{*this, "nodeStar"};
    Member<Text> soldierLevel{*this, "soldierLevel"}, labelAmount{*this, "labelAmount"};
    Maybe<Text> lbSubLevel{*this, "lbSubLevel"};
    SoldierStar stars;

    void onCreate(CallArgs) override {
        AddPressFeedback(*bgContainer);
        stars = SoldierStar(StarsOf(nodeStar));
    }

  public:
    void onUpdate(const Drop& soldier, bool isNew) {
        const auto tmpl = Soldiers().GetSoldierTemplate(soldier.param);
        SetIcon(*iconNode, "head/" + tmpl.resid(), {.async = false});
        SetSoldierLevelTag(soldier.param, LevelOf(soldier), {&*soldierLevel, &*lbSubLevel});
        if (UsesNewDesign(*bgContainer)) cardBg.ShowOnly(tmpl.grade(1));
        stars.setStar(0);
        SetLocalString(*labelAmount, tmpl.name(), soldier.amount);
        sprDot->SetVisible(false);
        sprNew->SetVisible(isNew);
    }
};

// Shows the hero or the soldiers who have joined the player.
class UIMapJoin final : public ViewBase {
    static constexpr size_t most = 5;
    Member<Text> title{*this, "title"};
    Member<Node> ndItem{*this, "ndItem"}, ndItemSpace{*this, "ndItemSpace"};
    Member<Widget> btnClose{*this, "btnClose"};

    void onCreate(CallArgs args) override {  // args: rewards
        std::optional<Drop> hero;
        DropList soldiers, gifts;
        for (const Drop& drop : ReadDrops(args[0].AsTable())) {
            const int64_t kind = drop.type & 0xff;
            if (kind == DROP_TYPE::Hero)
                hero = drop;
            else
                (kind == DROP_TYPE::Soldier || kind == DROP_TYPE::TeamSoldier ? soldiers : gifts)
                    .push_back(drop);
        }
        const bool isGift = !hero && soldiers.empty() && !gifts.empty();
        title->SetText(GetDesc(hero     ? "一位英雄决定追随你"
                               : isGift ? "他送给你一份礼物"
                                        : "一些士兵决定追随你"));
        if (hero)
            AddHeroHead(*ndItem, 1, 0.5f)
                ->Update(
                    script::Table::New({{"tmplId", hero->param}, {"level", LevelOf(*hero)}, {"star", 0}}));
        else if (isGift)
            ShowDropRow(*ndItem, gifts);
        else
            ShowSoldiers(soldiers);
        btnClose->OnClick([this] { Close(); });
        OpenSecondaryView(*this, {.onTouchOutside = [this] { Close(); }, .anyTouch = true});
    }

    void ShowSoldiers(DropList soldiers) {
        if (soldiers.size() > most) soldiers.resize(most);
        const float step = OffsetBetween(*ndItem, *ndItemSpace).x;
        for (size_t i = 0; i < soldiers.size(); ++i) {
            auto card = AppStatic->createViewAs<UIMapJoinNode>("worldmap.ui.uimapjoinnode");
            card->SetPosition(step * (static_cast<float>(i) - static_cast<float>(soldiers.size() - 1) / 2),
                              0);
            FindOrAddCenterNode(*ndItem).AddChild(card);
            card->onUpdate(soldiers[i], false);
        }
    }

    void Close() {
        PlayEffect("audio/sound/base/getsoldier.mp3");
        CloseSecondaryView(*this);
    }
};

const ViewClass mapJoinView{
    "worldmap.ui.uimapjoin", {.layout = "ui/worldmap/map_join.csb", .parentFirst = true}, Make<UIMapJoin>};
const ViewClass mapJoinNodeView{
    "worldmap.ui.uimapjoinnode", {.layout = "ui/worldmap/map_join_node.csb"}, Make<UIMapJoinNode>};

}  // namespace
