#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/recordwait.h"
#include "app/controls/sliderbar.h"
#include "app/models/askforpayment.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/modelinits.h"
#include "app/views/base/purchase.h"
#include "app/views/base/soldierwidgets.h"
#include "app/views/city/hiring.h"
#include "app/views/soldier/soldierentry.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/loadingbar.h"
#include "message/soldiers.h"
#include "record/army.h"
#include "rules/army/soldierprices.h"
#include "rules/army/teammgr.h"
#include "rules/city/citywork.h"
#include "rules/clock/servertime.h"
#include "rules/clock/timetexts.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/tasks/strengthening.h"

using namespace engine;
using script::Table;

namespace {

// Trains soldiers of one type. If all training slots are in use, offers another slot or the
// completion of the next training.
class UISoldierRecruit final : public ViewBase {
    Member<Button> btnClose{*this, "btnClose"}, btnTrain{*this, "btnTrain"}, btnMinus{*this, "btnMinus"},
        btnPlus{*this, "btnPlus"}, btnMax{*this, "btnMax"};
    Member<Slider> sliderBuy{*this, "sliderBuy"};
    Member<Node> nodeIcon{*this, "nodeIcon"}, costNode{*this, "costNode"};
    Member<Widget> nodeHead{*this, "nodeHead"};
    Members<Node> pinzhi{*this, "pinzhi"};
    Members<Text> lbDesc{*this, "lbDesc"};
    Member<Text> soldierName{*this, "soldierName"}, labelAmount{*this, "labelAmount"},
        lbErrDesc{*this, "lbErrDesc"};
    Maybe<Text> labelLevel{*this, "labelLevel"}, labelStar{*this, "labelStar"}, trainTime{*this, "trainTime"};
    Maybe<Node> nodeTime{*this, "nodeTime"};

    script::Value soldier;
    std::optional<UISliderBar> slider;
    int64_t limit = 0;
    bool wantsNoCard = false;

    void onCreate(CallArgs args) override {  // args: {tmplId, level, star}
        soldier = args[0];
        auto tmpl = TemplateOf(soldier);
        int64_t tmplId = soldier["tmplId"].Int(), level = soldier["level"].Int();
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        SetSoldierModel(*nodeIcon, tmpl.resid(), &*nodeHead);
        pinzhi.ShowOnly(tmpl.grade(1));
        lbDesc.ShowOnly(1);
        soldierName->SetText(tmpl.name());
        if (labelLevel) SetSoldierLevelTag(tmplId, level, {.whole = &*labelLevel});
        if (labelStar) labelStar->SetText(soldier["star"].Text());

        limit = Soldiers().GetSoldierBuildLimit();
        slider.emplace(*this, UISliderBar::Parts{*btnMinus, *btnPlus, &*sliderBuy, &*labelAmount, &*btnMax},
                       static_cast<int>(limit), [this](int amount) {
                           ShowPrices(*costNode, Price(amount));
                           const int64_t seconds =
                               TrainingSeconds(soldier["tmplId"].Int(), soldier["level"].Int(), amount);
                           trainTime->SetText(ClockText(seconds));
                           nodeTime->SetVisible(seconds > 0);
                       });
        slider->setCurAmount(static_cast<int>(std::max<int64_t>(1, AffordableSoldierCount(tmplId, level))));

        auto barracks = Soldiers().GetBarrackTmpl();
        bool canTrain = barracks && barracks.soldierBuildLv() >= level;
        btnTrain->SetVisible(canTrain);
        lbErrDesc->SetVisible(!canTrain);
        SetLocalString(*lbErrDesc, Soldiers().GetSoldierBuildNeedBarrack(level));
        btnTrain->OnClick([this] { Train(); });
        RegisterGuidePlace(*this, "train", [this](int64_t) {  // guides don't lead to a purchase
            return IsTrainSlotFree() ? GuidePlace{btnTrain->Self()} : GuidePlace{};
        });
        RegisterGuidePlace(*this, "recruits", [this](int64_t) {
            const bool isMissing = FindImprovementTarget(Improvement::Recruit, Guides().LackedCurrency()) ==
                                   soldier["tmplId"].Int();
            return isMissing ? GuidePlace{btnTrain->Self()} : GuidePlace{};
        });
    }

    CostList Price(int amount) {
        return TrainingPrice(soldier["tmplId"].Int(), soldier["level"].Int(), amount);
    }

    void Train() {
        int amount = slider->Amount();
        if (amount <= 0 || limit <= 0 || !AskForPayment(Price(amount))) return;
        if (IsTrainSlotFree()) return OrderSoldiers(amount);
        if (!wantsNoCard && FindHireOffer(Queue::Train)) return OfferQueuePlace();
        if (const auto running = RunningTrainings(); !running.empty()) return OfferSpeedUp(running.front());
        FloatMsg(GetDesc("兵营训练队列已满"), false);
    }

    // Orders soldiers. Some of them can be available immediately. A training starts for the others.
    void OrderSoldiers(int amount) {
        const auto begins = [known = RunningTrainings()] {
            return std::ranges::any_of(RunningTrainings(), [&known](const auto& order) {
                return !std::ranges::count(known, order);
            });
        };
        const auto gained = [type = soldier, former = ReserveOf(soldier).ready] {
            return ReserveOf(type).ready - former;
        };
        const auto told = WeakCallback([this, amount, gained] {
            CloseSecondaryView(*this);
            FloatMsg(gained() < amount ? GetDesc("训练开始")
                                       : GetDesc("获得{1}x{2}", TemplateOf(soldier).name(), amount),
                     true);
        });
        AskServer(*this,
                  request::Soldier_Build{.tmplId = soldier["tmplId"].Int(), .amount = amount, .unused = 0},
                  [begins, gained, told] {
                      AwaitRecords([=] { return begins() || gained() > 0; }, told, WaitMode::PlayerWaits);
                  });
    }

    void OfferQueuePlace() {
        CostList price = ReadCosts(FindHireOffer(Queue::Train));
        Cost first = price.empty() ? Cost() : price[0];  // with the monthly card there can be no price
        AskToHire(*this, Queue::Train,
                  {GetDesc("训练队列已满，购买月卡可以额外获得训练队列，你是否需要购买月卡？"),
                   GetDesc("兵营训练队列已满") + "\n" +
                       GetDesc("是否要花费{2}{1}增加一个永久训练队列？",
                               Currencies().GetCurrencyName(first.param), first.value)},
                  WeakCallback([this] { Train(); }), WeakCallback([this] {
                      wantsNoCard = true;
                      Train();
                  }));
    }

    void OfferSpeedUp(const PtrTo<record::trainsoldier>& order) {
        auto left = static_cast<double>(order->endTime() - ServerTime());
        auto gold = static_cast<double>(Soldiers().GetFastTrainCostGold(left));
        AlertBuy(
            GetDesc("是否要花费{1}{2}立即消除冷却", gold, Currencies().GetCurrencyName(CURRENCY_TYPE::RMB)),
            CURRENCY_TYPE::RMB, gold, WeakCallback([this, gold, id = order->dataId()] {
                if (AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, gold}))
                    AskServer(*this, request::Soldier_Accele{.trainsoldierId = id}, [this] {
                        AwaitRecords(IsTrainSlotFree, WeakCallback([this] { Train(); }),
                                     WaitMode::PlayerWaits);
                    });
            }));
    }
};

const ViewClass soldierRecruitView{"soldier.uisoldierrecruit",
                                   {.layout = "ui/soldier/solider_recruit.csb", .popup = true},
                                   Make<UISoldierRecruit>};

}  // namespace
