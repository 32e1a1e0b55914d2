// Checks that an artist's own words around a value stay when code fills in the value.
#include "app/controls/fillwords.h"
#include "barescreens.h"

using namespace engine;

struct LayoutWords : BareLayouts {
    static constexpr const char *before = "〔", *after = "〕";

    void SetUp() override {
        BareLayouts::SetUp();
        TheViewHooks().loadLayout = [](const std::string& layout) {
            const NodePtr root = LoadLayout(layout);
            Surround(*root);
            return root;
        };
    }
    void TearDown() override {
        TheViewHooks().loadLayout = LoadLayout;
        BareLayouts::TearDown();
    }

    static std::string Surrounded(const std::string& words) {
        return words.find("{1}") == std::string::npos ? words : before + words + after;
    }
    static void Surround(Node& node) {
        if (auto* text = dynamic_cast<engine::Text*>(&node))
            text->SetTemplate(Surrounded(text->Template()));
        else if (auto* rich = dynamic_cast<RichText*>(&node))
            rich->SetTemplate(Surrounded(rich->Template()));
        for (const NodePtr& child : std::vector(node.Children())) Surround(*child);
    }

    static void Check(Node& node) {
        const std::set<std::string> others{
            "#lbExp",  // shows a percentage instead of a count
            "#lbExAttr_1",  // shows the number of future attributes
            "#lbMinLevel",  // joining may be closed to everybody
            "#textTitle",  // code sets the whole text
        };
        const auto check = [&](const std::string& words, const std::string& told) {
            const bool isFilled = !told.empty() && told != words;
            if (words.starts_with(before) && isFilled && told.find(before) == std::string::npos &&
                !others.contains(node.StoredName()))
                ADD_FAILURE() << LayoutOf(node) << " " << node.StoredName()
                              << " shows other words than the layout: " << told;
        };
        if (auto* text = dynamic_cast<engine::Text*>(&node))
            check(text->Template(), text->GetText());
        else if (auto* rich = dynamic_cast<RichText*>(&node))
            check(rich->Template(), rich->GetText());
        for (const NodePtr& child : std::vector(node.Children())) Check(*child);
    }
};

INSTANTIATE_TEST_SUITE_P(Slices, LayoutWords, testing::Range(0, LayoutWords::slices));

TEST_P(LayoutWords, ValuesKeepTheLayoutsTextAroundThem) {
    int example = 0;
    const char* only = std::getenv("ONLY");
    for (const auto& [name, arguments] : ViewExamples()) {
        if (arguments == "-" || name.starts_with("editor.")) continue;
        if (only ? name.find(only) == std::string::npos : example++ % slices != GetParam()) continue;
        SCOPED_TRACE(name + " " + arguments);
        See(name, arguments, "_words");
        Check(*TheEngine().RunningScene());
    }
}

// Where the game's own layout has an empty text, an artist may leave an example. Code must replace it.
struct ExampleWords : LayoutWords {
    static constexpr const char* example = "样例";
    bool hasExamples = false;
    void SetUp() override {
        LayoutWords::SetUp();
        TheViewHooks().loadLayout = [this](const std::string& layout) {
            const NodePtr root = LoadLayout(layout);
            if (hasExamples) LeaveExamples(*root);
            return root;
        };
    }
    static void LeaveExamples(Node& node) {
        auto* text = dynamic_cast<engine::Text*>(&node);
        if (text && text->Template().empty() && !node.StoredName().empty()) text->SetTemplate(example);
        for (const NodePtr& child : std::vector(node.Children())) LeaveExamples(*child);
    }
    static std::set<std::string> Told(const Node& node,
                                      const std::function<bool(const std::string&)>& counts) {
        std::set<std::string> told;
        const auto* text = dynamic_cast<const engine::Text*>(&node);
        if (text && counts(text->GetText())) told.insert(LayoutOf(node) + " " + node.StoredName());
        for (const NodePtr& child : node.Children())
            if (child->IsVisible()) told.merge(Told(*child, counts));
        return told;
    }
};

INSTANTIATE_TEST_SUITE_P(Slices, ExampleWords, testing::Range(0, LayoutWords::slices));

TEST_P(ExampleWords, AreReplacedByRealTexts) {
    const std::set<std::string> patterns{
        // The examples of these texts stay, because code only fills in their placeholders, or because there
        // is no value to show.
        "ui/activity/activity_gift_node.csb #lbYuan",
        "ui/activity/activity_indiana.csb #lbTenCost",
        "ui/alliance/member_title.csb #lbNotice",
        "ui/arena/arena.csb #lbName",
        "ui/barrack/barrack_draw_baoxiang.csb #lbRemain",
        "ui/base/base_drop.csb #lbAmt",
        "ui/base/base_drop.csb #lbName",
        "ui/campaign_battle/campaign_main_ranking_city_node.csb #lbRank",
        "ui/purchase/purchase_node_card.csb #lbTextA",
        "ui/purchase/purchase_node_card.csb #lbTextB",
        "ui/treasure/hint_equip_treasure_w.csb #lbAmt",
        "ui/worldmap/map_Mine_node.csb #mapname",
        "ui/worldmap/map_Mine_node.csb #name",
    };
    int number = 0;
    std::set<std::string> told;
    for (const auto& [name, arguments] : ViewExamples()) {
        if (arguments == "-" || name.starts_with("editor.") || number++ % slices != GetParam()) continue;
        hasExamples = false;
        See(name, arguments, "");
        told.merge(
            Told(*TheEngine().RunningScene(), [](const std::string& words) { return !words.empty(); }));
        hasExamples = true;
        See(name, arguments, "_examples");
        for (const std::string& text :
             Told(*TheEngine().RunningScene(), [](const auto& words) { return words == example; }))
            if (told.contains(text) && !patterns.contains(text))
                ADD_FAILURE() << name << " shows the layout's example: " << text;
    }
}

TEST(FilledWords, ATextWithoutAPlaceholderIsKept) {
    EXPECT_EQ(FillWords("第{1}关", {3}), "第3关");
    EXPECT_EQ(FillWords("无加成", {3}), "无加成");
    EXPECT_EQ(FillWords("", {3}), "3");
}
