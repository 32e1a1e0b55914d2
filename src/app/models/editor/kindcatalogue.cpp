#include "app/models/editor/kindcatalogue.h"

#include <sstream>

std::vector<script::Value> KindNumbers(const KindCatalogue& kinds) {
    std::vector<script::Value> numbers;
    for (const auto& [number, row] : kinds) numbers.emplace_back(number);
    return numbers;
}

std::vector<std::string> GetTemplateNames(const KindCatalogue& kinds) {
    std::vector<std::string> names;
    for (const auto& [number, row] : kinds) names.push_back(std::to_string(number) + ":" + row.name);
    return names;
}

TemplateDefine ParameterFields(const std::string& names) {
    static const std::map<std::string, const char*> types{
        {"", "number"}, {"s", "string"}, {"f", "formula"}, {"a", "array"}, {"t", "table"}};
    TemplateDefine fields;
    std::istringstream words(names);
    for (std::string word; words >> word;) {
        size_t colon = std::min(word.find(':'), word.size());
        std::string type = colon < word.size() ? word.substr(colon + 1) : "";
        fields.push_back({.name = word.substr(0, colon), .type = types.at(type)});
    }
    return fields;
}
