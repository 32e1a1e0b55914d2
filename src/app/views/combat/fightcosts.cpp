#include "app/views/combat/fightcosts.h"

#include "app/views/base/costwidgets.h"
#include "rules/economy/droptypes.h"

using namespace engine;

CostList ReadFightCosts(const script::Table& list) {
    CostList costs;
    for (int i = 1; i <= list.Length(); ++i) {
        Cost cost;
        cost.type = DROP_TYPE::Currency;
        cost.param = list.Sub(i).Int("type");
        cost.value = list.Sub(i).Number("amount");
        costs.push_back(cost);
    }
    return costs;
}

void ShowFightCosts(Node& node, const CostList& costs) {
    const auto row = New<Node>();
    node.AddChild(row);
    float width = 0;
    for (const Cost& cost : costs) {
        if (cost.value <= 0) continue;
        auto part = New<Node>();
        row->AddChild(part);
        const auto size = SetCost(*part, cost);
        part->SetPosition(width, 0);
        width += size ? size->width : 0;
    }
    row->SetPosition(-width / 2, 0);
}
