#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/fillwords.h"
#include "app/controls/listening.h"
#include "app/controls/rowplaces.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/ui/buildinghints.h"
#include "config/lands.h"
#include "engine/richtext.h"
#include "message/lands.h"
#include "native/netmsg.h"
#include "record/world.h"
#include "rules/economy/dropmanager.h"
#include "rules/tables/localization.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/guards.h"

using namespace engine;

namespace {

// Monsters that return after a defeat: the rewards of a victory, and how many fights are left today.
class HintMonster final : public HintBase {
    Member<Text> labelTitle{*this, "labelTitle"}, labelDesc{*this, "labelDesc"},
        labelEnemyLv{*this, "labelEnemyLv"}, labelEnemyNum{*this, "labelEnemyNum"};
    Member<RichText> lbTimeLimit{*this, "lbTimeLimit"};
    Member<Node> lbFirstBlood{*this, "lbFirstBlood"}, nodeEnemyInfo{*this, "nodeEnemyInfo"},
        lyDrop{*this, "lyDrop"}, lbSaodang{*this, "lbSaodang"};
    Members<Node> lbDropDesc{*this, "lbDropDesc"};  // rewards of the first victory, and of later ones
    Member<Button> btnCombat{*this, "btnCombat"}, btSaodang{*this, "btSaodang"}, btnGo{*this, "btnGo"};
    config::landplace building;
    int64_t id = 0;
    bool mayFight = true;

    void onCreate(CallArgs args) override {  // args: building id, `go` for ReplaceActions()
        id = args[0].Int();
        building = Buildings().GetBuildingTmpl(id);
        if (!building) return;
        labelTitle->SetText(building.name());
        labelDesc->SetText(building.enemyDesc());
        labelDesc->SetVisible(building.Has("enemyDesc"));
        const bool isGuarded = ShowGuards(building, *labelEnemyLv, *labelEnemyNum);
        nodeEnemyInfo->SetVisible(isGuarded);
        if (!isGuarded) SetActionTitle(*btnCombat, GetDesc("占领"));
        ShowFightsLeft();
        mayFight = mayFight && isGuarded;

        const auto met = OneRecord<record::mapMonster>({.tmplId = id});
        ShowDrops(!met && building.Has("firstDropList"));
        const bool onlyGoes = ReplaceActions(*this, *btnGo, args[1]),
                   maySweep = met && met->isCanSaoDang() == 1;
        btnCombat->SetVisible(!onlyGoes);
        btSaodang->SetVisible(!onlyGoes);
        lbSaodang->SetVisible(btSaodang->IsVisible() && !maySweep);
        GrayNode(*btSaodang, !maySweep);
        btnCombat->OnClick([this] { Fight(); });
        RegisterGuidePlace(*this, "conquest", [this](int64_t place) {
            const bool mayGo = place == id && btnCombat->IsVisible() && !NeedsSoldiersFor(id);
            return mayGo ? GuidePlace{btnCombat->Self()} : GuidePlace();
        });
        btSaodang->OnClick([this, maySweep] { Sweep(maySweep); });
        for (const char* other : {"nodeDesc", "btnVisit"})  // parts for buildings that can be held
            if (const NodePtr part = BoundNode(other)) part->SetVisible(false);
    }

    void ShowFightsLeft() {
        const auto left = Buildings().FightsLeft(building);
        lbTimeLimit->SetVisible(left.has_value());
        if (!left) return;
        SetLocalString(*lbTimeLimit, "<font color='#28ee28'>" + std::to_string(*left) + "</font>");
        mayFight = *left > 0;
    }

    void ShowDrops(bool isFirst) {
        const DropList drops = ReadDrops(building.Sub(isFirst ? "firstDropList" : "dropList"));
        lbFirstBlood->SetVisible(isFirst);
        AvoidOverlap(*lbFirstBlood, *labelTitle);
        lbDropDesc[1].SetVisible(isFirst && !drops.empty());
        lbDropDesc[2].SetVisible(!isFirst && !drops.empty());
        lyDrop->SetVisible(!drops.empty());
        constexpr float firstRow = 21;  // distance from the upper edge
        const auto rows = New<Node>();
        const Size size{lyDrop->GetSize().width,
                        WrapNodeDropAry(drops, *rows, lyDrop->GetSize().width, 12, 5)};
        lyDrop->SetSize(size);
        rows->SetPosition(0, size.height - firstRow);
        lyDrop->AddChild(rows);
    }

    void Fight() {
        if (!mayFight) return FloatMsg("今日次数不足", false);
        Combats().DoStartCombat(id, request::Map_Monster{.buildId = id}, WeakCallback([this](bool agreed) {
                                    if (agreed) HideHint();
                                }));
    }

    void Sweep(bool maySweep) {
        if (!mayFight) return FloatMsg("今日次数不足", false);
        if (!maySweep) return;
        HideHint();
        OpenFeature("combat.uisaodang", id);
    }
};

const ViewClass hintMonsterView{
    "worldmap.ui.hintmonster", {.layout = "ui/worldmap/hint_monster.csb"}, Make<HintMonster>};

}  // namespace
