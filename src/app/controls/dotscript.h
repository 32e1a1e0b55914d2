// The functions with which scripts in the data query a view's red dot (ViewDot in tab.h). They belong to the
// view's class:
//
//     const DotModule<"war.season.uiseasontask"> seasonTaskModule{"UISeasonTask"};
#pragma once
#include <algorithm>

#include "app/controls/scriptmodule.h"
#include "app/controls/tab.h"
#include "script/bind.h"

template <size_t size>
struct ViewName {
    constexpr ViewName(const char (&name)[size]) { std::copy_n(name, size, text); }
    char text[size];
};

template <ViewName view>
struct DotModule : ScriptModule {
    explicit DotModule(const char* viewClass, const char* query = "IsHaveDot")
        : ScriptModule(viewClass, {{query, script::Method<[] { return IsHaveDot(view.text); }>},
                                   {"ListenTag", script::Method<[] { return ListenTag(view.text); }>}}) {}
};
