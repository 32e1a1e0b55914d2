// Binds a view to its layout by the names that the layout's author gave the nodes:
//   "#name"      a member of the view           "#list_2"  the second element of a list, with members of its own below it
//   "@init"      a special init runs on it      "$tag_function_sname_b"  UpdateComponent calls the function with fields of a record
#pragma once
#include <functional>
#include <string>

#include "engine/node.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/mergeinfo.h"
#include "script/object.h"

void BindComponent(ViewBase& view);

// Called for a node while it is bound. It may return another node, which takes the node's place. The scope is
// the view, or the list element that contains the node.
using SpecialInit = std::function<engine::NodePtr(Scope& scope, const engine::NodePtr& node,
                                                  const std::string& name, ViewBase& view)>;
void RegisterSpecialInit(const std::string& name, SpecialInit init);

// Calls the functions that nodes name in "$tag_function", for all nodes with this tag. Their arguments are
// fields of `data`.
void UpdateComponent(ViewBase& view, const std::string& tag, const script::Value& data);

// Replaces the placeholders in the layout's own text ("{1}" and so on) by values.
void SetLocalText(engine::Text& text, const std::vector<script::Value>& values);
template <class... T>
engine::Text& SetLocalString(engine::Text& text, const T&... values) {
    SetLocalText(text, {script::Value(values)...});
    return text;
}

void InstallViewBinding();  // call once, when the application starts
