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

// Runs on a node while it is bound and may give another node that takes its place. The scope is the view, or the element of
// a list that the node lies in.
using SpecialInit = std::function<engine::NodePtr(Scope& scope, const engine::NodePtr& node,
                                                  const std::string& name, ViewBase& view)>;
void RegisterSpecialInit(const std::string& name, SpecialInit init);

// Every node's bound updates of this tag, fed from the data's fields.
void UpdateComponent(ViewBase& view, const std::string& tag, const script::Value& data);

// Fills the layout's own text as a template: "{1}" and so on.
void SetLocalText(engine::Text& text, const std::vector<script::Value>& values);
template <class... T>
engine::Text& SetLocalString(engine::Text& text, const T&... values) {
    SetLocalText(text, {script::Value(values)...});
    return text;
}

void InstallViewBinding();  // once, when the application starts
