// Ways from the bars to features. A feature is there as soon as its view is part of the program: until then
// its buttons are off.
#pragma once
#include "app/controls/app.h"
#include "engine/widget.h"

bool HasFeature(const std::string& viewName);

// A popup over the running scene, which is its first argument. Null while there is no such view.
ViewPtr OpenFeatureWith(const std::string& viewName, ViewArgs args);
template <class... T>
ViewPtr OpenFeature(const std::string& viewName, const T&... args) {
    return OpenFeatureWith(viewName, {ViewArg(args)...});
}

// The button opens the feature's popup; it is hidden while there is none.
void BindFeature(engine::Widget& button, const std::string& viewName);
