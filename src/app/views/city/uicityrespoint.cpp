#include "app/controls/deliveredart.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/signalcolors.h"
#include "app/controls/timelineutil.h"
#include "app/views/city/cityactions.h"
#include "app/views/city/citymap.h"
#include "app/views/city/cityviews.h"
#include "engine/action.h"
#include "engine/button.h"
#include "rules/city/fieldyields.h"
#include "rules/economy/currencytypes.h"

using namespace engine;

namespace {

constexpr Vec2 driveStart{-1233, -663};
constexpr double driveSeconds = 7, fadeSeconds = 0.3;
constexpr int driveTag = 111;
constexpr const char* skeleton = "skeleton/ui/carriage";

// A carriage that arrives when the resource points on the map have a yield, waits with a bubble, and
// disappears after the yield has been collected.
class UICityResPoint final : public ViewBase {
    Member<Node> nodeHorse{*this, "nodeHorse"}, collectIcon{*this, "collectIcon"},
        collectBg{*this, "collectBg"};
    Member<Widget> collectContainer{*this, "collectContainer"};
    int64_t currency = 0;
    bool overCollect = false;  // the carriage has arrived and shows its bubble

    void onCreate(CallArgs args) override {  // currency, map, x and y on the map
        currency = args[0].Int();
        CityMap& map = *args.GetOrThrow<CityMap>(1, "the city's map");
        map.Pin(*this, {static_cast<float>(args[2].Number()), static_cast<float>(args[3].Number())});
        const auto road = New<Node>();  // scales with the ground, unlike the bubble
        AddChild(road, -1);
        map.Pin(*road, {}, 1);
        const NodePtr carriage = nodeHorse->Self();
        carriage->RemoveFromParent(false);
        road->AddChild(carriage);
        SetIcon(*collectIcon, SmallCurrencyIcon(currency), {.async = false});
        for (Node* node : {&*nodeHorse, static_cast<Node*>(&*collectContainer)}) {
            node->SetCascadeOpacity(true);
            node->SetOpacity(0);
        }
        collectContainer->OnClick([this] {
            if (IsStorageFull(currency)) return FloatMsg("仓库已满", false);
            CollectAllYields(*this);
        });
        collectContainer->SetTouchEnabled(false);  // while it is invisible, nodes behind it get the taps
        PlayTimeline(*this, "shake");
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        if (UncollectedInFields(currency) <= 0) return HideCarriage();
        collectBg->SetTint(IsStorageFull(currency) ? fullStorageTint : Color{});
        if (CityViews().IsHorseMoved(currency))
            ShowArrived();
        else if (!nodeHorse->IsRunningAction(driveTag))
            Drive();
    }

    void Drive() {
        nodeHorse->StopActions();
        SetSkeletonAnima(*nodeHorse, skeleton, "Move");
        nodeHorse->SetPosition(driveStart);
        nodeHorse->SetOpacity(255);
        nodeHorse->Run(Sequence({MoveTo(driveSeconds, {0, 0}), Call([this] {
                                     CityViews().SetHorseMoved(currency, true);
                                     ShowArrived();
                                 })}),
                       driveTag);
    }

    void ShowArrived() {
        nodeHorse->SetPosition(0, 0);
        SetSkeletonAnima(*nodeHorse, skeleton, "Stand");
        collectContainer->SetTouchEnabled(true);
        if (std::exchange(overCollect, true)) return;
        Fade(FadeIn);
    }

    void HideCarriage() {
        if (nodeHorse->IsRunningAction(driveTag) || overCollect) Fade(FadeOut);
        overCollect = false;
        collectContainer->SetTouchEnabled(false);
        CityViews().SetHorseMoved(currency, false);
    }

    void Fade(ActionPtr (*how)(double)) {
        for (Node* node : {&*nodeHorse, static_cast<Node*>(&*collectContainer)}) {
            node->StopActions();
            node->Run(how(fadeSeconds));
        }
    }
};

const ViewClass cityResPointView{
    "city.uicityrespoint", {.layout = "ui/city/city_main_respoint.csb"}, Make<UICityResPoint>};

}  // namespace
