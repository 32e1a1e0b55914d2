// Each screen with layouts that have its named nodes at their places, and nothing else: its texts are all there, and rows that code
// makes don't lie on each other.
#include "barelayouts.h"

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
            if (bare.insert(file).second) stripped[file] = BareLayout::Of(file);
        for (const auto& [file, text] : stripped) layouts.Put(file, text);
    }
};

INSTANTIATE_TEST_SUITE_P(Slices, BareLayouts, testing::Range(0, BareLayouts::slices));

}  // namespace

TEST_P(BareLayouts, ShowAllThatOursShow) {
    const std::set<std::string> changing{"city.uihall",  // stands on a board where there is no grid
                                         "mail.uimail",  // opens another tab once it was read
                                         "tavern.uitavernresult",  // shows what was drawn
                                         "war.uiwarseasonover"};  // one of several endings in one column
    const char* only = std::getenv("ONLY");
    int example = 0;
    for (const auto& [name, arguments] : ViewExamples()) {
        if (arguments == "-" || name.starts_with("editor.") || changing.contains(name)) continue;
        if (only ? name.find(only) == std::string::npos : example++ % slices != GetParam()) continue;
        SCOPED_TRACE(name + " " + arguments);
        layouts.Show(false);
        See(name, arguments, "");
        StripNew();
        TakeErrors();
        std::map<std::string, int> lacking;
        for (const Shown& part : shown) ++lacking[part.name];
        layouts.Show(true);
        See(name, arguments, "_bare");
        for (const Shown& part : shown) --lacking[part.name];
        for (const auto& [part, times] : lacking)
            if (times > 0) ADD_FAILURE() << part << " is seen " << times << " times less";
        std::set<std::string> piled;
        for (size_t i = 0; i < shown.size(); ++i)
            for (size_t k = i + 1; k < shown.size(); ++k)
                if (shown[i].LiesOn(shown[k])) piled.insert(shown[i].name);
        for (const std::string& part : piled) ADD_FAILURE() << part << " lies on another one";
        for (const std::string& error : TakeErrors()) ADD_FAILURE() << error;
    }
}
