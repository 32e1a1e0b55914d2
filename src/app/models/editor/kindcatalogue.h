// Catalogues of what the editor offers for battles, such as kinds of effects or ways to select targets. Each
// kind has an id and its own parameters.
#pragma once
#include <map>

#include "app/models/editor/templatedefine.h"

struct KindRow {
    std::string name;
    TemplateDefine define = {};
    std::string defaults = "{}";  // parameters of a new record
    std::map<std::string, std::string> desc = {};  // explains parameters to those who edit this catalogue
};
using KindCatalogue = std::map<int, KindRow>;

std::vector<script::Value> KindNumbers(const KindCatalogue& kinds);
// "0:普通伤害", in the order of the ids.
std::vector<std::string> GetTemplateNames(const KindCatalogue& kinds);
// Defines fields by name: "range" is a number, "name:s" a text, "value:f" a number or a formula,
// "grouplist:a" a list, "filter:t" a table.
TemplateDefine ParameterFields(const std::string& names);
