#include "app/views/war/warrank/uiwarcityranknode.h"

#include "config/heroes.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

void UIWarCityRankNode::onCreate(CallArgs) {
    lbName->SetText("");
    lbHeroName->SetText("");
}

void UIWarCityRankNode::onUpdate(const script::Value& entry) {
    const script::Value team = entry["team"];
    if (team.IsNil()) return;
    lbName->SetText(team["name"].Text());
    teamIndex->SetText(std::to_string(entry["idx"].Int()));
    if (const config::hero hero = Heroes().GetHeroTemplate(team["heroTmplId"].Int()))
        lbHeroName->SetText(GetDesc(hero.name()));
}

namespace {
const ViewClass warCityRankNodeView{"war.warrank.uiwarcityranknode",
                                    {.layout = "ui/campaign_battle/campaign_main_rank_node.csb"},
                                    Make<UIWarCityRankNode>};
}
