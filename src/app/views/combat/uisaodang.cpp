#include <deque>

#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/signalcolors.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/usedplaces.h"
#include "app/models/askforpayment.h"
#include "app/views/base/dropwidgets.h"
#include "config/lands.h"
#include "engine/action.h"
#include "engine/button.h"
#include "message/lands.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/dropmanager.h"
#include "rules/tables/localization.h"
#include "rules/world/buildingmanager.h"

using namespace engine;

namespace {

constexpr int sizes[] = {1, 3};  // number of sweeps per button
constexpr double revealSeconds = 0.5;

// A row in the list of possible rewards.
class UISaodangNode final : public ViewBase {
  public:
    void onUpdate(const Drop& drop) {
        SetDrop(drop, {.icon = &*ndIcon, .amount = &*lbAmt, .name = &*lbName, .quality = &*itemQuality});
    }

  private:
    Member<Node> ndIcon{*this, "ndIcon"}, itemQuality{*this, "itemQuality"};
    Member<Text> lbAmt{*this, "lbAmt"}, lbName{*this, "lbName"};
};

struct Reward : Scope {
    Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
    Member<Text> lbAmt{*this, "lbAmt"};
    Maybe<Text> lbName{*this, "lbName"};

    void Show(const DropList& drops, int number) {
        const bool used = number >= 1 && static_cast<size_t>(number) <= drops.size();
        Root().SetVisible(used);
        if (lbName) lbName->SetVisible(false);
        if (used)
            SetDrop(drops[static_cast<size_t>(number) - 1],
                    {.icon = &*ndIcon, .amount = &*lbAmt, .quality = &*imgQuality});
    }
};

// The rewards of one sweep, with its number. The layout's slots 1 to 4 are the lower line, slots 5 to 8 the
// upper line. The upper line is only used for more than 4 rewards. Then it shows the first ones, and the row
// is higher.
class UISaodangNodeW final : public ViewBase {
  public:
    static engine::Size RowSize(float width, const script::Table& sweep) {
        constexpr float low = 101, high = 161;
        return {width, sweep.Sub("dropList").Length() > perLine ? high : low};
    }
    void onUpdate(const script::Table& sweep) {  // {index, dropList}
        constexpr float secondLine = 60;
        const DropList drops = ReadDrops(sweep.Sub("dropList"));
        const bool isHigh = drops.size() > perLine;
        const float more = isHigh ? secondLine : 0;
        SetLocalString(*lbTitle, sweep.Int("index"));
        for (int i = 1; i <= lyRwd.Count(); ++i)
            lyRwd[i].Show(drops, !isHigh ? i : i <= perLine ? i + perLine : i - perLine);
        bg->SetSize({ground_.width, ground_.height + more});
        titleBG->SetPosition(titleBG->Position().x, plateHeight_ + more);
        lbTitle->SetPosition(lbTitle->Position().x, titleHeight_ + more);
    }

  private:
    static constexpr int perLine = 4;
    Member<Node> bg{*this, "bg"}, titleBG{*this, "titleBG"};
    Member<Text> lbTitle{*this, "lbTitle"};
    PlacesInOrder<Reward> lyRwd{*this, "lyRwd"};
    engine::Size ground_;  // size from the layout
    float plateHeight_ = 0, titleHeight_ = 0;

    void onCreate(CallArgs) override {
        ground_ = bg->GetSize();
        plateHeight_ = titleBG->Position().y;
        titleHeight_ = lbTitle->Position().y;
    }
};

// Sweeping: the player pays action points for the rewards of several
// victories over a monster that was defeated before.
class UISaodang final : public ViewBase {
    Member<Button> btClose{*this, "btClose"}, btSaodang1{*this, "btSaodang1"},
        btSaodang2{*this, "btSaodang2"};
    Member<Text> lbName{*this, "lbName"}, lbLimit{*this, "lbLimit"}, lbCost1{*this, "lbCost1"},
        lbCost2{*this, "lbCost2"};
    Member<Node> limit{*this, "limit"}, ndRule{*this, "ndRule"}, lySmallList{*this, "lySmallList"},
        lyRewardList{*this, "lyRewardList"};
    PlacesInOrder<Reward> lyThree{*this, "lyThree"};  // possible rewards of three sweeps

    int64_t buildId = 0;
    config::landplace building;
    std::optional<int64_t> leftAmt;  // remaining fights of the day
    std::shared_ptr<ListView> preview, results;
    ListRows rewardData;  // {index, dropList} of each sweep
    std::deque<script::Table> delayRewardData;
    bool reveals = false;

    void onCreate(CallArgs args) override {  // building id of the monster
        buildId = args[0].Int();
        building = Buildings().GetBuildingTmpl(buildId);
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btSaodang1->OnClick([this] { Sweep(sizes[0], *btSaodang1); });
        btSaodang2->OnClick([this] { Sweep(sizes[1], *btSaodang2); });
        constexpr float rowHeight = 33.88f;
        preview = AddList(*lySmallList, {.viewName = "combat.uisaodangnode",
                                         .cellSize = {0, rowHeight},
                                         .update = [](UISaodangNode& row, const script::Table& drop) {
                                             row.onUpdate(Drop(drop));
                                         }});
        results =
            AddList(*lyRewardList,
                    {.viewName = "combat.uisaodangnodew",
                     .sizeOf =
                         [this](const script::Value& sweep, int) {
                             return UISaodangNodeW::RowSize(lyRewardList->GetSize().width, sweep.AsTable());
                         },
                     .update = [](UISaodangNodeW& row, const script::Table& sweep) { row.onUpdate(sweep); }});
        lyRewardList->SetVisible(false);
        ndRule->SetVisible(true);
        onUpdate();
        AskServer(*this, request::Map_MonsterSaoDangPrepare{.buildId = buildId},
                  [this](const reply::Map_MonsterSaoDangPrepare& reply) { ShowPreview(reply.heroExp); });
    }

    void ShowPreview(double heroExp) {
        DropList drops{{DROP_TYPE::TeamHeroXP, 0, heroExp}};
        for (const Drop& drop : ReadDrops(building.dropList())) drops.push_back(drop);
        ListRows rows;
        for (const Drop& drop : drops) rows.push_back(script::Value(drop));
        preview->UpdateData(std::move(rows));
        for (Drop& drop : drops) drop.amount *= sizes[1];
        for (int i = 1; i <= lyThree.Count(); ++i) lyThree[i].Show(drops, i);
    }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        SetLocalString(*lbName, GetDesc(building.name()));
        const auto left = Buildings().FightsLeft(building);
        leftAmt = left;
        limit->SetVisible(left.has_value());
        if (left)
            SetLocalString(*lbLimit, *left, Buildings().GetMapMonsterLimitTmpl(building.param()).countLimit())
                .SetSignalColor(*left > 0 ? enoughColor : lackingColor);
        updateButtons(left == 0);
    }

    void updateButtons(bool blocked) {
        UpdateButton(*btSaodang1, *lbCost1, sizes[0], blocked);
        UpdateButton(*btSaodang2, *lbCost2, sizes[1], blocked);
    }

    void UpdateButton(Button& button, Text& cost, int times, bool blocked) {
        const double price = building.action() * times;
        const bool canPay = CostMgr::CheckCost(DROP_TYPE::Currency, CURRENCY_TYPE::ActionPt, price).ok;
        SetLocalString(cost, price).SetSignalColor(canPay ? enoughColor : lackingColor);
        GrayNode(button, !canPay || blocked || !delayRewardData.empty() || (leftAmt && *leftAmt < times));
    }

    void Sweep(int times, Button& button) {
        const double price = building.action() * times;
        if (IsGray(button) || !AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::ActionPt, price})) return;
        AskServer(*this, request::Map_MonsterSaoDang{.buildId = buildId, .times = times},
                  [this](const reply::Map_MonsterSaoDang& won) {
                      for (const auto& sweep : won.sweeps) {
                          script::Table drops = script::Table::New();
                          for (const Drop& drop : sweep.prizes) drops.Append(drop);
                          delayRewardData.push_back(drops);
                      }
                      updateRewardList();
                  });
    }

    // Reveals the results one by one, including those that arrive in the meantime.
    void updateRewardList() {
        if (reveals) return;
        lyRewardList->SetVisible(true);
        ndRule->SetVisible(false);
        ShowNext();
    }

    void ShowNext() {
        reveals = !delayRewardData.empty();
        if (!reveals) return;
        rewardData.push_back(
            script::Table::New({{"index", rewardData.size() + 1}, {"dropList", delayRewardData.front()}}));
        delayRewardData.pop_front();
        results->UpdateData(rewardData);
        results->SetOffset({0, 0}, true);  // scrolls to the newest result
        onUpdate();
        Run(Sequence({Wait(revealSeconds), Call([this] { ShowNext(); })}));
    }
};

const ViewClass saodangView{
    "combat.uisaodang", {.layout = "ui/worldmap/map_sweep.csb", .popup = true}, Make<UISaodang>},
    reward{"combat.uisaodangnode", {.layout = "ui/worldmap/map_sweep_node.csb"}, Make<UISaodangNode>},
    result{"combat.uisaodangnodew", {.layout = "ui/worldmap/map_sweep_node_w.csb"}, Make<UISaodangNodeW>};

}  // namespace
