// The kinds of a thing in battles that the editor offers, by their numbers there, and the parameters that
// each kind takes.
#pragma once
#include <map>

#include "app/models/editor/templatedefine.h"

struct KindRow {
    std::string name;
    TemplateDefine define = {};
    std::string defaults = "{}";  // parameters of a new record
    std::map<std::string, std::string> desc = {};  // what a parameter means, for who edits this catalogue
};
using KindCatalogue = std::map<int, KindRow>;

std::vector<script::Value> KindNumbers(const KindCatalogue& kinds);
std::vector<std::string> GetTemplateNames(
    const KindCatalogue& kinds);  // "0:普通伤害", in the order of the numbers
// Fields told by their names: "range" a number, "name:s" a text, "value:f" a number or a formula, "grouplist:a" a list,
// "filter:t" a table.
TemplateDefine Parameters(const std::string& names);
