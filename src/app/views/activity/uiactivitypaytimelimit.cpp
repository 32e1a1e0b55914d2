#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/tableviewutil.h"
#include "app/models/purchase.h"
#include "app/views/activity/activitypage.h"
#include "app/views/base/modelinits.h"
#include "app/views/war/country/rewardslots.h"
#include "base/log.h"
#include "engine/button.h"
#include "record/activity.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "script/bind.h"

using namespace engine;

namespace {

Payments& ThePayments() { return Activities().payments; }
// Whether the packs were opened in this run of the program, by any player. Their tabs then have no red dot.
bool seen = false;

int64_t TimesBought(int64_t pack) {
    auto record = OneRecord<record::paytimelimit>({.tmplId = pack});
    return record ? record->payTimes() : 0;
}

class UIActivityPaytimeLimitNode final : public ViewBase {
    Member<Node> imgOver{*this, "imgOver"};
    Maybe<Node> ndDrops{*this, "ndDrops"};
    Members<RewardSlot> item{*this, "item"};  // separate slots in layouts without the "ndDrops" row
    Member<engine::Text> lbLimit{*this, "lbLimit"}, lbYuan{*this, "lbYuan"};
    Member<Button> btnPay{*this, "btnPay"};

  public:
    void onUpdate(const PackGroup::Pack& pack) {
        const DropList drops = ReadDrops(pack.row.dropList());
        if (ndDrops) ShowDropRow(*ndDrops, drops, {.named = false});
        ShowRewards(item, drops);
        int64_t left = pack.payTimes - TimesBought(pack.tmplId);
        btnPay->SetVisible(left > 0);
        lbLimit->SetVisible(left > 0);
        imgOver->SetVisible(left <= 0);
        SetLocalString(*lbLimit, left);
        SetLocalString(*lbYuan, PriceText(pack.payTmpl));
        btnPay->OnClick([pack] {
            if (TimesBought(pack.tmplId) >= pack.payTimes) return FloatMsg("已达限购次数", false);
            if (!pack.payTmpl) return printInfo("platform paytmpl not config ERR");
            BuyProduct(pack.payTmpl);
        });
    }
};

// Packs with a purchase limit per player, either for a date range or per week.
class UIActivityPaytimeLimit final : public ViewBase {
    Member<Node> panellist{*this, "panellist"}, imgType1{*this, "imgType1"}, imgType2{*this, "imgType2"};
    Member<engine::Text> lbTimeBegin{*this, "lbTimeBegin"}, lbTimeEnd{*this, "lbTimeEnd"};
    std::shared_ptr<ListView> list;
    PackGroup group;

    void onCreate(CallArgs args) override {  // the group's table or number, whether it is weekly
        if (const script::Table rows = args[0].AsTable()) {
            group = ReadPackGroup(rows);
        } else {
            const auto& groups = ThePayments().AllPackGroups();
            const auto found = groups.find(args[0].Int());
            if (found == groups.end()) args.ThrowWrongArgument(0, "a group of packs");
            group = found->second;
        }
        group.isWeek |= args[1].IsTrue();
        imgType1->SetVisible(!group.isWeek);
        imgType2->SetVisible(group.isWeek);
        list = AddGrid(*panellist,
                       {.viewName = "activity.uiactivitypaytimelimitnode",
                        .cellSize = {724, 100},
                        .update = [this](UIActivityPaytimeLimitNode& cell, const script::Value&, int index) {
                            cell.onUpdate(group.packs.at(static_cast<size_t>(index)));
                        }});
        Refresh();
        seen = true;
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        int64_t begin = group.begintime, end = group.endtime;
        if (group.isWeek) {
            constexpr int day = 24;
            int weekday = ServerDate().weekday;  // 1 is Sunday, the first day of the packs' week
            begin = TodayAt((1 - weekday) * day);
            end = TodayAt((8 - weekday) * day) - 1;
        }
        SetLocalString(*lbTimeBegin, getTimeStr(begin));
        SetLocalString(*lbTimeEnd, getTimeStr(end));
        list->UpdateData(ListRows(group.packs.size()));
    }
};

bool HasNewPacks() {
    return !seen && !ThePayments().CurrentPackGroups().dated.empty() && !ThePayments().AllPacksBought();
}

std::vector<ActivityTab> MakePackTabs(const std::vector<PackGroup>& groups) {
    std::vector<ActivityTab> tabs;
    for (const PackGroup& group : groups)
        tabs.push_back({.id = group.groupId, .name = group.Name(), .dot = HasNewPacks});
    return tabs;
}

const ViewClass activityPaytimeLimitView{"activity.uiactivitypaytimelimit",
                                         {.layout = "ui/activity/activity_gift.csb"},
                                         Make<UIActivityPaytimeLimit>};
const ViewClass activityPaytimeLimitNodeView{"activity.uiactivitypaytimelimitnode",
                                             {.layout = "ui/activity/activity_gift_node.csb"},
                                             Make<UIActivityPaytimeLimitNode>};
const ActivityPage dated{"paytimelimit",
                         {.tabs = [] { return MakePackTabs(ThePayments().CurrentPackGroups().dated); }}};
const ActivityPage weekly{"weektimelimit",
                          {.tabs = [] { return MakePackTabs(ThePayments().CurrentPackGroups().weekly); }}};
const ScriptModule packsModule{"UIActivityPaytimeLimit", {{"IsHaveDot", script::Method<&HasNewPacks>}}};

}  // namespace
