
#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedup.h"
#include "app/models/askforpayment.h"
#include "app/views/activity/activitypage.h"
#include "app/views/activity/wheelspin.h"
#include "app/views/base/dropcell.h"
#include "app/views/base/features.h"
#include "base/chance.h"
#include "config/activities.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/loadingbar.h"
#include "engine/palette.h"
#include "engine/panel.h"
#include "engine/timeline.h"
#include "message/activity.h"
#include "record/activity.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/bigwheel.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/localization.h"
#include "script/bind.h"

using namespace engine;

namespace {

struct Slot : Scope {
    Member<Node> ndDrop{*this, "ndDrop"}, imgLight{*this, "imgLight"};
    ViewPtr drop;
};
struct Chest : Scope {
    Member<Widget> lyTouch{*this, "lyTouch"};
    Member<Node> ndBox{*this, "ndBox"}, imgTaken{*this, "imgTaken"};
    Member<engine::Text> lbTimes{*this, "lbTimes"};
    ViewPtr box;
};

std::string ChestPicturePath(int number, bool isOpen) {
    if (isOpen) return "liveness/baoxiang_open";
    return number <= 3 ? "#mainmenu/baoxiang_" + std::to_string(number) + ".png" : "liveness/baoxiang";
}

class UIActivityBigWheel final : public ViewBase {
    Members<Slot> lySlot{*this, "lySlot"};
    Members<Chest> lyChest{*this, "lyChest"};
    Member<LoadingBar> pgTimes{*this, "pgTimes"};
    Member<engine::Text> lbTodayTimes{*this, "lbTodayTimes"}, lbSumTimes{*this, "lbSumTimes"},
        lbPeriod{*this, "lbPeriod"}, lbCost{*this, "lbCost"}, lbTenCost{*this, "lbTenCost"},
        lbFreeTime{*this, "lbFreeTime"};
    Member<Node> lbCostFree{*this, "lbCostFree"};
    Maybe<Node> lbFreeTimeDesc{*this, "lbFreeTimeDesc"}, ndHeroIcon{*this, "ndHeroIcon"};
    Member<Button> btChou{*this, "btChou"}, btTenChou{*this, "btTenChou"};
    std::optional<BigWheel> wheel;
    std::optional<WheelSpin> spin;
    NodePtr cover;  // blocks all touches while the wheel spins

    void onCreate(CallArgs) override {
        for (Slot& slot : lySlot) {
            slot.drop = AddDropCell(*slot.ndDrop);
            slot.imgLight->SetVisible(false);
        }
        for (Chest& chest : lyChest) {
            chest.box =
                AppStatic->createView("base.view.uiemptyview", "ui/activity/activity_indiana_node.csb");
            PutInto(*chest.ndBox, chest.box);
        }
        const char* host = "skeleton/herohead/b453";  // optional art: the skeleton file may be missing
        if (ndHeroIcon && IsSkeletonExist(host)) SetSkeletonAnima(*ndHeroIcon, host, "idle");
        btChou->OnClick([this] { SpinOnce(); });
        btTenChou->OnClick([this] { SpinTen(); });
        OnCleanup([this] { RemoveCover(); });
        Refresh();
    }

    // ---- display

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        auto record = OneRecord<record::bigwheel>();
        if (!BigWheel::Current()) return ShowEventEnded();
        wheel.emplace(record);
        for (Node* times : {&*lbTodayTimes, &*lbSumTimes}) times->SetVisible(true);
        SetLocalString(*lbTodayTimes, wheel->daily - wheel->left, wheel->daily);
        lbTodayTimes->SetTextColor(PaletteColor(wheel->left > 0 ? "leaf" : "rose"));
        SetLocalString(*lbSumTimes, record->sumWheelTimes());
        lbPeriod->SetText(getTimeStr(record->beginTime()) + "—" + getTimeStr(record->endTime()));
        ShowPrice(*lbCost, wheel->price);
        ShowPrice(*lbTenCost, wheel->price * 10);
        lbCostFree->SetVisible(wheel->free > 0);
        ShowWithBackground({&*lbCost}, wheel->free <= 0);
        for (Node* waits : {&*lbFreeTimeDesc, static_cast<Node*>(&*lbFreeTime)})
            waits->SetVisible(wheel->free <= 0);
        SetTimeCountDown(*lbFreeTime, {}, TodayAt(24));
        EnableButton(*btChou, wheel->left >= 1);
        EnableButton(*btTenChou, wheel->left >= 10);
        ShowSlots();
        ShowChests();
    }

    void ShowEventEnded() {
        lbPeriod->SetText(GetDesc("活动已结束"));
        StopTimeCountDown(*lbFreeTime);
        for (Node* times : {&*lbFreeTime, &*lbTodayTimes, &*lbSumTimes}) times->SetVisible(false);
        for (Node* part : {static_cast<Node*>(&*lbCost), static_cast<Node*>(&*lbTenCost)})
            ShowWithBackground({part}, false);
        for (Node* part : {&*lbCostFree, &*lbFreeTimeDesc}) part->SetVisible(false);
        for (Button* button : {&*btChou, &*btTenChou}) EnableButton(*button, false);
        for (Chest& chest : lyChest) {
            chest.lyTouch->SetTouchEnabled(false);
            GrayNode(*chest.ndBox, true);
            SetShaking(*chest.box, false);
        }
    }

    static void ShowPrice(engine::Text& text, double price) {
        SetLocalString(text, price);
        text.SetTextColor(PaletteColor(
            CostMgr::CheckCost(DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price).ok ? "white" : "rose"));
    }
    static void EnableButton(Button& button, bool allowed) {
        button.SetTouchEnabled(allowed);
        GrayNode(button, !allowed);
    }

    void ShowSlots() {
        script::Table rewards = wheel->Slots();
        int number = 0;
        for (Slot& slot : lySlot)
            if (script::Table reward = rewards.Sub(++number))
                ShowDropCell(*slot.drop, Drop(reward), {.named = false});
    }

    void ShowChests() {
        const ConfigTable<config::wheelchest> chests = wheel->Chests();
        const auto longest = static_cast<float>(std::max<int64_t>(1, chests.Sub(chests.Length()).times())),
                   reached = static_cast<float>(wheel->record->sumWheelTimes());
        pgTimes->SetPercent(100 * std::min(1.f, reached / longest));
        float start = pgTimes->Position().x - pgTimes->Anchor().x * pgTimes->GetSize().width;
        int number = 0;
        for (Chest& chest : lyChest) {
            config::wheelchest row = chests.Sub(++number);
            chest.Root().SetVisible(bool(row));
            if (!row) continue;
            bool taken = wheel->IsTaken(row), reached = wheel->IsReached(row);
            const Rect box = chest.Root().Box();
            const float place = start + pgTimes->GetSize().width * static_cast<float>(row.times()) / longest;
            chest.Root().SetPosition(chest.Root().Position().x + place - box.x - box.width / 2,
                                     chest.Root().Position().y);
            SetLocalString(*chest.lbTimes, row.times());
            chest.imgTaken->SetVisible(taken);
            SetIcon(chest.box->Part("ndIcon"), ChestPicturePath(number, taken), {.async = false});
            GrayNode(*chest.ndBox, !reached);
            SetShaking(*chest.box, reached && !taken);
            chest.lyTouch->SetTouchEnabled(!taken);
            chest.lyTouch->OnClick([this, row, reached] {
                OpenFeature(
                    "activity.uichest", row, reached,
                    [take = WeakCallback([this, row, reached] { TakeChest(row, reached); })] { take(); });
            });
        }
    }

    static void SetShaking(ViewBase& box, bool on) {
        Timeline& timeline = Timeline::Of(*box.getResourceNode());
        if (timeline.IsPlaying() == on) return;
        if (on)
            timeline.Play("shake", true);
        else
            timeline.GoTo(0);
    }

    void TakeChest(const config::wheelchest& row, bool reached) {
        if (!reached) return FloatMsg("开启条件不足，请继续夺宝", false);
        AskServer(*this, request::Activity_BigWheel_GetTimesReward{.chest = row.id()},
                  [row] { OpenFeature("bag.uibagget", row.dropList()); });
    }

    // ---- spinning

    static bool AskForGold(double price) {
        return AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price});
    }

    void SpinTen() {
        if (!wheel || !AskForGold(wheel->price * 10)) return;
        AskServer(*this, request::Activity_BigWheel_ReqWheel{.tenTimes = true},
                  [](const reply::Activity_BigWheel_ReqWheel& won) {
                      DropList drops;
                      for (const auto& prize : won.prizes)
                          drops.emplace_back(prize.type, prize.param, prize.amount);
                      OpenFeature("bag.uibagget", ToValue(drops));
                  });
        RefuseHastyNextTap();
    }

    void SpinOnce() {
        if (!wheel || spin || (wheel->free <= 0 && !AskForGold(wheel->price))) return;
        if (wheel->free > 0) ExpectRecordChange("bigwheel");
        RefuseHastyNextTap();  // refuses a hasty second tap, because the next spin might not be free
        spin.emplace(base::RandomBetween(1, WheelSpin::slots));
        CoverScreen();
        addEnterFrame(*this, "wheel", [this](double elapsed) { AdvanceLight(elapsed); });
        AskServer(
            *this, request::Activity_BigWheel_ReqWheel{.tenTimes = false},
            [this](const reply::Activity_BigWheel_ReqWheel& won) {
                const int64_t slot = won.prizes.empty() ? 0 : won.prizes.back().slot;
                if (slot >= 1 && slot <= WheelSpin::slots && spin)
                    spin->SetResult(static_cast<int>(slot));
                else
                    StopWheel();
            },
            [this] { StopWheel(); });
    }

    void CoverScreen() {
        auto panel = New<Panel>();
        panel->SetSize(TheEngine().VisibleSize());
        panel->SetAnchor({0, 0});
        panel->SetTouchEnabled(true);
        panel->OnClick(WeakCallback([this] { ShowResult(); }));
        TheEngine().RunningScene()->AddChild(panel, 100);
        cover = panel;
    }

    void AdvanceLight(double elapsed) {
        int lit = spin->AdvanceToNextSlot(elapsed);
        if (lit) LightUpSlot(lit);
        if (lit && spin->HasStopped()) CallLater(WeakCallback([this] { ShowResult(); }), 0.2);
    }

    void LightUpSlot(int number) {
        constexpr double fade = 0.05;
        int i = 0;
        for (Slot& slot : lySlot) {
            Node& light = *slot.imgLight;
            bool on = ++i == number;
            if (light.IsVisible() == on) continue;
            light.StopActions();
            if (on) light.SetOpacity(0);
            light.SetVisible(true);
            light.Run(on ? FadeIn(fade)
                         : Sequence({FadeOut(fade), Call([&light] { light.SetVisible(false); })}));
        }
    }

    // Runs when the wheel stops, or earlier when the player skips the animation.
    void ShowResult() {
        if (!spin || !spin->Result()) return;
        script::Table reward = wheel->Slots().Sub(spin->Result());
        StopWheel();
        OpenFeature("bag.uibagget", ToValue({Drop(reward)}));
    }

    void StopWheel() {
        spin.reset();
        removeEnterFrame(*this, "wheel");
        LightUpSlot(0);
        RemoveCover();
    }
    void RemoveCover() {
        if (cover) std::exchange(cover, nullptr)->RemoveFromParent();
    }
};

const ViewClass activityBigWheelView{
    "activity.uiactivitybigwheel", {.layout = "ui/activity/activity_indiana.csb"}, Make<UIActivityBigWheel>};
bool IsShowing() { return BigWheel::Current().has_value(); }
bool IsHaveDot() {  // also called after the activity has ended, while its tab is still listed
    const auto wheel = BigWheel::Current();
    return wheel && wheel->HasDot();
}
const ActivityPage activityBigWheelPage{"bigwheel", {.shows = IsShowing, .dot = IsHaveDot}};
const ScriptModule bigWheelModule{
    "UIActivityBigWheel",
    {{"IsShowing", script::Method<&IsShowing>}, {"IsHaveDot", script::Method<&IsHaveDot>}}};

}  // namespace
