#include "rules/economy/cost.h"

#include <string>

Cost::Cost(const script::Table& row)
    : type(row.Int("type")),
      param(row.Int("param")),
      value(row.Number(row.Has("value") ? "value" : "amount")) {}

Cost::operator script::Value() const {
    return script::Table::New({{"type", type}, {"param", param}, {"value", value}, {"amount", value}});
}

CostList ReadCosts(const script::Table& list) {
    CostList costs;
    if (list.Has("type")) costs.emplace_back(list);
    for (int i = 1; !list[i].IsNil(); ++i)
        if (const Cost cost(list.Sub(i)); cost.type) costs.push_back(cost);
    return costs;
}

CostList ReadNumberedCosts(const script::Table& row) {
    CostList costs;
    for (int i = 1; row; ++i) {
        std::string number = std::to_string(i);
        if (row["costtype" + number].IsNil()) break;
        costs.emplace_back(row.Int("costtype" + number), row.Int("costparam" + number),
                           row.Number("costvalue" + number));
    }
    return costs;
}
