#include "app/views/combat/uipreparemanypeoplenode.h"

#include <algorithm>

#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "record/army.h"
#include "rules/army/combatteammgr.h"

namespace {

// The team with its stacks sorted by position. The first `places`
// positions are kept, with gaps for missing stacks.
script::Table WithSortedStacks(const script::Table& team, int places) {
    std::vector<script::Table> sorted = team.Sub("soldiers").Rows();
    std::ranges::stable_sort(sorted, {}, [](const script::Table& stack) { return stack.Number("sort"); });
    script::Table list = script::Table::New();
    for (const script::Table& stack : sorted) {
        while (list.Length() + 1 < std::min<int64_t>(places, stack.Int("sort")))
            list.Append(script::Table::New());
        list.Append(stack);
    }
    return script::Table::New(
        {{"teamId", team["teamId"]}, {"playerId", team["playerId"]}, {"soldiers", list}});
}

}  // namespace

void UIPrepareManyPeopleNode::ShowHero(const script::Value& hero) {
    node->SetVisible(!hero.IsNil());
    if (hero.IsNil()) return;
    if (!hero_) hero_ = AddHeroHead(*heroHead, 0.44f);
    hero_->Update(hero);
}

void UIPrepareManyPeopleNode::ShowTeam(const PtrTo<record::team>& team) {
    const KeepCurrent kept(*this, [this, team] { ShowTeam(team); });
    const auto hero = team ? GetRecord<record::hero>(team->heroId()) : nullptr;
    ShowHero(hero ? script::Value(hero) : script::Value());
    soldiers_.ShowTeam(team, {.fullBars = true});
}

void UIPrepareManyPeopleNode::ShowTeamInfo(const script::Table& team, bool hidesHints, bool keepsPlaces) {
    const script::Table hero = team ? HeroCardOf(team) : script::Table();
    ShowHero(hero ? script::Value(hero) : script::Value());
    if (team)
        soldiers_.ShowTeamInfo(WithSortedStacks(team, keepsPlaces ? nodeSoldier.Count() : 0), hidesHints,
                               hero);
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
