#include "app/views/alliance/uiredrecord.h"

#include "app/controls/layoutlook.h"
#include "app/controls/tableviewutil.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/features.h"
#include "base/format.h"
#include "record/alliance.h"
#include "rules/clock/durationtext.h"
#include "rules/clock/synctimer.h"
#include "rules/economy/currencymanager.h"
#include "rules/records/sortby.h"
#include "rules/social/redpackets.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

void ShowGold(Node& icon, Text& amount, const record::countryRedTaken& grab) {
    SetCurrency(CURRENCY_TYPE::RMB, grab.value(), {&icon, &amount});
}

class UIRedRecordNode final : public ViewBase {
    Member<Node> imgBest{*this, "imgBest"}, ndCoin{*this, "ndCoin"};
    Member<Text> lbName{*this, "lbName"}, lbTime{*this, "lbTime"}, lbCoin{*this, "lbCoin"};

  public:
    void onUpdate(const record::countryRedTaken& grab, bool best) {
        const Calendar date = SyncTimer.GetLocalDate(grab.time());
        imgBest->SetVisible(best);
        lbName->SetText(grab.takePlayerName());
        lbTime->SetText(base::Format("%02d-%02d %02d:%02d", date.month, date.day, date.hour, date.minute));
        ShowGold(*ndCoin, *lbCoin, grab);
    }
};

class UIRedRecord final : public ViewBase {
    Member<Node> lyList{*this, "lyList"}, lyOwn{*this, "lyOwn"}, lbNoOwn{*this, "lbNoOwn"},
        ndCoin{*this, "ndCoin"};
    Member<Text> lbCoin{*this, "lbCoin"}, lbProgress{*this, "lbProgress"};

    void onCreate(CallArgs args) override {  // "guildred" or "countryRed" record
        const Record& red = *RecordArgument(args, 0, {"guildred", "countryRed"});
        PtrsTo<record::countryRedTaken> grabs = GrabsOf(red);
        SortBy(grabs, &record::countryRedTaken::time, true);
        const int64_t count = static_cast<int64_t>(grabs.size()),
                      total = LogicGlobalDef.Int("Country_RedTotleRobTime");
        const bool all = count >= total && count > 0;
        auto best = std::max_element(grabs.begin(), grabs.end(),
                                     [](const auto& a, const auto& b) { return a->value() < b->value(); });
        lbProgress->SetText(all ? GetDesc("{1}个红包   {2}被抢光", total,
                                          DurationText(grabs.front()->time() - red.Int("time")))
                                : GetDesc("已领取{1}/{2}个", count, total));

        const auto own = OwnGrab(grabs);
        lyOwn->SetVisible(own != nullptr);
        lbNoOwn->SetVisible(!own);
        if (own) ShowGold(*ndCoin, *lbCoin, *own);
        EnsureSize(*lyList, {700, UsesNewDesign(*lyList) ? 200.f : 247.f});
        AddGrid(*lyList,
                {.viewName = "alliance.uiredrecordnode",
                 .cellSize = {700, 66},
                 .update =
                     [winner = all ? *best : nullptr](UIRedRecordNode& row, const script::Value& grab) {
                         row.onUpdate(grab.GetOrThrow<record::countryRedTaken>(),
                                      grab.As<Record>() == winner);
                     }})
            ->UpdateData({grabs.begin(), grabs.end()});
    }
};

const ViewClass redRecordNodeView{
    "alliance.uiredrecordnode", {.layout = "ui/alliance/red_record_node.csb"}, Make<UIRedRecordNode>};
const ViewClass redRecordView{
    "alliance.uiredrecord", {.layout = "ui/alliance/red_record.csb", .popup = true}, Make<UIRedRecord>};

}  // namespace

void OpenRedRecord(const RecordPtr& red) { OpenFeature("alliance.uiredrecord", red); }
