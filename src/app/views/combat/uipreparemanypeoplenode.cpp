#include "app/views/combat/uipreparemanypeoplenode.h"

#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "rules/army/combatteammgr.h"

void UIPrepareManyPeopleNode::ShowHero(const script::Value& hero) {
    node->SetVisible(!hero.IsNil());
    if (hero.IsNil()) return;
    if (!hero_) hero_ = AddHeroHead(*heroHead, 0.44f);
    hero_->Update(hero);
}

void UIPrepareManyPeopleNode::ShowTeam(const RecordPtr& team) {
    const RecordPtr hero = team ? GetRecord("hero", team->Int("heroId")) : nullptr;
    ShowHero(hero ? script::Value(hero) : script::Value());
    soldiers_.ShowTeam(team, {.fullBars = true});
}

void UIPrepareManyPeopleNode::ShowTeamInfo(const script::Table& team, bool hidesHints) {
    const script::Table hero = team ? HeroCardOf(team) : script::Table();
    ShowHero(hero ? script::Value(hero) : script::Value());
    if (team) soldiers_.ShowTeamInfo(team, hidesHints, hero);
}

std::shared_ptr<UIPrepareManyPeopleNode> AddTeamCard(engine::Node& slot) {
    const auto card = AppStatic->createViewAs<UIPrepareManyPeopleNode>("combat.uipreparemanypeoplenode");
    PutInto(slot, card);
    return card;
}

namespace {
const ViewClass prepareManyPeopleNodeView{"combat.uipreparemanypeoplenode",
                                          {.layout = "ui/combat/prepare_many_people_node.csb"},
                                          Make<UIPrepareManyPeopleNode>};
}
