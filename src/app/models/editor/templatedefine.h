// What the editor's pages know of a template's fields: the rows of a property page, in their order.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "script/value.h"

struct TemplateField {
    std::string name;
    // "number", "string", "boolean", "formula" (a number or a text), "array" (several of what `listfunc` offers, or typed as a list),
    // "customAry" (a list of records), "customSel" (one record of `records`, of which `data` is stored)
    std::string type = "number";

    bool readOnly = false;
    bool issel = false;  // one value of `list`, shown as `showList`
    std::vector<script::Value> list = {};
    std::vector<std::string> showList = {};
    std::function<std::vector<script::Value>()> listfunc = nullptr;  // asked at every refresh
    std::function<std::string(const script::Value&)> nameOf =
        nullptr;  // what `listfunc` gave, in the list that opens

    std::vector<TemplateField> column = {};  // of "customAry"
    bool plainElements = false;  // its elements are values of the one column, not records
    int minAmt = 0, maxAmt = 0;
    std::function<std::vector<script::Table>()> records = nullptr;
    std::string data = {};
    std::function<std::string(const script::Table& record)> desc = nullptr;
};
using TemplateDefine = std::vector<TemplateField>;

void RemoveElement(script::Table list, int index);  // those behind it move up
