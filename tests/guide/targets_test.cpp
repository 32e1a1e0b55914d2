// Checks that views contain the places at which guides point, and that the gates (conditions) of the guides'
// steps are known.
#include <filesystem>
#include <regex>

#include "app/controls/scenestack.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guidefilter.h"
#include "app/models/guide/guideplaces.h"
#include "base/files.h"
#include "script/script.h"
#include "support/onlinegame.h"
#include "tools/viewexamples.h"

namespace {

std::set<std::string> Captures(const std::filesystem::path& folder, const char* type, const char* pattern) {
    const std::regex form(pattern);
    std::set<std::string> found;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.path().extension() != type) continue;
        const std::string text = base::Files::ReadPath(entry.path()).value();
        for (std::sregex_iterator at(text.begin(), text.end(), form), end; at != end; ++at)
            found.insert((*at)[1]);
    }
    return found;
}

// Returns true when the node or a part of it takes touches.
bool HandlesTaps(const engine::Node& node) {
    const auto* own = node.TouchListeners();
    if (own && std::ranges::any_of(*own, [](const auto& listener) { return listener->enabled; })) return true;
    return std::ranges::any_of(node.Children(), [](const auto& child) { return HandlesTaps(*child); });
}
bool IsRow(const engine::Node& node) {
    const engine::Node* parent = node.Parent();
    const auto* list = dynamic_cast<const ListView*>(parent);
    return list ? list->HandlesTaps() : parent && IsRow(*parent);
}
bool TakesTaps(const engine::Node& node) { return HandlesTaps(node) || IsRow(node); }

bool Offers(const engine::Node& node, const std::string& place, bool isKind) {
    const bool isNamed = node.IsNamed(place) || node.Name() == place;
    return (isKind ? HasRegisteredGuidePlace(node, place) : isNamed && TakesTaps(node)) ||
           std::ranges::any_of(node.Children(),
                               [&](const auto& child) { return Offers(*child, place, isKind); });
}

struct GuideTargets : OnlineGame {
    // Shows a view with the arguments of its example in a new scene. Returns null when it has no example.
    engine::NodePtr Show(const std::string& name) {
        if (name.ends_with(".mapscene")) {
            AppStatic->enterScene(name);
            EXPECT_TRUE(RunUntil([&] { return Shows(name) && !scenestack.IsChanging(); }));
            return Scene().Self();
        }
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
};

}  // namespace

TEST_F(GuideTargets, ExistInTheGamesViews) {
    const std::set<std::string> gates{"", "open", "done", "held", "gone", "any", "asked", "chapter"};
    const std::set<std::string> onOtherTabs{
        "hero.uihero book",           "hero.uiherolist goods",     "war.country.uicountry goods",
        "war.season.uiseason reward", "war.season.uiseason chest", "war.season.uiseason btTake"};
    struct Place {
        std::string name, which;
        bool isKind;
        auto operator<=>(const Place&) const = default;
    };
    // The places at which guides point, by view. The values are the files that name them.
    std::map<std::string, std::map<Place, std::string>> places;
    std::map<std::string, std::vector<script::Value>> filters;
    for (const std::string folder : {"config/guides/", "config/guidesources/"})
        for (const std::string& name : base::TheFiles().List(folder)) {
            const script::Table guide =
                script::Evaluate(base::TheFiles().Read(folder + name).value(), name).AsTable();
            for (const auto& [view, entry] : guide.Entries()) {
                if (!entry.AsTable()) continue;
                const script::Table one = entry.AsTable();
                for (const script::Table& step : one[1].IsNil() ? std::vector{one} : one.Rows()) {
                    EXPECT_TRUE(gates.contains(step.Text("gate", "")))
                        << name << " has an unknown gate: " << step.Text("gate");
                    if (!step["filter"].IsNil()) filters[view.Text()].push_back(step["filter"]);
                    const script::Table kind = step.Sub("at");
                    if (!step["at"].IsNil())
                        places[view.Text()][{kind ? kind.Text(1) : step.Text("at"), kind ? kind.Text(2) : "",
                                             static_cast<bool>(kind)}] = name;
                }
            }
        }
    ASSERT_GT(places.size(), 30u);

    HoldScreen(Scene());
    const std::set<std::string> names = Captures(base::TheFiles().FullPath("ui"), ".xml",
                                                 R"re((?:name|close|back)="#?([A-Za-z]+)[_"@])re"),
                                kinds = Captures(base::Files::SourcePath("src/app/views"), ".cpp",
                                                 R"re(RegisterGuidePlace\([^"]*"([A-Za-z]+)")re");
    for (const auto& [name, named] : places) {
        EXPECT_TRUE(ViewClass::Find(name)) << named.begin()->second << " names an unknown view: " << name;
        const engine::NodePtr view = ViewClass::Find(name) ? Show(name) : nullptr;
        for (const script::Value& filter : filters[name])
            if (view) _checkGuideInfoMatch(view, filter);  // reports errors of the filter
        for (const auto& [place, file] : named) {
            const engine::NodePtr shown =
                view && place.isKind
                    ? FindGuidePlace(*view, script::Table::List({place.name, place.which})).node
                    : nullptr;
            EXPECT_TRUE(!shown || TakesTaps(*shown)) << name << " takes no taps at its " << place.name;
            EXPECT_TRUE(view && !onOtherTabs.contains(name + " " + place.name)
                            ? Offers(*view, place.name, place.isKind)
                            : (place.isKind ? kinds : names).contains(place.name))
                << file << " points at an unknown place: " << place.name << " of " << name;
        }
    }
    ReleaseScreen(Scene());
}
