#include "rules/tables/attributemap.h"

AttributeMap::AttributeMap(const script::Table& row) {
    if (!row) return;
    for (const script::Entry& entry : row.Entries())
        if (entry.value.type() == script::Type::Number)
            fields_.emplace_back(entry.key.Text(), entry.value.Number());
}

const double* AttributeMap::Find(std::string_view name) const {
    for (const auto& [field, value] : fields_)
        if (field == name) return &value;
    return nullptr;
}

double AttributeMap::operator[](std::string_view name) const {
    const double* value = Find(name);
    return value ? *value : 0;
}

double& AttributeMap::operator[](std::string_view name) {
    if (double* value = Find(name)) return *value;
    return fields_.emplace_back(name, 0).second;
}

AttributeMap::operator script::Value() const {
    script::Table table = script::Table::New();
    for (const auto& [field, value] : fields_) table.Set(field, value);
    return table;
}
