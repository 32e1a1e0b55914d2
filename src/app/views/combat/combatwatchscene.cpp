#include "app/views/combat/combatwatchscene.h"

namespace {
const ViewClass combatWatchSceneView{"combat.combatwatchscene", {.autoLayout = true}, Make<CombatWatchScene>};
}

void CombatWatchScene::SetCombatInfo(const FieldPtr& field) {
    Load(field, true, [this] {
        if (!Field()) return;
        ShowHud("combat.uicombattiny");
        m_uiCombat->Update();
        board->AddUnits();
        StartFight();
    });
}

std::string CombatWatchScene::Music() const {
    if (!Field()) return {};
    const battle::CombatMapTmpl& map = *Field()->m_tMap->m_tConfig;
    return "audio/music/combat/" + std::to_string(map.bgm >= 0 ? map.bgm : std::max(0, map.bgimage)) + ".mp3";
}
