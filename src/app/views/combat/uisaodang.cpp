#include <deque>

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/saycolors.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/combat/layoutsize.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/scrollview.h"
#include "native/tags/lands.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/dropmanager.h"
#include "rules/tables/localization.h"
#include "rules/world/buildingmanager.h"

using namespace engine;

namespace {

constexpr int sizes[] = {1, 3};  // wins that a button brings
constexpr double revealSeconds = 0.5;

// One possible reward.
class UISaodangNode final : public ViewBase {
    Member<Node> ndIcon{*this, "ndIcon"}, itemQuality{*this, "itemQuality"};
    Member<Text> lbAmt{*this, "lbAmt"}, lbName{*this, "lbName"};

    void onCreate(CallArgs args) override {
        SetDrop(Drop(args[0].AsTable()),
                {.icon = &*ndIcon, .amount = &*lbAmt, .name = &*lbName, .quality = &*itemQuality});
        TakeLayoutSize(*this);
    }
};

struct Reward : Scope {
    Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
    Member<Text> lbAmt{*this, "lbAmt"}, lbName{*this, "lbName"};
};

void ShowRewards(Members<Reward>& slots, const DropList& drops) {
    for (int i = 1; i <= slots.Count(); ++i) {
        const bool used = static_cast<size_t>(i) <= drops.size();
        slots[i].Root().SetVisible(used);
        slots[i].lbName->SetVisible(false);
        if (used)
            SetDrop(
                drops[static_cast<size_t>(i) - 1],
                {.icon = &*slots[i].ndIcon, .amount = &*slots[i].lbAmt, .quality = &*slots[i].imgQuality});
    }
}

// What one sweep brought: its number, its rewards.
class UISaodangNodeW final : public ViewBase {
    Member<Node> bg{*this, "bg"};
    Member<Text> lbTitle{*this, "lbTitle"};
    Members<Reward> lyRwd{*this, "lyRwd"};

    void onCreate(CallArgs args) override {
        constexpr size_t perRow = 4;
        constexpr float rowHeight = 80;
        const DropList drops = ReadDrops(args[1].AsTable());
        SetLocalString(*lbTitle, args[0].Int());
        ShowRewards(lyRwd, drops);
        if (drops.size() > perRow) bg->SetSize({bg->GetSize().width, bg->GetSize().height + rowHeight});
        TakeLayoutSize(*this);
    }
};

// The rewards of several wins over a monster that was beaten before, for action points.
class UISaodang final : public ViewBase {
    Member<Button> btClose{*this, "btClose"}, btSaodang1{*this, "btSaodang1"},
        btSaodang2{*this, "btSaodang2"};
    Member<Text> lbName{*this, "lbName"}, lbLimit{*this, "lbLimit"}, lbCost1{*this, "lbCost1"},
        lbCost2{*this, "lbCost2"};
    Member<Node> limit{*this, "limit"}, ndRule{*this, "ndRule"}, preview{*this, "preview"},
        results{*this, "results"};
    Members<Reward> lyThree{*this, "lyThree"};
    Member<ScrollView> lyRewardList{*this, "lyRewardList"};

    int64_t buildId = 0;
    script::Table building;
    std::optional<int64_t> leftAmt;  // fights left today
    std::deque<script::Table> delayRewardData;
    int shown = 0;
    bool reveals = false;

    void onCreate(CallArgs args) override {  // the monster's building
        buildId = args[0].Int();
        building = Buildings().GetBuildingTmpl(buildId);
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btSaodang1->OnClick([this] { Sweep(sizes[0], *btSaodang1); });
        btSaodang2->OnClick([this] { Sweep(sizes[1], *btSaodang2); });
        lyRewardList->SetVisible(false);
        onUpdate();
        AskServer(*this, MSG_TAG::Map_MonsterSaoDangPrepare, {buildId},
                  [this](const TqrNetMsg& reply) { ShowPreview(reply.ReadNumber()); });
    }

    void ShowPreview(double heroExp) {
        DropList drops{{DROP_TYPE::TeamHeroXP, 0, heroExp}};
        for (const Drop& drop : ReadDrops(building.Sub("dropList"))) drops.push_back(drop);
        for (const Drop& drop : drops) preview->AddChild(AppStatic->createView("combat.uisaodangnode", drop));
        for (Drop& drop : drops) drop.amount *= sizes[1];
        ShowRewards(lyThree, drops);
    }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        SetLocalString(*lbName, GetDesc(building.Text("name")));
        const auto left = Buildings().FightsLeft(building);
        leftAmt = left;
        limit->SetVisible(left.has_value());
        if (left) {
            const double most =
                Buildings().GetMapMonsterLimitTmpl(building.Int("param")).Number("countLimit");
            SetLocalString(*lbLimit, *left, most).SetSignalColor(*left > 0 ? enoughColor : lackingColor);
        }
        updateButtons(left == 0);
    }

    void updateButtons(bool blocked) {
        UpdateButton(*btSaodang1, *lbCost1, sizes[0], blocked);
        UpdateButton(*btSaodang2, *lbCost2, sizes[1], blocked);
    }

    void UpdateButton(Button& button, Text& cost, int times, bool blocked) {
        const double price = building.Number("action") * times;
        const bool canPay = CostMgr::CheckCost(DROP_TYPE::Currency, CURRENCY_TYPE::ActionPt, price).ok;
        SetLocalString(cost, price).SetSignalColor(canPay ? enoughColor : lackingColor);
        GrayNode(button, !canPay || blocked || !delayRewardData.empty() || (leftAmt && *leftAmt < times));
    }

    void Sweep(int times, Button& button) {
        if (IsGray(button)) return;
        AskServer(*this, MSG_TAG::Map_MonsterSaoDang, {buildId, times}, [this](const TqrNetMsg& reply) {
            for (int sweeps = reply.ReadCount(); sweeps > 0; --sweeps) {
                script::Table drops = script::Table::New();
                for (int count = reply.ReadCount(); count > 0; --count) {
                    const int64_t type = reply.ReadLLong(), param = reply.ReadLLong();
                    drops.Append(Drop(type, param, reply.ReadNumber()));
                }
                delayRewardData.push_back(drops);
            }
            updateRewardList();
        });
    }

    // One result after another; those that arrive meanwhile follow.
    void updateRewardList() {
        if (reveals) return;
        lyRewardList->SetVisible(true);
        ndRule->SetVisible(false);
        ShowNext();
    }

    void ShowNext() {
        reveals = !delayRewardData.empty();
        if (!reveals) return;
        results->AddChild(AppStatic->createView("combat.uisaodangnodew", ++shown, delayRewardData.front()));
        delayRewardData.pop_front();
        lyRewardList->SetOffset({0, 0}, true);
        onUpdate();
        Run(Sequence({Wait(revealSeconds), Call([this] { ShowNext(); })}));
    }
};

const ViewClass saodangView{
    "combat.uisaodang", {.layout = "ui/worldmap/map_sweep.csb", .popup = true}, Make<UISaodang>},
    reward{"combat.uisaodangnode", {.layout = "ui/worldmap/map_sweep_node.csb"}, Make<UISaodangNode>},
    result{"combat.uisaodangnodew", {.layout = "ui/worldmap/map_sweep_node_w.csb"}, Make<UISaodangNodeW>};

}  // namespace
