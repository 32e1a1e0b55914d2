#include "app/views/combat/teamorder.h"

#include "app/views/hero/heroparts.h"
#include "engine/action.h"
#include "engine/touch.h"
#include "rules/army/combatteammgr.h"

using namespace engine;

namespace {

constexpr int restZ = 0, draggedZ = 5;
constexpr float tapWay = 5, freeWay = 20;

}  // namespace

void TeamLine::ShowHero(const script::Value& hero) {
    constexpr Color vacant{219, 140, 61};  // given
    if (imgHeroQuality) {
        for (const char* part : {"ndHeroIcon", "lyLevel", "lbLevel"})
            if (const NodePtr node = Bound(part)) node->SetVisible(!hero.IsNil());
        btAdd->SetVisible(hero.IsNil());
        if (!hero.IsNil()) return ShowHeroHead(*this, FactsOf(hero));
        ShowHeroStars(*this, 0);
        return imgHeroQuality->SetTint(vacant);
    }
    if (!hero_) hero_ = AddHeroHead(*ndHeroIcon, 0.44f);
    hero_->Update(hero, {.addable = true});
    if (hero.IsNil() && hero_->heroQuality) hero_->heroQuality->SetTint(vacant);
}

void TeamLine::ShowTeamInfo(const script::Table& team, bool hidesHints) {
    const script::Table hero = HeroCardOf(team);
    ShowHero(hero);
    soldiers.ShowTeamInfo(team, hidesHints, hero);
}

void TeamOrder::Start(Node& touchLayer) {
    for (OwnSlot& slot : slots_) {
        slot.teamNode[1].soldiers.LeaveTouches();
        order_.push_back(&slot);
        places_.push_back(slot.Root().Position());
    }
    teams.resize(order_.size());
    touchLayer.ListenTouch({.began =
                                [this](const Touch& touch) {
                                    const int place = PlaceAt(touch.position);
                                    if (place < 0 || dragged_ >= 0 || tapped_ >= 0) return false;
                                    (teams[static_cast<size_t>(place)] ? dragged_ : tapped_) = place;
                                    from_ = touch.position;
                                    hasLeft_ = drag_ == Drag::UpAndDown;
                                    if (dragged_ >= 0) Slot(dragged_).Root().SetZ(draggedZ);
                                    return true;
                                },
                            .moved = [this](const Touch& touch) { Moved(touch.position); },
                            .ended = [this](const Touch& touch) { return Ended(touch.position), false; },
                            .cancelled = [this](const Touch&) { Lost(); }});
}

int TeamOrder::PlaceAt(Vec2 world) const {
    for (size_t i = 0; i < places_.size(); ++i) {
        const Node& node = order_[i]->Root();
        const Vec2 point = node.Parent()->ToLocal(world) - places_[i];
        const Size size = node.GetSize();
        if (std::abs(point.x) * 2 < size.width && std::abs(point.y) * 2 < size.height)
            return static_cast<int>(i);
    }
    return -1;
}

void TeamOrder::Highlight(int place) {
    for (int i = 0; i < Count(); ++i) Slot(i).imgSel->SetVisible(i == place);
}

void TeamOrder::Moved(Vec2 world) {
    if (dragged_ < 0) return;
    hasLeft_ = hasLeft_ || from_.Distance(world) > freeWay;
    if (!hasLeft_) return;
    Node& team = Slot(dragged_).Root();
    const Vec2 rest = places_[static_cast<size_t>(dragged_)];
    team.SetPosition(drag_ == Drag::Freely ? team.Parent()->ToLocal(world)
                                           : Vec2{rest.x, rest.y + world.y - from_.y});
    Highlight(PlaceAt(world));
}

void TeamOrder::Ended(Vec2 world) {
    const int place = PlaceAt(world), dragged = std::exchange(dragged_, -1),
              tapped = std::exchange(tapped_, -1);
    if (tapped >= 0) {
        if (place == tapped && onEmptyTap) onEmptyTap(tapped);
        return;
    }
    if (dragged < 0) return;
    Slot(dragged).Root().SetZ(restZ);
    if (place >= 0 && place != dragged && hasLeft_) {
        std::swap(order_[static_cast<size_t>(place)], order_[static_cast<size_t>(dragged)]);
        std::swap(teams[static_cast<size_t>(place)], teams[static_cast<size_t>(dragged)]);
        if (onSwap) onSwap(dragged, place);
    } else if (drag_ == Drag::UpAndDown && from_.Distance(world) < tapWay) {
        Slot(dragged).teamNode[1].soldiers.TellAt(world);
    }
    Settle();
    if (onChange) onChange();
}

void TeamOrder::Lost() {
    tapped_ = -1;
    if (const int dragged = std::exchange(dragged_, -1); dragged >= 0) Slot(dragged).Root().SetZ(restZ);
    Settle();
}

void TeamOrder::Settle() {
    Highlight(-1);
    for (size_t i = 0; i < order_.size(); ++i)
        if (order_[i]->Root().Position() != places_[i]) order_[i]->Root().Run(MoveTo(0.1, places_[i]));
}
