#include "rules/world/monsterlair.h"

#include "app/controls/app.h"
#include "app/controls/viewstack.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/tiled/monsterlairnode.h"
#include "base/log.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"

using namespace engine;

MonsterLairNode::MonsterLairNode(GroundLayer& ground, const std::string& picture, int64_t lair)
    : ground_(ground), lair_(lair) {
    auto sprite = New<Image>(picture);
    sprite->SetAnchor({0, 0});
    sprite->OnClick([this, target = sprite.get()] {
        ground_.movePlayerTo(ground_.ToLocal(target->ToWorld({})), WeakCallback([this] { Fight(); }),
                             "TapObj");
    });
    AddChild(sprite);
}

void MonsterLairNode::Fight() {
    printInfo("start combat");
    const script::Table lair = GetManager<MonsterLair>().GetLairTemplate(lair_);
    if (!lair) return;
    const script::Table own = CombatTeams().GetTeamInfoByTmpl(lair.Int("playerteamid")),
                        guards = CombatTeams().GetTeamInfoByTmpl(lair.Int("teamid"));
    if (!own || !guards) return;
    ViewStack.pushView([] { AppStatic->enterScene("worldmap.mapscene"); });
    Combats().ShowFight(
        Combats().NewField({.map = CombatMaps().GetMapTemplate(static_cast<int>(lair.Int("mapid"))),
                            .attack = Battles().Read({own}),
                            .defence = Battles().Read({guards})}));
}
