// Artists may leave any node hidden or visible in a layout. If code decides whether the node is visible, the
// layout must make no difference, not even in the first frame.
#include "barescreens.h"

using engine::Node;

struct ShownParts : BareLayouts {
    struct Beginning {  // attached to each named node of a view's layout
        std::string part;
        bool visible;
    };
    using Parts = std::map<std::string, std::vector<bool>>;  // visibility of each node, by part

    static constexpr const char* plain = "base.view.uiemptyview";
    const std::function<void(ViewBase&)> bind = TheViewHooks().bind;
    // Returns whether a part starts with its visibility reversed.
    std::function<bool(const std::string& part)> turns;
    // Parts whose visibility is decided by code. The parts listed here are always visible. Learn() adds parts
    // whose visibility changes in an example.
    std::set<std::string> ruled{"worldmap.ui.hintoutpost nodeAction",
                                "worldmap.ui.hintrespoint nodeAction",
                                "combat.uisaodang ndRule",
                                "alliance.hintguestbook btProfile",
                                "activity.uiactivityrechargenode titlepay",
                                "barrack.uibarrackdrawexchange btnRefresh",
                                "hero.uiherolistpagesoul btnRefresh",
                                "city.uicitycdgroupnode optCostValue",
                                "ui/city/city_main_building_collect.csb collectContainer",
                                "war.uiwaroutwardmain ndDef"};

    void SetUp() override {
        BareLayouts::SetUp();
        TheViewHooks().bind = [this](ViewBase& view) {
            // This view is used for many layouts, so its parts are named after the layout.
            const std::string name =
                (view.getName() == plain ? LayoutOf(*view.getResourceNode()) : view.getName()) + " ";
            ForEachPart(*view.getResourceNode(), name, [this](Node& node, const std::string& part) {
                if (turns(part)) node.SetVisible(!node.IsVisible());
            });
            bind(view);
            ForEachPart(*view.getResourceNode(), name, [](Node& node, const std::string& part) {
                node.Attach<Beginning>() = {part, node.IsVisible()};
            });
        };
    }
    void TearDown() override {
        TheViewHooks().bind = bind;
        BareLayouts::TearDown();
    }
    static void ForEachPart(Node& node, const std::string& around,
                            const std::function<void(Node& node, const std::string& part)>& visit) {
        std::string inside = around;
        if (node.StoredName().starts_with('#')) {
            const std::string part = around + OwnMeasures::PlainName(node.StoredName());
            visit(node, part);
            if (BareLayout::IsElement(node)) inside = part + ".";
        }
        for (const engine::NodePtr& child : std::vector(node.Children())) ForEachPart(*child, inside, visit);
    }

    void Learn(const Node& node) {
        const auto* beginning = node.Attached<Beginning>();
        if (beginning && node.IsVisible() != beginning->visible) ruled.insert(beginning->part);
        for (const engine::NodePtr& child : node.Children()) Learn(*child);
    }
    static void Read(const Node& node, Parts& parts) {
        if (const auto* beginning = node.Attached<Beginning>())
            parts[beginning->part].push_back(node.IsVisible());
        if (!node.IsVisible()) return;
        for (const engine::NodePtr& child : node.Children()) Read(*child, parts);
    }
    Parts Open(const std::string& name, const std::string& arguments,
               std::function<bool(const std::string& part)> turned) {
        turns = std::move(turned);
        AppStatic->ClearConstView();  // drops views that were made of the previous layouts
        See(name, arguments, "_turned");
        Step(1);  // waits for parts that slide in
        TakeErrors();
        Parts parts;
        Learn(*engine::TheEngine().RunningScene());
        Read(*engine::TheEngine().RunningScene(), parts);
        return parts;
    }
    static bool IsThere(const std::string& arguments) {  // false if taps have used up the needed records
        try {
            return ReadViewArguments(arguments), true;
        } catch (const std::runtime_error&) {
            return false;
        }
    }
    void TapAll() {
        const auto scene = engine::TheEngine().RunningScene()->Self();
        std::vector<engine::Vec2> places;
        FindTaps(*scene, places);
        constexpr size_t most = 12;
        for (size_t i = 0; i < std::min(places.size(), most); ++i) {
            if (engine::TheEngine().RunningScene() != scene.get()) break;
            TapAt(places[i]);
            Learn(*scene);
        }
        RunUntil([] { return !scenestack.IsChanging(); });
        TakeErrors();
    }
};

INSTANTIATE_TEST_SUITE_P(Slices, ShownParts, testing::Range(0, BareLayouts::slices));

TEST_P(ShownParts, DontDependOnTheVisibilityInTheLayout) {
    const std::set<std::string> others{
        "ui/base/base_drop.csb lbAmt",  // the layout decides whether the number shows for single things
        "worldmap.ui.uimain ndNotice",  // news may appear at any time
        "worldmap.ui.uimain lbNotice_1",
        "worldmap.ui.uimain lbNotice_2",
    };
    using Which = std::function<bool(const std::string&)>;
    const Which none = [](const std::string&) { return false; },
                all = [](const std::string&) { return true; }, decided = [&](const std::string& part) {
                    return ruled.contains(part) && !others.contains(part);
                };
    std::map<std::string, std::vector<std::string>> views;
    for (const auto& [name, arguments] : ViewExamples())
        if (arguments != "-" && !name.starts_with("editor.") && name != plain &&
            name != "tavern.uitavernresult")  // shows other heroes after each draw
            views[name].push_back(arguments);
    const char* only = std::getenv("ONLY");
    int number = 0;
    for (const auto& [name, examples] : views) {
        if (only ? name.find(only) == std::string::npos : number++ % slices != GetParam()) continue;
        for (const std::string& arguments : examples) {
            if (!IsThere(arguments)) continue;
            Open(name, arguments, all);
            Open(name, arguments, none);
            TapAll();
        }
        for (const std::string& arguments : examples) {
            if (!IsThere(arguments)) continue;
            SCOPED_TRACE(name + " " + arguments);
            const Parts ours = Open(name, arguments, none);
            Parts now = Open(name, arguments, decided);
            for (const auto& [part, visible] : ours)
                EXPECT_TRUE(!decided(part) || now[part] == visible)
                    << part << " has the visibility " << testing::PrintToString(now[part]) << " instead of "
                    << testing::PrintToString(visible);
        }
    }
    engine::TheEngine().RunScene(engine::New<engine::Scene>("test"));
}
