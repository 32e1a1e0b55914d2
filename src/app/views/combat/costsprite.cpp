#include "app/views/combat/costsprite.h"

#include <cmath>

#include "app/controls/readable.h"
#include "app/views/combat/starrow.h"
#include "engine/action.h"
#include "engine/layout.h"

using namespace engine;

namespace {

constexpr double barFrames = 30;  // approximate frames for moving a bar to its new value

// The count's text from the layout, or a new one if the layout only has its parent.
std::shared_ptr<Text> FindOrAddCountText(Node& panel) {
    if (auto* drawn = FindNodeOfType<Text>(panel, "lbCount")) return drawn->Self<Text>();
    auto text = New<Text>("", 20, boldFont);
    text->SetOutline({0, 0, 0}, 2);
    panel.AddChild(text);
    return text;
}

}  // namespace

CostSprite::CostSprite() {
    layout_ = LoadLayout("ui/costbar.csb");
    layout_->SetVisible(false);  // until a unit is assigned
    AddChild(layout_);
    count_ = FindOrAddCountText(FindPart(*layout_, "panel_text"));
    floating_ = FindPart(*layout_, "panel_cost").Self();
}

void CostSprite::initWithParent(const battle::CombatSoldier& soldier) {
    if (std::exchange(soldier_, &soldier)) return;
    for (bool isDefend : {false, true}) {
        Node& side = FindPart(*layout_, isDefend ? "lyDef" : "lyAtk");
        side.SetVisible(isDefend == soldier.isDefend);
        if (!side.IsVisible()) continue;
        front_ = FindPart<LoadingBar>(side, "progress_hp").Self<LoadingBar>();
        back_ = FindPart<LoadingBar>(side, "progress_hp2").Self<LoadingBar>();
        if (auto* left = FindNodeOfType<LoadingBar>(side, "progress_left"))
            remainingBar_ = left->Self<LoadingBar>();
        if (auto* lost = FindNodeOfType<LoadingBar>(side, "progress_lost"))
            lostBar_ = lost->Self<LoadingBar>();
    }
    running_ = front_;
    ShowUnitStars(FindPart(*layout_, "ndStar"), soldier.info.star);
    if (const NodePtr starRow = layout_->Find("lyStar")) {  // moves the count up to make room for the stars
        starRow->SetVisible(soldier.info.star > 0);
        Node& panel = FindPart(*layout_, "panel_text");
        if (starRow->IsVisible())
            panel.SetPosition(panel.Position() + Vec2{0, starRow->GetSize().height * starRow->ScaleY()});
    }
    Reset();
    SetUpdate([this](double) { Update(); });
    Run(Call([this] { KeepReadable(*count_); }));  // runs after this node was added to the board
}

void CostSprite::Reset() {
    if (!soldier_) return;
    ShowCount(soldier_->count);
    front_->SetPercent(100);
    back_->SetPercent(100);
    if (remainingBar_) remainingBar_->SetPercent(100);
    if (lostBar_) lostBar_->SetPercent(100);
    step_ = 0;
    layout_->SetVisible(true);
}

void CostSprite::ShowCount(double count) {
    shown_ = count;
    count_->SetText(std::to_string(static_cast<int64_t>(count)));
}

void CostSprite::Update() {
    if (soldier_) {
        MoveBars(soldier_->count, soldier_->hp, soldier_->attributes[battle::ATTR_TYPE::HP]);
        ShowRemainingShare();
    }
    if (queue_.empty()) return;
    const auto next = std::move(queue_.front());
    queue_.pop_front();
    next();
}

// Shows a loss of health on the front bar immediately, and the back bar shrinks to the new value. Shows a
// gain on the back bar immediately, and the front bar grows to the new value.
void CostSprite::MoveBars(double count, double hp, double wholeHp) {
    const double target = wholeHp > 0 ? std::clamp(std::ceil(hp * 100 / wholeHp), 0.0, 100.0) : 0;
    double current = running_->GetPercent();
    if (shown_ != count) {
        running_ = count > shown_ ? front_ : back_;
        current = count > shown_ ? 0 : 100;
        step_ = 0;
        ShowCount(count);
    } else {
        running_ = current < target ? front_ : back_;
    }
    (running_ == front_ ? back_ : front_)->SetPercent(static_cast<float>(target));
    if (current == target) {
        step_ = 0;
    } else {
        const double way = (target - current) / barFrames;
        if (step_ == 0) step_ = way > 0 ? std::ceil(way) : std::floor(way);
        const bool arrives =
            (target - current) / step_ <= 1;  // also true if the target is now on the other side
        current = arrives ? target : current + step_;
        layout_->SetVisible(count > 0 || current > 0);
    }
    running_->SetPercent(static_cast<float>(current));
}

// Shows the share of the remaining soldiers. Recent losses stay visible for a moment.
void CostSprite::ShowRemainingShare() {
    constexpr float run = 1.2f;
    const auto share = static_cast<float>(soldier_->count * 100 / std::max(1.0, soldier_->initCount));
    if (remainingBar_) remainingBar_->SetPercent(share);
    if (lostBar_) lostBar_->SetPercent(std::max(share, lostBar_->GetPercent() - run));
}
