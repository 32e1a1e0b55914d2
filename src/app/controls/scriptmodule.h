// Functions and values that data texts find by name, in modules that may hold others:
//
//     const ScriptModule timeUtil{"component.timeUtil", {{"FormatTime", script::Method<&FormatTime>}}};
//     AppStatic.component.timeUtil.FormatTime("%.2mm:%.2ss", 90)
//
// Several files may add to one module.
#pragma once
#include <string>

#include "script/object.h"

struct ScriptModule {
    ScriptModule(const char* path, script::MemberList members);
    static script::Value Find(const std::string& path);  // nil when nobody offers it
};

inline std::vector<script::Value> ListOf(script::Args args) {
    return std::vector<script::Value>(args.begin(), args.end());
}
