#include "app/views/combat/watchedbattle.h"

#include <cmath>

#include "app/controls/app.h"
#include "app/controls/listening.h"
#include "app/views/combat/combatresources.h"
#include "engine/action.h"
#include "engine/engine.h"

using namespace engine;

namespace {

constexpr double tidySeconds = 0.3;

}  // namespace

int64_t PlayedSeconds(const battle::CombatField& field) {
    return static_cast<int64_t>((field.m_nCombatUseTime + std::ceil(field.m_fCombatUseTime * 1000)) / 1000);
}

script::Value WatchedBattle::ScriptGet(std::string_view name) {
    if (name == "m_nSceneStatus") return static_cast<int>(m_nSceneStatus);
    if (name == "SceneStatus") return script::Table::New({{"LOAD", 1}, {"COMBAT", 2}, {"RESULT", 3}});
    if (name == "m_tField") return board->FieldPtr();
    return ViewBase::ScriptGet(name);
}

void WatchedBattle::CreateBoard() {
    board = New<CombatBoard>();
    board->events = {.fieldLost = nullptr,
                     .roundOver = [] {},  // with one team per side there is only one round
                     .battleOver =
                         [this] {
                             m_nSceneStatus = SceneStatus::RESULT;
                             board->Clear();
                             Run(Sequence({Wait(tidySeconds), Call([this] { OnFightOver(); })}));
                         },
                     .heroEnters =
                         [this](bool isDefend) {
                             if (m_uiCombat) m_uiCombat->PlayHeroSkeleton(isDefend, "skill");
                         },
                     .hud = [this] { return m_uiCombat.get(); }};
    m_uiCombatNode = board->AddToScreen(*this);
}

void WatchedBattle::Load(const FieldPtr& field, bool scenery, std::function<void()> loaded) {
    if (!field || !field->CanBegin()) throw base::Mismatch("a battle needs a board and a team on each side");
    board->RemoveUnits();
    CombatResources::LoadBase(*field);
    board->Show(field, scenery);
    m_nSceneStatus = SceneStatus::LOAD;
    field->PrepareCombat();
    resLoaded = resTotal = 0;
    CombatResources::LoadTeams(*field, WeakCallback(std::move(loaded)),
                               WeakCallback([this](int count, int all) {
                                   resLoaded = count;
                                   resTotal = all;
                               }));
}

void WatchedBattle::ShowHud(const char* viewName) {
    if (!m_uiCombat) {
        m_uiCombat = AppStatic->createViewAs<UICombatTiny>(viewName, this);
        m_uiCombatNode->AddChild(m_uiCombat);
    }
    m_uiCombat->SetVisible(true);
}

void WatchedBattle::StartFight() {
    if (board->Units().empty()) return;
    m_nSceneStatus = SceneStatus::COMBAT;
    board->StartCombat();
}
