// Functions and values that scripts in the data find by name, in modules that may contain others:
//
//     const ScriptModule timeUtil{"component.timeUtil", {{"FormatTime", script::Method<&FormatTime>}}};
//     AppStatic.component.timeUtil.FormatTime("%.2mm:%.2ss", 90)
//
// Several files may add to one module. A module with the name of a view's class ("UISeason") has what belongs
// to the class itself, and is found without a path.
#pragma once
#include <string>

#include "script/object.h"

struct ScriptModule {
    ScriptModule(const char* path, script::MemberList members);
    static script::Value Find(const std::string& path);  // nil if there is none
    static std::vector<std::string> Views();  // the names of modules that belong to view classes
};

inline std::vector<script::Value> ListOf(script::Args args) {
    return std::vector<script::Value>(args.begin(), args.end());
}
