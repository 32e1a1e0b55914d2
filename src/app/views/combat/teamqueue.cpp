#include "app/views/combat/teamqueue.h"

#include <algorithm>

#include "engine/action.h"

using namespace engine;

namespace {

constexpr double fade = 0.3;
constexpr double lateFade = TeamQueue::seconds - fade;

}  // namespace

void TeamQueue::StorePlaces() {
    if (!slots_.empty()) return;
    for (Head& head : nodeHead) {
        head.Root().SetCascadeOpacity(true);
        slots_.push_back({head.Root().Position(), head.Root().Scale()});
        order_.push_back(&head);
    }
}

void TeamQueue::Fill(Head& head, const battle::CombatTeam& team) const {
    head.Show(team.m_tHero.get(), team.isOut, rules_ == battle::RULES::BO3 && team.winTimes > 0);
}

void TeamQueue::Show(const battle::CombatArmy& army, battle::RULES rules) {
    rules_ = rules;
    StorePlaces();
    for (size_t i = 0; i < order_.size(); ++i) {
        Head& head = *order_[i];
        head.team = i < army.m_tCombatQueue.size() ? army.m_tCombatQueue[i].get() : nullptr;
        head.slot = static_cast<int>(i);
        head.Root().SetVisible(head.team != nullptr);
        if (head.team) Fill(head, *head.team);
    }
}

// Portraits keep their teams where possible. Free portraits are used for the remaining teams.
void TeamQueue::Rearrange(const battle::CombatArmy& army, battle::RULES rules) {
    rules_ = rules;
    StorePlaces();
    std::vector<Head*> next(order_.size(), nullptr), free;
    const size_t shown = std::min(order_.size(), army.m_tCombatQueue.size());
    for (bool hadTeam : {false, true})
        for (Head* head : order_) {
            if ((head->team != nullptr) != hadTeam) continue;
            size_t place = 0;
            while (place < shown && army.m_tCombatQueue[place].get() != head->team) ++place;
            if (hadTeam && place < shown)
                next[place] = head;
            else
                free.push_back(head);
        }
    auto spare = free.begin();
    for (Head*& head : next)
        if (!head) head = *spare++;
    order_ = next;
    for (size_t i = 0; i < order_.size(); ++i)
        Move(*order_[i], i < shown ? army.m_tCombatQueue[i].get() : nullptr, static_cast<int>(i));
}

void TeamQueue::Move(Head& head, const battle::CombatTeam* to, int slot) {
    const battle::CombatTeam* from = std::exchange(head.team, to);
    const int oldSlot = std::exchange(head.slot, slot);
    Node& node = head.Root();
    const Place place = slots_[static_cast<size_t>(slot)];
    const auto jump = Call([this, &head, &node, to, place] {
        if (to) Fill(head, *to);
        node.SetPosition(place.position);
        node.SetScale(place.scale);
    });
    if (from == to && oldSlot == slot) return;
    node.StopActions();
    if (!from && !to) {
        node.SetPosition(place.position);
        node.SetScale(place.scale);
    } else if (!to) {
        node.Run(Sequence({FadeOut(fade), Hide(), jump, FadeTo(0, 255)}));
    } else if (!from) {
        node.SetOpacity(0);
        node.Run(Sequence({jump, engine::Show(), Wait(lateFade), FadeIn(fade)}));
    } else if (from == to && slot < oldSlot) {
        node.Run(Parallel({MoveTo(seconds, place.position), ScaleTo(seconds, place.scale)}));
    } else {
        node.Run(Sequence({engine::Show(), FadeOut(fade), jump, Wait(seconds - 2 * fade), FadeIn(fade)}));
    }
}
