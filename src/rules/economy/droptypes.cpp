#include "rules/economy/droptypes.h"

Drop::Drop(const script::Table& row)
    : type(row.Int("type")),
      param(row.Int("param")),
      amount(row.Number(row.Has("amount") ? "amount" : "value")),
      randamount(row.Number("randamount")),
      fixed(row.IsTrue("const")) {}

Drop::operator script::Value() const {
    script::Table row = script::Table::New({{"type", type}, {"param", param}, {"amount", amount}});
    if (randamount != 0) row.Set("randamount", randamount);
    if (fixed) row.Set("const", true);
    return row;
}

Drop ReadFlatDrop(const script::Table& row) {
    return {row.Int("droptype"), row.Int("dropparam"), row.Number("dropamount")};
}

DropList ReadDrops(const script::Table& list) {
    DropList drops;
    if (list.Has("type")) drops.emplace_back(list);
    for (int i = 1; !list[i].IsNil(); ++i)
        if (const Drop drop(list.Sub(i)); drop.type) drops.push_back(drop);
    return drops;
}

DropList ReadNumberedDrops(const script::Table& row, const char* type, const char* param,
                           const char* amount) {
    DropList drops;
    constexpr int most = 12;
    for (int i = 1; i <= most; ++i) {
        std::string number = std::to_string(i);
        if (int64_t kind = row.Int(type + number))
            drops.emplace_back(kind, row.Int(param + number), row.Number(amount + number));
    }
    return drops;
}

script::Value ToValue(const DropList& list) {
    return script::Table::List(std::vector<script::Value>(list.begin(), list.end()));
}
