#include "app/debug/devconsole.h"

#include "app/controls/app.h"
#include "app/controls/reports.h"
#include "app/debug/devprint.h"
#include "app/debug/framereports.h"
#include "engine/engine.h"

using engine::TheEngine;
using engine::Touch;

DevConsoleGate& DevConsoleGate::Instance() {
    static auto* gate = new DevConsoleGate;
    return *gate;
}

void DevConsoleGate::Start() {
    DevPrint.Start();
    ShowFrameReports();
    if (listener_) return;
    engine::TouchListener listener;
    listener.swallow = false;
    listener.began = [this](const Touch& touch) {
        if (fingers_.contains(touch.id)) OnTouchEnded(touch.id);  // the end of the previous touch was lost
        fingers_.insert(touch.id);
        mostFingers_ = std::max(mostFingers_, fingers_.size());
        return true;
    };
    listener.ended = [this](const Touch& touch) { return OnTouchEnded(touch.id), false; };
    listener.cancelled = [this](const Touch& touch) { OnTouchCancelled(touch.id); };
    listener_ = TheEngine().touches.ListenWithPriority(-2, std::move(listener));
}

void DevConsoleGate::OnTouchEnded(int id) {
    if (!fingers_.erase(id) || !fingers_.empty()) return;
    taps_ = std::exchange(mostFingers_, 0) == 4 ? taps_ + 1 : 0;
    if (taps_ < 3) return;
    taps_ = 0;
    if (!Hooks().testServer) return;
    IsOpen() ? Close() : Open();
}

void DevConsoleGate::OnTouchCancelled(int id) {
    if (!fingers_.erase(id) || !fingers_.empty()) return;
    mostFingers_ = 0;
    taps_ = 0;
}

void DevConsoleGate::Open() {
    if (view_ || !TheEngine().RunningScene()) return;
    TheEngine().showsStatistics = true;
    view_ = AppStatic->createView("debug.devconsoleview");
    TheEngine().RunningScene()->AddChild(view_, 100);
    view_->OnCleanup([this, own = view_.get()] {
        if (view_.get() != own) return;
        TheEngine().KeepAliveForFrame(std::exchange(view_, nullptr));
        TheEngine().scheduler.Once(0, [this] { Open(); });
    });
}

void DevConsoleGate::Close() {
    if (ViewPtr view = std::exchange(view_, nullptr)) view->RemoveFromParent();
}
