// The card for a unit without a figure: head, count, level and stars.
#include "app/controls/binding.h"
#include "app/models/screens.h"
#include "app/views/base/soldierwidgets.h"
#include "app/views/combat/soldiersprite.h"
#include "app/views/combat/starrow.h"
#include "app/views/hint/hintsoldier.h"
#include "battle/field.h"
#include "engine/clipping.h"
#include "engine/image.h"
#include "engine/layout.h"
#include "engine/touch.h"
#include "rules/army/soldiermanager.h"

using namespace engine;

void SoldierSprite::MakeCard() {
    m_nodeIcon = LoadLayout(rightSide_ ? "ui/combat/soldiersprite_right.csb" : "ui/combat/soldiersprite.csb");
    m_nodeIcon->SetCascadeOpacity(true);
    AddChild(m_nodeIcon);
    auto clip = New<ClippingNode>(New<Image>("uicombat/bg_grey.png"));
    clip->SetCascadeOpacity(true);
    clip->SetName("ndClip");
    if (resId > 0) clip->AddChild(New<Image>("icon/head/" + std::to_string(resId) + ".png"));
    FindPart(*m_nodeIcon, "ndIcon").AddChild(clip);
    ListenForHint();
}

void SoldierSprite::FillCard() {
    const auto text = [this](const char* name) { return &FindPart<Text>(*m_nodeIcon, name); };
    SetLocalString(*text("lbCount"), m_tSoldier->count);
    SetSoldierLevelTag(m_tSoldier->tmplid, static_cast<int64_t>(m_tSoldier->info.level),
                       {text("lbLevel"), text("lbSubLevel")});
    ShowUnitStars(FindPart(*m_nodeIcon, "ndStar"), m_tSoldier->info.star);
}

// A tap on the unit's tile shows its tooltip.
void SoldierSprite::ListenForHint() {
    constexpr float farthest = 5;
    TouchListener listener;
    listener.swallow = false;
    listener.began = [this](const Touch& touch) {
        if (m_nStatus != STATUS::ICON || !m_tSoldier || !m_tSoldier->tile || !Parent()) return false;
        const battle::CombatMap& map = *m_tSoldier->field->m_tMap;
        return battle::pixel_to_hex(map.m_Layout, Parent()->ToLocal(touch.position)) ==
               m_tSoldier->tile->m_tCoord;
    };
    listener.ended = [this](const Touch& touch) {
        if (!m_tSoldier || touch.reach > farthest) return false;
        const script::Table record = script::Table::New({{"tmplId", m_tSoldier->tmplid},
                                                         {"level", m_tSoldier->info.level},
                                                         {"star", m_tSoldier->info.star}});
        const Node& card = FindPart(*m_nodeIcon, "imgBg");
        const float side = m_tSoldier->isDefend ? 0 : 1;
        const battle::CombatTeam* team = m_tSoldier->field->GetTeam(m_tSoldier->isDefend);
        const SoldierHint hint{
            .soldier = record, .isOthers = team->info->playerId != PlayerId(), .offersTraining = false};
        ShowHint("hint.hintsoldier", hint,
                 card.ToWorld({card.GetSize().width * side, card.GetSize().height / 2}), false);
        return false;
    };
    ListenTouch(std::move(listener));
}
