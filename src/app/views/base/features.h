// Ways to features by the names of their views. A name that no view has is reported, and nothing opens.
#pragma once
#include "app/controls/app.h"
#include "app/controls/hintbase.h"

bool HasFeature(const std::string& viewName);

// A popup over the running scene.
ViewPtr OpenFeatureWith(const std::string& viewName, ViewArgs args);
template <class... T>
ViewPtr OpenFeature(const std::string& viewName, const T&... args) {
    return OpenFeatureWith(viewName, {ViewArg(args)...});
}

// A tooltip over the node (Up), or beside it.
void OpenHintWith(const engine::Node& node, HintSide side, const std::string& viewName, ViewArgs args);
template <class... T>
void OpenHint(const engine::Node& node, HintSide side, const std::string& viewName, const T&... args) {
    OpenHintWith(node, side, viewName, {ViewArg(args)...});
}

// The button opens the feature's popup.
void BindFeature(engine::Widget& button, const std::string& viewName);
