#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/models/askforpayment.h"
#include "app/views/activity/activitypage.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/dropcell.h"
#include "app/views/base/dropflight.h"
#include "config/activities.h"
#include "engine/button.h"
#include "message/activity.h"
#include "record/activity.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/currencymanager.h"

using namespace engine;

namespace {

// The pack that is on offer now. Packs are sold one after another, starting over each day.
script::Table CurrentPack() {
    auto sold = OneRecord<record::dailysell>();
    auto player = OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()});
    const int64_t counted = sold ? sold->refreshTime() : 0;  // 0: never refreshed
    const int64_t bought = sold && (!counted || IsToday(counted)) ? sold->amount() : 0;
    return Activities().GetDailySellTemplate(player ? player->worldLevel() : 0, bought + 1);
}

// One reward of a pack. Scripts in the game data use this view in their own lists, too.
class UIActivitySalesNode final : public ViewBase {
    Member<Node> nodeskeleton{*this, "nodeskeleton"};

  public:
    void onUpdate(const Drop& drop) { ShowDropCell(*this, drop); }

  private:
    void Show(const std::string& animation, const std::string& path) {
        SetSkeletonAnima(*nodeskeleton, IsSkeletonExist(path) ? path : "", animation);
    }
    const script::Methods* ScriptMethods() const override {
        using script::Method;
        static const script::Methods methods{{{"onUpdate", Method<&UIActivitySalesNode::onUpdate>},
                                              {"Show", Method<&UIActivitySalesNode::Show>}},
                                             ViewBase::ScriptMethods()};
        return &methods;
    }
};

class UIActivitySales final : public ViewBase {
    Member<Node> tableView{*this, "tableView"}, ndItem{*this, "ndItem"}, nodeCanbuy{*this, "nodeCanbuy"},
        nodeSoldout{*this, "nodeSoldout"};
    Maybe<Node> costTypeNode{*this, "costTypeNode"}, needCostTypeNode{*this, "needCostTypeNode"};
    Member<engine::Text> giftName{*this, "giftName"}, costValue{*this, "costValue"},
        needCostValue{*this, "needCostValue"}, discount{*this, "discount"}, lastTime{*this, "lastTime"};
    Member<Button> btBug{*this, "btBug"};
    std::shared_ptr<ListView> list;
    config::dailypack pack;

    void onCreate(CallArgs) override {
        list = AddGrid(*tableView, {.viewName = "activity.uiactivitysalesnode",
                                    .cellSize = {105, 110},
                                    .update = [](UIActivitySalesNode& cell,
                                                 const script::Table& drop) { cell.onUpdate(Drop(drop)); },
                                    .touched = [this] { Refresh(); }});
        btBug->OnClick([this] { Buy(); });
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        pack = CurrentPack();
        nodeCanbuy->SetVisible(bool(pack));
        nodeSoldout->SetVisible(!pack);
        SetTimeCountDown(*lastTime, {}, TodayAt(24));
        if (!pack) return;
        giftName->SetText(pack.desc());
        const std::vector<script::Table> drops = pack.dropList().Rows();
        list->UpdateData({drops.begin(), drops.end()});
        double price = pack.cyValue(), worth = pack.showValue();
        SetCurrency(pack.cyType(), worth, {&*costTypeNode, &*costValue});
        SetCurrency(pack.cyType(), price, {&*needCostTypeNode, &*needCostValue});
        if (worth > 0) SetLocalString(*discount, std::round(price / worth * 1000) / 100);
    }

    void Buy() {
        if (!pack || !AskForPayment({DROP_TYPE::Currency, pack.cyType(), pack.cyValue()})) return;
        AskServer(*this, request::Activity_DailySellBuy(), [this, drops = ReadDrops(pack.dropList())] {
            for (const Drop& drop : drops) FlyDrop(drop, ndItem->ToWorld({}));
        });
        RefuseHastyNextTap();  // refuses a hasty second tap, which would buy the next pack
    }
};

const ViewClass activitySalesNodeView{"activity.uiactivitysalesnode",
                                      {.layout = "ui/activity/activity_sales_node.csb"},
                                      Make<UIActivitySalesNode>};
// Opened by name from the game data; the activity centre has no tab for it.
const ViewClass activitySalesView{
    "activity.uiactivitysales", {.layout = "ui/activity/activity_sales.csb"}, Make<UIActivitySales>};

}  // namespace
