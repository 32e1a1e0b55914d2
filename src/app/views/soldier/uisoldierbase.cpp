#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/sliderbar.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/controls/usedup.h"
#include "app/views/base/features.h"
#include "app/views/base/modelinits.h"
#include "app/views/soldier/soldierentry.h"
#include "app/views/soldier/soldierlook.h"
#include "engine/button.h"
#include "message/soldiers.h"
#include "record/army.h"
#include "rules/army/soldierprices.h"
#include "rules/city/citywork.h"
#include "rules/tables/localization.h"

using namespace engine;
using script::Table;
using script::Value;

namespace {

// Describes a soldier type, with buttons for upgrades and training. For screens that
// embed it in their own layout.
class UISoldierBase final : public ViewBase {
    struct Attribute : Scope {
        Member<Text> attrVal{*this, "attrVal"};
        Maybe<Node> nodeIcon{*this, "nodeIcon"};
    };
    Members<Attribute> soldierAttr{*this, "soldierAttr"};
    Member<Text> soldierDesc{*this, "soldierDesc"}, soldierLevel{*this, "soldierLevel"},
        soldierStar{*this, "soldierStar"}, trainAmt{*this, "trainAmt"}, trainTime{*this, "trainTime"};
    Member<Button> btUpgradeLv{*this, "btUpgradeLv"}, btUpgradeStar{*this, "btUpgradeStar"},
        btReduce{*this, "btReduce"}, btRise{*this, "btRise"}, btTrain{*this, "btTrain"};
    Member<Slider> sliderBuy{*this, "sliderBuy"};
    Member<Node> costNode{*this, "costNode"};

    Value soldier;
    std::optional<UISliderBar> slider;
    int amount = 0;
    bool drawn = false;

    void onCreate(CallArgs args) override {  // args: the soldier's record
        soldier = MergeInfo({args[0], TemplateOf(args[0])});
        static const char* const keys[] = {"兵种种族", "兵种类型", "兵种射程", "兵种速度"};
        for (int i = 1; i <= HideUnusedAndCountUsed(soldierAttr, std::size(keys)); ++i) {
            Node& row = soldierAttr[i].Root();
            soldierAttr[i].RootAs<Widget>().OnClick(
                [&row, key = keys[i - 1]] { ExplainSoldierAttribute(row, key); });
        }
        btUpgradeLv->OnClick([this] {
            if (HasNextLevel(soldier)) OpenFeature("soldier.uisoldieruplv", soldier);
        });
        btUpgradeStar->OnClick([this] {
            if (HasNextStar(soldier)) OpenFeature("soldier.uisoldierupstar", soldier);
        });
        btTrain->OnClick([this] { Train(); });
        slider.emplace(*this, UISliderBar::Parts{*btReduce, *btRise, &*sliderBuy, &*trainAmt}, 0,
                       [this](int chosen) { ShowPrice(chosen); });
        onUpdate();
    }

    void ShowPrice(int chosen) {
        CostList costs = TrainingPrice(soldier["tmplId"].Int(), soldier["level"].Int(), chosen);
        if (costs.empty()) return;
        amount = chosen;
        ShowPrices(*costNode, costs);
        if (const double seconds = TemplateOf(soldier).buildTime().Number(soldier["level"].Int()))
            trainTime->SetText(ClockText(std::ceil(seconds * chosen)));
    }

    void Train() {
        if (amount <= 0 || IsHastyTap()) return;
        if (TrainSlotCount() <= static_cast<int64_t>(AllRecords<record::trainsoldier>().size()))
            return FloatMsg(GetDesc("兵营训练队列已满"), false);
        ExpectRecordChange("trainsoldier");
        AskServer(*this, request::Soldier_Build{.tmplId = soldier["tmplId"].Int(), .amount = amount}, [this] {
            onUpdate();
            FloatMsg(GetDesc("训练开始"), true);
        });
    }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        auto tmpl = TemplateOf(soldier);
        int64_t level = soldier["level"].Int(), star = soldier["star"].Int();
        AttributeMap values = Soldiers().GetSoldierAttrs(soldier["tmplId"].Int(), static_cast<int>(star),
                                                         static_cast<int>(level));
        const std::string texts[] = {GetDesc("soldierRace", tmpl.race()), GetDesc("soldierType", tmpl.type()),
                                     GetDesc("soldierRange", tmpl.range()),
                                     GetDesc("soldierSpeed", values["speed"])};
        const std::string icons[] = {"soldiertype/race_" + std::to_string(tmpl.race()),
                                     "soldiertype/type_" + std::to_string(tmpl.type()), "", ""};
        for (int i = 1; i <= HideUnusedAndCountUsed(soldierAttr, std::size(texts)); ++i) {
            SetLocalString(*soldierAttr[i].attrVal, texts[i - 1]);
            if (soldierAttr[i].nodeIcon) SetIcon(*soldierAttr[i].nodeIcon, icons[i - 1]);
        }
        soldierDesc->SetText(tmpl.desc());
        soldierLevel->SetText(std::to_string(level));
        soldierStar->SetText(std::to_string(star));
        GrayNode(*btUpgradeLv, !HasNextLevel(soldier));
        GrayNode(*btUpgradeStar, !HasNextStar(soldier));
        LimitTrainingAmount();
        GrayNode(*btTrain, AllRecords<record::trainsoldier>().size() >= 3);
    }

    void LimitTrainingAmount() {
        const int64_t tmplId = soldier["tmplId"].Int(), level = soldier["level"].Int();
        if (TrainingPrice(tmplId, level, 1).empty()) return;
        const int most = static_cast<int>(AffordableSoldierCount(tmplId, level));
        slider->setMaxAmount(most);
        if (!std::exchange(drawn, true)) slider->setCurAmount(most);
    }
};

const ViewClass soldierBaseView{
    "soldier.uisoldierbase", {.layout = "ui/soldier/solider_single_common.csb"}, Make<UISoldierBase>};

}  // namespace
