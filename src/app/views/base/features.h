// Ways from the bars to features. A feature is there as soon as its view is part of the program: until then
// its buttons are off.
#pragma once
#include "app/controls/app.h"
#include "app/controls/component/hintbase.h"

bool HasFeature(const std::string& viewName);

// A popup over the running scene, which is its first argument. Null while there is no such view.
ViewPtr OpenFeatureWith(const std::string& viewName, ViewArgs args);
template <class... T>
ViewPtr OpenFeature(const std::string& viewName, const T&... args) {
    return OpenFeatureWith(viewName, {ViewArg(args)...});
}

// A tooltip over the node (Up), or beside it. Nothing happens while there is no such view.
void OpenHintWith(const engine::Node& node, HintSide side, const std::string& viewName, ViewArgs args);
template <class... T>
void OpenHint(const engine::Node& node, HintSide side, const std::string& viewName, const T&... args) {
    OpenHintWith(node, side, viewName, {ViewArg(args)...});
}

// The button opens the feature's popup; it is hidden while there is none.
void BindFeature(engine::Widget& button, const std::string& viewName);
