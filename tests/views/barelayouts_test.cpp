// Each screen with layouts that have its named nodes at their places, and nothing else: its texts are all there, and rows that code
// makes don't lie on each other.
#include "barelayouts.h"

#include <regex>

#include "app/models/chatmgr.h"
#include "engine/button.h"
#include "engine/standin.h"
#include "everyview.h"

using namespace engine;

namespace {

struct BareLayouts : EveryView, testing::WithParamInterface<int> {
    static constexpr int slices = 8;
    ChangedLayouts layouts;
    std::set<std::string> bare;

    struct Shown {
        std::string name;
        Rect box;
        bool LiesOn(const Shown& other) const {
            constexpr float edge = 5;
            const Rect both = box.Intersection(other.box);
            return name == other.name && both.width > edge && both.height > edge;
        }
    };
    std::vector<Shown> shown;
    std::set<std::string> files;
    // Texts and buttons that a player sees.
    void Read(const Node& node, Rect seen) {
        if (!node.IsVisible()) return;
        if (const auto* origin = node.Attached<LayoutOrigin>()) files.insert(origin->file);
        const Rect box = node.ToWorldTransform() * Rect{0, 0, node.GetSize().width, node.GetSize().height};
        if (node.ClipsTouches()) seen = seen.Intersection(box);
        const auto* widget = dynamic_cast<const Widget*>(&node);
        const bool says = widget && (!widget->ScriptText().empty() || dynamic_cast<const Button*>(&node));
        if (says && !node.StoredName().empty() &&
            seen.Contains({box.x + box.width / 2, box.y + box.height / 2}))
            shown.push_back({node.StoredName(), box.Intersection(seen)});
        for (const NodePtr& child : node.Children()) Read(*child, seen);
    }
    void See(const std::string& name, const std::string& arguments, const char* look) {
        shown.clear();
        files.clear();
        Chat().ForgetNewChat();  // each line is told once
        const auto scene = New<engine::Scene>("test");
        TheEngine().RunScene(scene);
        const ViewPtr view = AppStatic->MakeView(name, ReadViewArguments(arguments));
        if (auto* hint = dynamic_cast<HintBase*>(view.get()))
            hint->ShowHint({400, 320});
        else
            AddToMiddle(*scene, view);
        Step(0.5);
        const Size screen = TheEngine().VisibleSize();
        Read(*scene, {0, 0, screen.width, screen.height});
        Shot(name + look);
    }
    void StripNew() {
        std::map<std::string, std::string> stripped;
        for (const std::string& file : files)
            if (bare.insert(file).second) stripped[file] = BareLayout().Of(file);
        for (const auto& [file, text] : stripped) layouts.Put(file, text);
    }

    std::vector<std::string> errors;  // of the last look
    // By layout: what code needs as something else than a place.
    std::map<std::string, std::set<std::string>> sized;
    // The game says which of its nodes a layout has as another kind than is needed.
    bool LearnKinds() {
        static const std::regex flaw("(.*) has '(?:.*\\.)?([^.']*)' as another kind than is needed.*");
        bool isNew = false;
        std::smatch found;
        errors = TakeErrors();
        for (const std::string& error : errors)
            if (std::regex_match(error, found, flaw))
                isNew = sized[found[1]].insert(found[2]).second || isNew;
        return isNew;
    }
    void DrawPoints(const std::set<std::string>& all) {
        std::map<std::string, std::string> drawn;
        layouts.Show(false);
        for (const std::string& file : all) drawn[file] = BareLayout(&sized[file]).Of(file);
        for (const auto& [file, text] : drawn) layouts.Put(file, text);
        layouts.Show(true);
    }

    // Lists of another size may show some rows less.
    void Compare(const std::vector<Shown>& ours, bool asMany) {
        std::map<std::string, int> before, now;
        for (const Shown& part : ours) ++before[part.name];
        for (const Shown& part : shown) ++now[part.name];
        for (const auto& [part, times] : before)
            if (now[part] < (asMany ? times : 1))
                ADD_FAILURE() << part << " is seen " << times - now[part] << " times less";
        std::set<std::string> piled;
        for (size_t i = 0; i < shown.size(); ++i)
            for (size_t k = i + 1; k < shown.size(); ++k)
                if (shown[i].LiesOn(shown[k])) piled.insert(shown[i].name);
        for (const std::string& part : piled)  // the others belong to a group that is hidden
            if (before.contains(part)) ADD_FAILURE() << part << " lies on another one";
        for (const std::string& error : errors) ADD_FAILURE() << error;
    }

    // Each in our layouts, then in those that `strip` makes of them.
    void Try(const std::function<void(const std::string& name, const std::string& arguments)>& strip,
             bool asMany, const std::set<std::string>& except = {}) {
        const std::set<std::string> changing{"city.uihall",  // stands on a board where there is no grid
                                             "mail.uimail",  // opens another tab once it was read
                                             "tavern.uitavernresult",  // shows what was drawn
                                             "war.uiwarseasonover"};  // one of several endings in one column
        const char* only = std::getenv("ONLY");
        int example = 0;
        for (const auto& [name, arguments] : ViewExamples()) {
            if (arguments == "-" || name.starts_with("editor.") || changing.contains(name) ||
                except.contains(name))
                continue;
            if (only ? name.find(only) == std::string::npos : example++ % slices != GetParam()) continue;
            SCOPED_TRACE(name + " " + arguments);
            layouts.Show(false);
            See(name, arguments, "");
            const std::vector<Shown> ours = shown;
            TakeErrors();
            strip(name, arguments);
            Compare(ours, asMany);
        }
    }
};

INSTANTIATE_TEST_SUITE_P(Slices, BareLayouts, testing::Range(0, BareLayouts::slices));

}  // namespace

TEST_P(BareLayouts, ShowAllThatOursShow) {
    Try(
        [this](const std::string& name, const std::string& arguments) {
            StripNew();
            layouts.Show(true);
            See(name, arguments, "_bare");
            errors = TakeErrors();
        },
        true);
}

// Whoever only knows that a node may be "any" draws none around what belongs to it.
TEST_P(BareLayouts, ShowItAroundPointsToo) {
    const std::set<std::string> shorter{
        // Lists that are smaller than ours where nothing says how large they are: what is told last lies further down or right.
        "alliance.uiallianceinvite", "bag.uibag", "bag.uiequipinfo", "bag.uiequipselect", "mail.uimailmain",
        "soldier.uisoldierlist", "war.country.uicountryrank", "worldmap.ui.uimapresource",
        // What is put there stands with its lower left corner at the point.
        "alliance.uiallianceinfo", "alliance.uip2p", "raid.uidispatch",
        "worldmap.ui.uimapcollection"};  // a button's parts lie in it
    Try(
        [this](const std::string& name, const std::string& arguments) {
            const std::set<std::string> ours = files;
            do {
                DrawPoints(ours);
                See(name, arguments, "_points");
            } while (LearnKinds());
        },
        false, shorter);
}
