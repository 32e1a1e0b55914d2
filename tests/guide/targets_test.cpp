// What guides point at exists: their views open, their tests run there, and the nodes and members that they
// name are the game's own.
#include <filesystem>
#include <regex>

#include "app/models/guide/guidefilter.h"
#include "app/models/guide/guidemgr.h"
#include "base/files.h"
#include "rules/tasks/taskmgr.h"
#include "script/script.h"
#include "support/onlinegame.h"
#include "tools/viewexamples.h"

namespace {

std::string Read(const std::filesystem::path& file) {
    return base::TheFiles().Read(file.string()).value_or("");
}

std::vector<std::string> Captures(const std::string& text, const char* pattern) {
    const std::regex form(pattern);
    std::vector<std::string> found;
    for (std::sregex_iterator at(text.begin(), text.end(), form), end; at != end; ++at)
        found.push_back((*at)[1]);
    return found;
}

// Names of all layouts; lists with the numbers of their places left out.
std::set<std::string> LayoutNames() {
    std::set<std::string> names;
    const std::filesystem::path folder = base::TheFiles().FullPath("ui");
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".xml")
            for (const std::string& name : Captures(Read("ui" / entry.path().lexically_relative(folder)),
                                                    R"re((?:name|close|back)="#?([A-Za-z]+)[_"@])re"))
                names.insert(name);
    return names;
}

struct GuideTargets : OnlineGame {
    // The view as its example shows it, on a scene of its own; null when there is none.
    ViewPtr Show(const std::string& name) {
        const auto examples = ViewExamples();
        const auto example = examples.find(name);
        if (example == examples.end() || example->second == "-") return nullptr;
        auto scene = engine::New<engine::Scene>("test");
        engine::TheEngine().RunScene(scene);
        ViewPtr view = AppStatic->MakeView(name, ReadViewArguments(example->second));
        if (!view->Parent()) scene->AddChild(view);
        Step(0.3);
        return view;
    }
    static std::vector<script::Table> Steps(const script::Table& entry) {
        if (entry[1].IsNil()) return {entry};
        std::vector<script::Table> steps;
        for (int i = 1; !entry[i].IsNil(); ++i) steps.push_back(entry.Sub(i));
        return steps;
    }
    int Try(const ViewPtr& view, const script::Table& entry, const std::string& where) {
        int fitting = 0;
        for (const script::Table& step : Steps(entry)) {
            if (!_checkGuideInfoMatch(view, step["filter"])) continue;
            ++fitting;
            script::Function target = step.Func("subView");
            EXPECT_TRUE(!target || target(view).As<engine::Node>()) << where;
        }
        return fitting;
    }
};

}  // namespace

TEST_F(GuideTargets, StandInTheGamesOwnViews) {
    const std::set<std::string> sometimesEmpty = {"hero", "heroTrain"};
    const std::set<std::string> layouts = LayoutNames();
    HoldScreen(Scene());
    std::map<std::string, std::vector<std::pair<std::string, std::string>>>
        entries;  // by view: guide, its text
    std::vector<std::string> files;
    for (const std::string folder : {"config/guides", "config/guidesources"})
        for (const std::string& file : base::TheFiles().List(folder)) files.push_back(folder + "/" + file);
    for (const std::string& file : files) {
        std::istringstream lines(Read(file));
        for (std::string line; std::getline(lines, line);) {
            const std::vector<std::string> view = Captures(line, R"re(^\["([a-z.]+)"\]=)re");
            if (view.empty()) continue;
            entries[view[0]].push_back({file, line});
            for (const std::string& name : Captures(line, R"re(FindShown\(view, "([a-zA-Z.]+))re"))
                EXPECT_TRUE(layouts.contains(name) || ViewClass::Find(name) || name == "func" ||
                            name == "building")
                    << file << " points at " << name;
        }
    }
    int fitting = 0;
    for (const auto& [name, guides] : entries) {
        EXPECT_TRUE(ViewClass::Find(name)) << guides.front().first << " names the view " << name;
        ViewPtr view = ViewClass::Find(name) ? Show(name) : nullptr;
        if (!view) continue;
        for (const auto& [file, text] : guides) {
            for (const std::string& member : Captures(text, R"re([( ]view\.([A-Za-z_]+))re"))
                EXPECT_TRUE(!view->ScriptGet(member).IsNil() || sometimesEmpty.contains(member))
                    << file << ": " << name << "." << member;
            fitting +=
                Try(view, script::Evaluate("{" + text + "}", file).AsTable().Sub(name), file + ": " + name);
        }
    }
    ReleaseScreen(Scene());
    EXPECT_GT(fitting, 30);
}
