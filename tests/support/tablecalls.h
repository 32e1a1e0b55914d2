// Collects the names of the program's functions and fields that the config tables use.
#pragma once
#include <functional>
#include <map>
#include <regex>
#include <set>

#include "base/files.h"
#include "script/script.h"

struct TableCalls {
    // Maps the owner and the name of each function or field to a file that uses it.
    using Names = std::map<std::string, std::map<std::string, std::string>>;
    Names managers, views, app;  // `app` by module path, such as "common.BaseUtil"

    TableCalls() {
        for (const std::string& file : base::TheFiles().List("config", true)) {
            const std::string text = base::TheFiles().Read("config/" + file).value_or("");
            if (!file.ends_with(".lua") || !Mentions(text)) continue;
            ReadFunctions(text, file);
            ReadSteps(script::Evaluate(text, file).AsTable(), file);
        }
        ReadFunctions(base::TheFiles().Read("config.lua").value_or(""), "config.lua");
    }

  private:
    static bool Mentions(const std::string& text) {
        for (const char* word : {"AppStatic", "mgrName", "viewName"})
            if (text.find(word) != std::string::npos) return true;
        return false;
    }
    static void ForEach(const std::string& text, const std::regex& form,
                        const std::function<void(const std::smatch&)>& visit) {
        for (std::sregex_iterator match(text.begin(), text.end(), form), end; match != end; ++match)
            visit(*match);
    }
    // Notes that `file` uses a function (":name") or field (".name") of the manager, view or module that
    // `expression` returns. Fields of views aren't noted, since they depend on what the view shows.
    void Note(const std::string& expression, const std::string& used, const std::string& file) {
        static const std::regex manager(R"re(.*anager\(\\?"([\w.]+)\\?"\))re"),
            view(R"re(.*(?:FindSceneView|SearchUINode)\(\\?"([\w.]+)\\?"\))re"),
            module(R"re(AppStatic\.?([\w.]*))re");
        const std::string name = used.substr(1);
        std::smatch match;
        if (std::regex_match(expression, match, manager))
            managers[match[1]].emplace(name, file);
        else if (std::regex_match(expression, match, view) && used[0] == ':')
            views[match[1]].emplace(name, file);
        else if (std::regex_match(expression, match, module))
            app[match[1]].emplace(name, file);
    }

    void ReadFunctions(const std::string& text, const std::string& file) {
        static const std::regex direct(
            R"re((\w*(?:anager|FindSceneView|SearchUINode)\(\\?"[\w.]+\\?"\)|AppStatic(?:\.\w+)*)([:.]\w+))re"),
            named(R"re(local ([\w, ]+) = ([^\n]*))re"), piece(R"re(\s*((?:[^,()]|\([^()]*\))+),?)re"),
            word(R"re(\w+)re");
        ForEach(text, direct, [&](const std::smatch& match) { Note(match[1], match[2], file); });
        ForEach(text, named, [&](const std::smatch& match) {
            const std::string names = match[1], values = match[2];
            std::sregex_iterator value(values.begin(), values.end(), piece), end;
            ForEach(names, word, [&](const std::smatch& name) {
                if (value == end) return;
                const std::string expression = (*value++)[1];
                ForEach(text, std::regex(R"re((?:^|[^"\w.]))re" + name.str() + R"re(([:.]\w+))re"),
                        [&](const std::smatch& used) { Note(expression, used[1], file); });
            });
        });
    }

    void ReadSteps(const script::Table& table, const std::string& file) {
        const std::string function = table.Text("funcName");
        if (!function.empty() && table.Has("mgrName"))
            managers[table.Text("mgrName")].emplace(function, file);
        if (!function.empty() && table.Has("viewName")) views[table.Text("viewName")].emplace(function, file);
        for (const script::Entry& entry : table.Entries())
            if (const script::Table inner = entry.value.AsTable()) ReadSteps(inner, file);
    }
};
