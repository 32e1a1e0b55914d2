#include "app/views/city/queuerow.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/models/askforpayment.h"
#include "app/models/buildingwork.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/features.h"
#include "app/views/base/purchase.h"
#include "app/views/city/cityactions.h"
#include "engine/engine.h"
#include "message/soldiers.h"
#include "record/army.h"
#include "record/city.h"
#include "record/player.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/soldierprices.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"

using engine::Node;

namespace {

std::string GoldName() { return Currencies().GetCurrencyName(CURRENCY_TYPE::RMB); }

}  // namespace

bool IsBeginnersCity() {
    constexpr int64_t grown = 5;
    return City().LevelOfFunc(CityMgr::BuildingFunc_Hall) < grown;
}

void QueueRow::Setup(Queue queue, int64_t number, std::function<void()> leave, bool isOlder) {
    isOlder_ = isOlder;
    queue_ = queue;
    number_ = number;
    leave_ = std::move(leave);
    btSpeed->OnClick([this] { SpeedUp(); });
    btHelp->OnClick([this] {
        if (work_) AskForHelp(work_);
    });
    btOpon->OnClick([this] { Hire(); });
    btAdd->OnClick([this] { OpenWorkScreen(); });
    imgDot->SetVisible(IsBeginnersCity());
    if (isOlder) btAdd->SetTitle(GetDesc(queue == Queue::Build ? "立即建造" : "立即训练"));
}

void QueueRow::Show(const RecordPtr& work) {
    bool builds = queue_ == Queue::Build;
    work_ = work && (!builds || IsInFuture(work->Int("upgradeTime"))) ? work : nullptr;
    working->SetVisible(work_ != nullptr);
    lyTime->SetVisible(work_ != nullptr);
    for (Node* part : {static_cast<Node*>(&*btAdd), static_cast<Node*>(&*btOpon), &*rest, &*unlock})
        part->SetVisible(false);
    SetVisible(true);
    if (!work_)
        ShowFree();
    else if (builds)
        ShowBuilding(AsPtr<record::homebuilding>(work_));
    else
        ShowTraining(AsPtr<record::trainsoldier>(work_));
}

void QueueRow::ShowFree() {
    bool builds = queue_ == Queue::Build;
    int64_t owned = PlayerRecord()->Int(builds ? "worker" : "trainer");
    int64_t places = isOlder_ ? owned : builds ? BuildSlotCount() : TrainSlotCount();
    const script::Table offer = FindHireOffer(queue_);
    bool isFree = number_ <= places, isNext = !isFree && number_ == owned + 1 && offer;
    SetVisible(isFree || isNext);
    for (Node* part : {static_cast<Node*>(&*btAdd), &*rest}) part->SetVisible(isFree);
    for (Node* part : {static_cast<Node*>(&*btOpon), &*unlock}) part->SetVisible(isNext);
    if (isFree)
        lbName->SetText(GetDesc(builds ? "建筑工人空闲中" : "训练场地空闲中"));
    else
        lbName->SetText(GetDesc(builds ? "雇佣一个新的建筑工" : "雇佣一个新的训练工"));
    SetIcon(*ndIcon, isNext ? "other/newhomework" : builds ? "other/btn_build" : "other/btn_train");
    ScaleIcon(1);
    const CostList price = isOlder_ && isNext ? ReadCosts(offer) : CostList();
    if (price.empty()) return;
    working->SetVisible(true);
    btSpeed->SetVisible(false);
    btHelp->SetVisible(false);
    ShowPrice(price[0].param, price[0].value);
}

void QueueRow::ShowPrice(int64_t currency, double price) {
    ShowWithBackground({&*optCostType, &*optCostValue}, price > 0);
    optCostFree->SetVisible(price <= 0);
    SetCurrency(currency, price, {&*optCostType, &*optCostValue});
}

// Scales the icon, because pictures of running work are larger than other icons. `customScale`: the scale in
// custom layouts.
void QueueRow::ScaleIcon(float customScale) {
    if (!iconScale_) iconScale_ = ndIcon->Scale();
    ndIcon->SetScale(*iconScale_ * ChooseCardScale(*getResourceNode(), 1, customScale));
}

void QueueRow::ShowWork(const std::string& icon, const std::string& name, int64_t left, double percent) {
    SetIcon(*ndIcon, icon);
    ScaleIcon(0.6f);
    lbName->SetText(name);
    lbTime->SetText(ClockText(left));
    timeBar->SetPercent(static_cast<float>(percent));
}

// ---- builders

void QueueRow::ShowBuilding(const PtrTo<record::homebuilding>& work) {
    BuildingState building = BuildingStateOf(work->tmplId());
    const int64_t left = SecondsUntil(building.upgradeTime);
    const double whole = building.NextLevelRow().buildTime();
    std::string name = GetDesc("{1}升级中", GetDesc(building.tmpl.name()));
    if (!isOlder_) name += " " + GetDesc("lv{1}", building.level);
    ShowWork("city/icon_" + building.tmpl.icon().Text(1), name, left,
             whole > 0 ? 100 - 100 * left / whole : 0);
    const bool asksHelp = !isOlder_ && left > FreeFinishWindow && MayAskHelp(work);
    btHelp->SetVisible(asksHelp);
    btSpeed->SetVisible(!asksHelp);
    const bool tellsWhole = isOlder_ && left > FreeFinishWindow;
    const int64_t gold = tellsWhole ? CityMgr::GetFastBuildCostGold(static_cast<double>(left))
                                    : GoldToFinish(building.upgradeTime);
    ShowPrice(CURRENCY_TYPE::RMB, static_cast<double>(gold));
    if (asksHelp) ShowWithBackground({&*optCostType, &*optCostValue}, false);
}

void QueueRow::SpeedUpBuilding() {
    int64_t id = work_->Int("tmplId");
    if (isOlder_) return FinishBuildingForGold(BuildingStateOf(id));
    auto price = static_cast<double>(GoldToFinish(work_->Int("upgradeTime")));
    if (price <= 0) return FinishBuilding(id, number_);
    ConfirmGoldPayment("是否要花费{2}{1}增加一个完成建造？", price,
                       WeakCallback([this, id] { FinishBuilding(id, number_); }));
}

// ---- training places

void QueueRow::ShowTraining(const PtrTo<record::trainsoldier>& batch) {
    auto soldier = Soldiers().GetSoldierTemplate(batch->tmplId());
    const int64_t left = SecondsUntil(batch->endTime());
    double whole = TrainingSeconds(batch);
    std::string name = GetDesc("{1}训练中", GetDesc(soldier.name())) + " ×" + std::to_string(batch->amount());
    ShowWork("head/" + soldier.resid(), name, left, whole > 0 ? 100 * static_cast<double>(left) / whole : 0);
    btHelp->SetVisible(false);
    btSpeed->SetVisible(true);
    ShowPrice(CURRENCY_TYPE::RMB, static_cast<double>(Soldiers().GetFastTrainCostGold(whole)));
    if (!isOlder_) ShowWithBackground({&*optCostType, &*optCostValue}, false);
}

void QueueRow::SpeedUpTraining() {
    auto price = static_cast<double>(
        Soldiers().GetFastTrainCostGold(TrainingSeconds(AsPtr<record::trainsoldier>(work_))));
    int64_t batch = work_->dataId();
    AlertBuy(GetDesc("是否要花费{1}{2}立即完成训练", price, GoldName()), CURRENCY_TYPE::RMB, price,
             WeakCallback([price, batch] {
                 const auto order = GetRecord<record::trainsoldier>(batch);
                 if (!order || order->endTime() <= ServerTime()) return;  // already finished
                 if (!AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price})) return;
                 AskServer(request::Soldier_InstantBuild{.trainsoldierId = batch, .finishNow = true});
             }));
}

// ---- buttons

void QueueRow::SpeedUp() {
    if (!work_) return;
    queue_ == Queue::Build ? SpeedUpBuilding() : SpeedUpTraining();
}

void QueueRow::Hire() {
    const CostList price = ReadCosts(FindHireOffer(queue_));
    const Cost first = price.empty() ? Cost() : price[0];  // no price if the place needs the monthly card
    bool builds = queue_ == Queue::Build;
    const char* card = builds ? "购买月卡可以额外获得建造队列，你是否需要购买月卡？"
                              : "购买月卡可以额外获得训练队列，你是否需要购买月卡？";
    const char* text =
        builds ? "是否要花费{2}{1}增加一个永久建造队列？" : "是否要花费{2}{1}增加一个永久训练队列？";
    AskToHire(*this, queue_,
              {isOlder_ ? "" : GetDesc(card),
               GetDesc(text, Currencies().GetCurrencyName(first.param), first.value)});
}

void QueueRow::OpenWorkScreen() {
    if (queue_ == Queue::Build) {
        OpenFeature("city.uihall", isOlder_ ? 0 : number_);
        if (isOlder_) leave_();
        return;
    }
    AppStatic->enterScene("soldier.uisoldierlist");
    if (!isOlder_) leave_();
}

static const ViewClass queueRowView{
    "city.uicitycdgroupnode", {.layout = "ui/city/city_cd_node.csb"}, Make<QueueRow>};
