// Describes a template's fields for the editor's pages: the rows of a property page, in order.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "script/value.h"

struct TemplateField {
    std::string name;
    // "number", "string", "boolean", "formula" (a number or a text), "array" (several values of
    // `listfunc`, or typed as a list), "customAry" (a list of records), "customSel" (one of `records`, of
    // which the field `data` is stored)
    std::string type = "number";

    bool readOnly = false;
    bool issel = false;  // one value of `list`, shown as `showList`
    std::vector<script::Value> list = {};
    std::vector<std::string> showList = {};
    std::function<std::vector<script::Value>()> listfunc = nullptr;  // called at every refresh
    // The text for a value of `listfunc` in the drop-down list.
    std::function<std::string(const script::Value&)> nameOf = nullptr;

    std::vector<TemplateField> column = {};  // the fields of a record of "customAry"
    bool plainElements = false;  // a list of plain values, which are described by its only column
    int minAmt = 0, maxAmt = 0;
    std::function<std::vector<script::Table>()> records = nullptr;
    std::string data = {};
    std::function<std::string(const script::Table& record)> desc = nullptr;
};
using TemplateDefine = std::vector<TemplateField>;

void RemoveElement(script::Table list, int index);  // later elements move up
