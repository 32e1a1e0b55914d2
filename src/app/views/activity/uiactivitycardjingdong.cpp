#include "app/views/activity/uiactivitycardjingdong.h"

#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/activity/activitypage.h"
#include "app/views/base/dropcell.h"
#include "base/format.h"
#include "config/activities.h"
#include "engine/button.h"
#include "message/activity.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/tables/config.h"
#include "script/bind.h"

using namespace engine;

namespace {

struct Exchange {
    script::Value id;  // a number or a name
    int64_t start = 0, end = 0,
            exchange = 0;  // pieces drop until `end` and can be exchanged until `exchange`
    DropList pieces;
    config::puzzlecard row = nullptr;
};

// The last running exchange. The page still shows it after its end, as long as its tab is listed.
Exchange latest;

// Returns the running exchange, or nullopt if there is none.
std::optional<Exchange> GetTmpl() {
    auto time = [](const script::Value& value) { return FormatStrTime(value).value_or(0); };
    for (const script::Entry& entry : Config<config::puzzlecard>().Entries()) {
        const config::puzzlecard row = entry.value.AsTable();
        Exchange found{entry.key,
                       time(row.startDate()),
                       time(row.endDate()),
                       time(row.exchangeDate()),
                       ReadDrops(row.costList()),
                       row};
        if (!IsInFuture(found.start) && IsInFuture(found.exchange + 1)) return latest = found;
    }
    return std::nullopt;
}

int64_t GetCostNum(const Drop& piece) {
    return static_cast<int64_t>(CostMgr::CheckCost(piece.type, piece.param, 0).owned);
}

bool HasAllPieces(const Exchange& exchange) {
    return std::all_of(exchange.pieces.begin(), exchange.pieces.end(),
                       [](const Drop& piece) { return GetCostNum(piece) > 0; });
}

std::string TransDate(int64_t time) {
    Calendar date = SyncTimer.GetLocalDate(time);
    return base::Format("%02d.%02d.%02d %02d:%02d:%02d", date.year % 100, date.month, date.day, date.hour,
                        date.minute, date.second);
}

// Whether the page was opened in this run of the program, by any player. Until then its tab has a red dot.
bool firstEnter = false;

class UICardJingdong final : public ViewBase {
    Members<Node> ndDrop{*this, "ndDrop"},
        mask{*this, "mask"};  // one of each per piece; the mask covers missing pieces
    Members<engine::Text> lbCostNum{*this, "lbCostNum"}, lbTime{*this, "lbTime"};
    Member<Button> btLingqu{*this, "btLingqu"};
    Exchange exchange;

    void onCreate(CallArgs) override {
        exchange = GetTmpl().value_or(latest);
        for (int i = 1; i <= HideUnusedAndCountUsed(ndDrop, exchange.pieces.size()); ++i)
            ShowDropCell(*AddDropCell(ndDrop[i]), exchange.pieces[static_cast<size_t>(i - 1)]);
        btLingqu->OnClick([this] { ExchangePieces(); });
        SetLocalString(lbTime[1], TransDate(exchange.start), TransDate(exchange.end));
        SetLocalString(lbTime[2], TransDate(exchange.exchange));
        Refresh();
        firstEnter = true;
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        for (int i = 1; i <= lbCostNum.Count(); ++i) {
            std::vector<Node*> parts{&lbCostNum[i]};
            for (const Members<Node>* list : {&ndDrop, &mask})
                if (list->Has(i)) parts.push_back(&(*list)[i]);
            const bool isUsed = i <= std::ssize(exchange.pieces);
            ShowWithBackground(parts, isUsed);
            if (!isUsed) continue;
            const int64_t owned = GetCostNum(exchange.pieces[static_cast<size_t>(i - 1)]);
            SetLocalString(lbCostNum[i], owned);
            if (mask.Has(i)) mask[i].SetVisible(owned == 0);
        }
        GrayNode(*btLingqu, !HasAllPieces(exchange));
    }

    void ExchangePieces() {
        if (!HasAllPieces(exchange)) return;
        if (!GetTmpl()) {
            FloatMsg("活动已结束", false);
            return CloseActivities();
        }
        AskServer(*this, request::Activity_JingDongCard{.tmplId = exchange.id.Int()},
                  [] { FloatMsg("兑换成功", true); });
    }
};

const ViewClass cardJingdongView{"activity.uiactivitycardjingdong",
                                 {.layout = "ui/activity/activity_card_jingdong.csb"},
                                 Make<UICardJingdong>};
bool IsExchangeOn() { return GetTmpl().has_value(); }
bool HasExchangeNews() {  // also called after the exchange has ended, while its tab is still listed
    const auto exchange = GetTmpl();
    return exchange && (!firstEnter || HasAllPieces(*exchange));
}
const ActivityPage cardJingdongPage{"jingdongcard", {.shows = IsExchangeOn, .dot = HasExchangeNews}};

script::Results RunningExchangeRow() {
    const auto exchange = GetTmpl();
    if (!exchange) return {};
    return {exchange->row, exchange->id};
}
const ScriptModule cardJingdongModule{
    "UICardJingdong",
    {{"GetTmpl", script::Method<&RunningExchangeRow>},
     {"IsShowing", script::Method<&IsExchangeOn>},
     {"IsHaveDot", script::Method<&HasExchangeNews>},
     {"IsCostItem", script::Method<&IsCostItem>},
     {"GetCostNum", script::Method<&GetCostNum>},
     {"TransTime", script::Method<[](const script::Value& text) { return FormatStrTime(text).value_or(0); }>},
     {"TransDate", script::Method<&TransDate>}}};

}  // namespace

bool IsCostItem(int64_t item) {
    std::optional<Exchange> exchange = GetTmpl();
    return exchange &&
           std::any_of(exchange->pieces.begin(), exchange->pieces.end(), [item](const Drop& piece) {
               return piece.type == DROP_TYPE::Item && piece.param == item;
           });
}
