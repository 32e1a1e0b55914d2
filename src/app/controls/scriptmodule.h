// Functions and values that data texts find by name, in modules that may hold others:
//
//     const ScriptModule timeUtil{"component.timeUtil", {{"FormatTime", script::Method<&FormatTime>}}};
//     AppStatic.component.timeUtil.FormatTime("%.2mm:%.2ss", 90)
//
// Several files may add to one module. One that is named as the class of a view ("UISeason") offers what belongs to all of its kind, and
// is found without a path.
#pragma once
#include <string>

#include "script/object.h"

struct ScriptModule {
    ScriptModule(const char* path, script::MemberList members);
    static script::Value Find(const std::string& path);  // nil when nobody offers it
    static std::vector<std::string> Views();  // the names of those that belong to classes of views
};

inline std::vector<script::Value> ListOf(script::Args args) {
    return std::vector<script::Value>(args.begin(), args.end());
}
