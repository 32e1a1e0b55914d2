#include "app/views/abyss/uiabysslayernode.h"

#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/markup.h"
#include "app/models/abyssfight.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/combat/herowalk.h"
#include "config/lands.h"
#include "rules/army/combatteammgr.h"
#include "rules/economy/dropmanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {
const ViewClass abyssLayerNodeView{
    "abyss.uiabysslayernode", {.layout = "ui/abyss/abyss_layers_node.csb"}, Make<UIAbyssLayerNode>};
}

void UIAbyssLayerNode::onUpdate(const AbyssMgr::Layer& layer) {
    const int64_t number = layer.tmpl.layer();
    const bool isNext = number == layer.currentLayer;
    ndPassed->SetVisible(number < layer.currentLayer);
    ndVs->SetVisible(isNext);
    lbLayer->SetVisible(number > layer.currentLayer);
    SetLocalString(*lbLayer, number);
    lyDark->SetVisible(!isNext);
    SetLocalString(*lbTeam, ApplyDesc(GetDesc(layer.tmpl.name())), layer.tmpl.level());
    for (const NodePtr& figure : std::exchange(figures, {})) figure->RemoveFromParent();
    for (Side& side : lyTeam)
        for (Node& place : side.ndHero) place.SetVisible(false);
    if (isNext) {
        ShowRewards(layer);
        ShowOwnHeroes();
    }
    ShowGuards(layer);
    btChallenge->SetVisible(isNext);
    btChallenge->OnClick(
        [this, layer] { AbyssFight().battlePrepare(guards, layer.tmpl, layer.abyssTmpl.id()); });
}

void UIAbyssLayerNode::ShowRewards(const AbyssMgr::Layer& layer) {
    int i = 0;
    for (const char* list : {"dropList", "quickDropList"}) {
        ++i;
        SetDrop(Drop(layer.tmpl.Sub(list).Sub(1)), {.icon = &ndRewardIcon[i], .amount = &lbReward[i]});
    }
    SetHintString(*btHint,
                  GetDesc("在{1}赛季通关该层，才可获得速通奖励", Abyss().WarLevelName(layer.abyssTmpl.id())),
                  *btHint, HintSide::Down, 360);
}

// Shows the player's heroes opposite the guards. They walk in when the screen opens, and stand still when the
// layer is updated later.
void UIAbyssLayerNode::ShowOwnHeroes() {
    const std::vector<WalkingHero> heroes = OwnHeroes();
    Side& side = lyTeam[1];
    for (int i = 1; i <= side.ndHero.Count() && static_cast<size_t>(i) <= heroes.size(); ++i) {
        const WalkingHero& hero = heroes[static_cast<size_t>(i) - 1];
        figures.push_back(AbyssFight().getAlreadyAnime()
                              ? AddHeroFigure(side.Root(), side.ndHero[i], hero, WalkSide::Own)
                              : WalkIn(side.Root(), side.ndHero[i], hero, WalkSide::Own));
    }
    AbyssFight().setAlreadyAnime(true);
}

void UIAbyssLayerNode::ShowGuards(const AbyssMgr::Layer& layer) {
    guards.clear();
    const config::guards monster = CombatTeams().GetMonsterTemplate(layer.tmpl.monsterId());
    Side& side = lyTeam[2];
    for (int i = 1; monster && i <= side.ndHero.Count(); ++i) {
        const int64_t id = monster.Int("team" + std::to_string(i));
        const script::Table team = id ? CombatTeams().GetTeamInfoByTmpl(id) : nullptr;
        if (!team) continue;
        guards.push_back(team);
        figures.push_back(AddHeroFigure(side.Root(), side.ndHero[i], ReadWalkingHero(team), WalkSide::Enemy));
    }
}
