// A tap on a troop or on a stack of the reserve explains it. Dragging moves it to another place.
#include "app/controls/app.h"
#include "app/controls/feedback.h"
#include "app/views/base/features.h"
#include "app/views/hint/hintsoldier.h"
#include "app/views/team/uiteampage.h"
#include "engine/touch.h"
#include "record/army.h"
#include "rules/army/teammgr.h"

using namespace engine;

struct UITeamPage::Gesture {
    int place = 0;  // place of the touched troop; 0: a stack of the reserve is touched
    int team = 0;  // team that was shown when the touch began
    const UIHomeSoldier* stack = nullptr;
    bool isTap = false, isDrag = false;
    Vec2 start;
};

void UITeamPage::registerTouch() {
    for (size_t i = 0; i < cards.size(); ++i) {
        auto gesture = std::make_shared<Gesture>();
        gesture->place = static_cast<int>(i) + 1;
        ListenGesture(cards[i]->GetTouchNode(), gesture);
    }
    for (const auto& card : viewHomeSoldier->Cards()) {
        auto gesture = std::make_shared<Gesture>();
        gesture->stack = card.get();
        ListenGesture(card->GetTouchNode(), gesture);
    }
}

void UITeamPage::ListenGesture(Widget& node, std::shared_ptr<Gesture> gesture) {
    constexpr float tapRoom = 10;
    node.SetSwallowTouches(true);
    node.SetTouchEnabled(true);
    node.OnTouch([this, &node, gesture](Widget::TouchStep step, const Touch& touch) {
        Gesture& now = *gesture;
        if (now.place) cards[static_cast<size_t>(now.place - 1)]->StopAnimation();
        // Whether another finger has switched to another team during this touch.
        const bool isAway = now.place && now.team != m_nTeamIdx;
        if (step == Widget::TouchStep::Began) {
            now.team = m_nTeamIdx;
            now.isTap = true;
            now.isDrag = false;
            now.start = touch.position;
        } else if (step == Widget::TouchStep::Moved) {
            if (now.isTap && (touch.position - now.start).Length() > tapRoom) {
                now.isTap = false;
                now.isDrag = true;
            }
            if (!now.isDrag) return;
            if (isAway || (team && !IsIdle(*team))) {
                now.isDrag = false;
                PutCardBack();
                return isAway ? void() : FloatMsg("队伍正在忙碌中", false);
            }
            MoveDraggedCard(now, touch.position);
        } else if (std::exchange(now.isDrag, false)) {
            touch.isLost || isAway ? PutCardBack() : DropDraggedCard(now, touch.position);
        } else if (now.isTap && step == Widget::TouchStep::Ended) {
            const Formation::Troops& troops = formation.Of(team);
            if (now.place && troops.contains(now.place))
                OpenSoldierHint(node, troops.at(now.place),
                                cards[static_cast<size_t>(now.place - 1)]->IsVeteran());
            else if (now.stack && now.stack->homeSoldierData)
                OpenSoldierHint(node, *now.stack->homeSoldierData, now.stack->isVeteran);
        }
    });
}

void UITeamPage::MoveDraggedCard(const Gesture& gesture, Vec2 place) {
    if (!dragNode && gesture.stack) {
        auto card = AppStatic->createViewAs<UIHomeSoldier>("team.uihomesoldier");
        card->Update(gesture.stack->homeSoldierData, gesture.stack->heroData);
        dragNode = card;
    } else if (!dragNode) {
        const Formation::Troops& troops = formation.Of(team);
        if (!troops.contains(gesture.place)) return;
        auto card = AppStatic->createViewAs<UITeamPageSoldier>("team.uiteamsoldier");
        card->Show(troops.at(gesture.place), capacity, hero);
        draggedPlace = gesture.place;
        dragNode = card;
        ShowTroops();
    }
    if (!dragNode->Parent()) AddChild(dragNode, 10);
    dragNode->SetPosition(ToLocal(place));
    ShowHighlights(PlaceAt(place));
}

void UITeamPage::PutCardBack() {
    if (!dragNode) return;
    std::exchange(dragNode, nullptr)->RemoveFromParent();
    draggedPlace = 0;
    ShowHighlights(0);
    ShowTroops();
}

void UITeamPage::DropDraggedCard(const Gesture& gesture, Vec2 point) {
    if (!dragNode) return;
    // Uses the dragged copy: the touched card may show another stack of the reserve by now.
    const auto stack = std::dynamic_pointer_cast<UIHomeSoldier>(dragNode);
    PutCardBack();
    int place = PlaceAt(point);
    if (place) cards[static_cast<size_t>(place - 1)]->StopAnimation();
    if (stack && place && stack->homeSoldierData) addSoldier(stack->homeSoldierData->kind, place);
    if (gesture.place && place && place != gesture.place) changeSoldier(gesture.place, place);
    if (gesture.place && !place) removeSoldier(gesture.place);
    ShowTroops();
    onUpdate();
}

int UITeamPage::PlaceAt(Vec2 point) const {
    for (int place = 1; place <= nodeSoldier.Count(); ++place)
        if (nodeSoldier.Has(place) && !imgLock[place].Root().IsVisible() &&
            cards[static_cast<size_t>(place - 1)]->GetTouchNode().ContainsPoint(point))
            return place;
    return 0;
}

void UITeamPage::ShowHighlights(int place) { imageHighlight.ShowOnly(place); }

void UITeamPage::OpenSoldierHint(Node& node, const Formation::Troop& troop, bool isVeteran) {
    OpenHintWith(node, HintSide::Auto, "hint.hintsoldier",
                 SoldierHint{.soldier = AsValue(troop), .canRise = isVeteran, .hero = hero});
}
