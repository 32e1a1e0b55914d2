#include <cmath>

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/hastytap.h"
#include "app/controls/layoutlook.h"
#include "app/controls/measuredbox.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timelineutil.h"
#include "app/models/askforpayment.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/dropwidgets.h"
#include "base/format.h"
#include "base/log.h"
#include "config/equipment.h"
#include "config/shops.h"
#include "engine/button.h"
#include "message/camp.h"
#include "record/goods.h"
#include "rules/army/barrackmgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// One reward of a draw.
class BarrackResultNode final : public ViewBase {
  public:
    Drop drop;

    void Show(const std::string& effect, const std::string& folder, std::function<void()> done) {
        SetVisible(true);
        if (!IsSkeletonExist(folder)) return done();
        SetSkeletonAnima(*nodeEffect, folder, effect, std::move(done),
                         WeakCallback([this] { PlayTimeline(*this, "show", [] {}); }));
    }
    Size CellSize() const { return LayoutSize(*getResourceNode()); }

  private:
    Member<Node> nodeIcon{*this, "nodeIcon"};
    Maybe<Node> imgQuality{*this, "imgQuality"}, nodeEffect{*this, "nodeEffect"};
    Member<Text> labelAmount{*this, "labelAmount"}, labelName{*this, "labelName"};

    void onCreate(CallArgs args) override {  // drop
        drop = Drop(args[0].AsTable());
        SetDrop(drop, {&*nodeIcon, &*labelAmount, &*labelName, &*imgQuality});
        bool isCurrency = GetRootDropType(drop.type) == DROP_TYPE::Currency;
        labelAmount->SetVisible(isCurrency);
        labelName->SetVisible(!isCurrency);
        if (isCurrency)
            labelAmount->SetText(GetDesc("x{1}", drop.amount));
        else
            labelName->SetText(Drops().GetDropName(drop));
    }
};

struct DrawButton : Scope {
    Member<Node> iconPrice{*this, "iconPrice"};
    Member<Text> labelPrice{*this, "labelPrice"};
};

// Reveals the rewards of a draw one by one, then offers another draw.
class BarrackDrawResult final : public ViewBase {
    Member<Node> nodeResult{*this, "nodeResult"}, ndButton{*this, "ndButton"};
    Maybe<Node> ndCelebration{*this, "ndCelebration"};
    Members<DrawButton> btnDraw{*this, "btnDraw"};
    Member<Button> btnClose{*this, "btnClose"};
    std::vector<std::shared_ptr<BarrackResultNode>> results;
    size_t next = 0;
    int64_t level = 0, currency = 0;
    double price = 0, firstPrice = 0;

    void onCreate(CallArgs args) override {  // drops, level, currency, price, first button's price
        level = args[1].Int();
        currency = args[2].Int();
        price = args[3].Number();
        firstPrice = args[4].Number();
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        OpenSecondaryView(*this, {.dim = 229});
        ShowResult(ReadDrops(args[0].AsTable()));
    }

    void ShowResult(const DropList& drops) {
        auto record = OneRecord<record::barrack>();
        if (!record) return printMismatch("can't find barrack level:%d data", level);
        config::campdraw row = Barracks().GetLvTmpl();
        if (!row) return printMismatch("can't find barrack level:%d template", level);
        ArrangeRewards(drops);
        bool half = currency == CURRENCY_TYPE::RMB && record->halfChance() > 0 &&
                    record->freeTime() + row.halftime() > ServerTime();
        for (int i = 1; i <= btnDraw.Count(); ++i) BindDrawButton(i, half);
        ndButton->SetVisible(results.empty());
        for (auto& node : results) node->SetVisible(false);
        Celebrate(*ndCelebration, "reward");
        RevealNext();
    }

    // Arranges the rewards in centred rows of five.
    void ArrangeRewards(const DropList& drops) {
        nodeResult->RemoveAllChildren();
        results.clear();
        next = 0;
        auto count = static_cast<int>(drops.size());
        for (int i = 0; i < count; ++i) {
            auto node = std::dynamic_pointer_cast<BarrackResultNode>(AppStatic->createView(
                "barrack.barrackresultnode", script::Value(drops[static_cast<size_t>(i)])));
            FindOrAddCenterNode(*nodeResult).AddChild(node);
            results.push_back(node);
            Size cell = results[0]->CellSize();
            auto column = static_cast<float>(i % 5), line = static_cast<float>(i / 5);
            node->SetPosition({cell.width * (column - static_cast<float>(std::min(5, count) - 1) / 2),
                               cell.height * (static_cast<float>((count - 1) / 5) / 2 - line)});
        }
    }

    void BindDrawButton(int number, bool half) {
        bool first = number == 1;
        double shown = first ? firstPrice : half ? std::ceil(price / 2) : price;
        SetIcon(*btnDraw[number].iconPrice, CurrencyIcon(currency));
        btnDraw[number].labelPrice->SetText(base::NumberText(shown));
        btnDraw[number].RootAs<Widget>().OnClick([this, first, half, shown] {
            if (!AskForPayment({DROP_TYPE::Currency, currency, shown})) return;
            RefuseHastyNextTap();
            AskServer(*this,
                      request::Home_BarrackDraw{.campLevel = level,
                                                .paysGold = currency == CURRENCY_TYPE::RMB,
                                                .drawsOne = first,
                                                .halfPrice = half},
                      [this](const reply::Home_BarrackDraw& won) { ShowResult(won.badges); });
        });
    }

    void RevealNext() {
        if (next == results.size()) return ndButton->SetVisible(true);
        BarrackResultNode& node = *results[next++];
        int64_t quality = GetRootDropType(node.drop.type) == DROP_TYPE::Item
                              ? Items().GetItemTemplate(node.drop.param).quality()
                              : 0;
        node.Show(quality == 2   ? "Effect01"
                  : quality == 3 ? "Effect02"
                                 : "Effect03",
                  "skeleton/ui/barrackresult", WeakCallback([this] { RevealNext(); }));
    }
};

const ViewClass barrackResultNodeView{
    "barrack.barrackresultnode", {.layout = "ui/barrack/barrack_result_node.csb"}, Make<BarrackResultNode>};
const ViewClass result{"barrack.barrackdrawresult",
                       {.layout = "ui/barrack/barrack_draw_result.csb", .popup = true},
                       Make<BarrackDrawResult>};

}  // namespace
