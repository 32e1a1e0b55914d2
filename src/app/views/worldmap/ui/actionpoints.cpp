#include "app/views/worldmap/ui/actionpoints.h"

#include <map>

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/letters.h"
#include "app/views/base/buyactpoint.h"
#include "base/format.h"
#include "base/log.h"
#include "config/shops.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "rules/clock/servertime.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencytypes.h"

using namespace engine;

namespace {

constexpr float popScale = 1.15f, growthInAFrame = 0.05f;
constexpr int growTag = 1, shrinkTag = 2;

struct SharedCounter {
    std::map<std::string, int64_t> locks;  // name -> end time
    double points = 0;
};
SharedCounter& TheSharedCounter() {
    static SharedCounter counting;
    return counting;
}

double CurrentPoints() {
    auto amount = ActPoints().GetCurrentActPoint(CURRENCY_TYPE::ActionPt);
    return amount ? amount->now : 0;
}

}  // namespace

ActionPointCounter::ActionPointCounter(const Parts& parts) : parts_(parts) {
    parts_.buy.OnClick([] { BuyActPoint(CURRENCY_TYPE::ActionPt); });
    parts_.about.OnClick([about = &parts_.about] {
        AppStatic->createViewAs<HintBase>("hint.hintplayerenergy", int{CURRENCY_TYPE::ActionPt})
            ->ShowBeside(*about, HintSide::Down);
    });
    Refresh();
}

void ActionPointCounter::Refresh() {
    if (!IsLocked()) Show(CurrentPoints());
}

void ActionPointCounter::Show(double points) {
    if (shown_ == points) return;
    shown_ = points;
    double maximum = ActPoints().GetRecoverTmpl(CURRENCY_TYPE::ActionPt).maxPoint();
    if (parts_.text && parts_.maximum) {
        SetLocalString(*parts_.text, points);
        SetLocalString(*parts_.maximum, maximum);
    } else if (parts_.text) {
        SetLocalString(*parts_.text, points, maximum);
    } else {
        SetSpriteFrameStr(parts_.digits, base::NumberText(points) + "/" + base::NumberText(maximum),
                          {.spacing = -2});
    }
    parts_.bar.SetPercent(maximum > 0 ? static_cast<float>(points * 100 / maximum) : 100);
}

void ActionPointCounter::Add(double points) {
    Show(TheSharedCounter().points += points);
    Node& icon = parts_.icon;
    if (icon.IsRunningAction(growTag)) return printInfo("scale up action is not done");
    icon.StopAction(shrinkTag);
    const auto shrink = [&icon] { icon.Run(EffectScaleTo(4 * frameSeconds, 1), shrinkTag); };
    const double growing = (popScale - icon.EffectScale().x) / growthInAFrame / 60;
    if (growing <= frameSeconds) return shrink();
    icon.Run(Sequence({EffectScaleTo(growing, popScale), Call(shrink)}), growTag);
}

void ActionPointCounter::Lock(const std::string& name, double seconds) {
    int64_t& end = TheSharedCounter().locks[name];
    end = std::max(end, ServerTime() + static_cast<int64_t>(seconds));
    TheSharedCounter().points = CurrentPoints();
}

void ActionPointCounter::Unlock(const std::string& name) { TheSharedCounter().locks.erase(name); }

bool ActionPointCounter::IsLocked() {
    std::erase_if(TheSharedCounter().locks, [](const auto& lock) { return lock.second <= ServerTime(); });
    return !TheSharedCounter().locks.empty();
}
