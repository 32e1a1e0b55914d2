// Opens features by the name of their view. For an unknown name an error is logged and nothing opens.
#pragma once
#include "app/controls/app.h"
#include "app/controls/hintbase.h"

bool HasFeature(const std::string& viewName);

// Opens a popup over the running scene.
ViewPtr OpenFeatureWith(const std::string& viewName, ViewArgs args);
template <class... T>
ViewPtr OpenFeature(const std::string& viewName, const T&... args) {
    return OpenFeatureWith(viewName, {ViewArg(args)...});
}

// Opens a tooltip above the node (Up) or beside it.
void OpenHintWith(const engine::Node& node, HintSide side, const std::string& viewName, ViewArgs args);
template <class... T>
void OpenHint(const engine::Node& node, HintSide side, const std::string& viewName, const T&... args) {
    OpenHintWith(node, side, viewName, {ViewArg(args)...});
}

// Makes the button open the feature's popup.
void BindFeature(engine::Widget& button, const std::string& viewName);
