// Opens each screen with layouts that have no rows and columns. They were drawn for shorter texts, and set no
// width at which sentences wrap. A text must not cover what follows it or stands below it, and must not leave
// its window.
#include "barescreens.h"
#include "engine/grid.h"
#include "row/player.h"

using namespace engine;

namespace {

struct OtherWords : BareLayouts {
    static constexpr const char* sample = "样例";
    struct Part {
        Rect box;
        bool wraps;
    };
    struct Shown {  // a layout's parts by the path of their names
        std::string file;
        Rect window;
        std::map<std::string, Part> parts;
    };
    struct Neighbours {  // in a row or a column of the game's own layouts
        std::string file, text, next;
        bool isBelow;
        auto operator<=>(const Neighbours&) const = default;
    };
    std::vector<Shown> all;
    std::set<Neighbours> neighbours;

    static bool IsWord(const Node& node) {
        return dynamic_cast<const engine::Text*>(&node) || dynamic_cast<const RichText*>(&node);
    }
    static bool Wraps(const Node& node) {
        const auto* text = dynamic_cast<const engine::Text*>(&node);
        const auto* rich = dynamic_cast<const RichText*>(&node);
        return text ? text->WrapWidth() > 0 : rich && rich->MaximumWidth() > 0;
    }
    static Rect BoxOf(const Node& node) {
        return node.ToWorldTransform() * Rect{0, 0, node.GetSize().width, node.GetSize().height};
    }
    static std::string PathOf(const Node& node) {
        std::string path;
        for (const Node* at = &node; at && !at->Attached<LayoutOrigin>(); at = at->Parent())
            if (!at->StoredName().empty())
                path = OwnMeasures::PlainName(at->StoredName()) + (path.empty() ? "" : "/") + path;
        return path;
    }
    static std::vector<const Node*> NamedIn(const Node& node) {
        if (!node.IsVisible()) return {};
        if (!node.StoredName().empty()) return {&node};
        std::vector<const Node*> named;
        for (const NodePtr& child : node.Children())
            std::ranges::copy(NamedIn(*child), std::back_inserter(named));
        return named;
    }
    void ReadNeighbours(const Node& grid, const std::string& file) {
        const Node* before = nullptr;
        Rect box;
        for (const NodePtr& child : grid.Children()) {
            const std::vector<const Node*> named = NamedIn(*child);
            if (named.empty()) continue;
            const Rect now = BoxOf(*child);
            if (before && IsWord(*before))
                neighbours.insert({file, PathOf(*before), PathOf(*named.front()), now.Top() <= box.y + 1});
            before = named.back();
            box = now;
        }
    }
    void ReadLayouts(const Node& node, size_t shown) {
        if (!node.IsVisible() || node.Opacity() == 0) return;
        if (const auto* origin = node.Attached<LayoutOrigin>()) {
            const Size screen = TheEngine().VisibleSize();
            shown = all.size();
            all.push_back({origin->file,
                           node.GetSize().width > 1 ? BoxOf(node) : Rect{0, 0, screen.width, screen.height},
                           {}});
        }
        if (shown < all.size()) {
            if (!node.StoredName().empty())
                all[shown].parts.emplace(PathOf(node), Part{BoxOf(node), Wraps(node)});
            if (dynamic_cast<const Grid*>(&node)) ReadNeighbours(node, all[shown].file);
        }
        for (const NodePtr& child : node.Children()) ReadLayouts(*child, shown);
    }
    void ReadScreen() {
        all.clear();
        neighbours.clear();
        ReadLayouts(*TheEngine().RunningScene(), SIZE_MAX);
    }

    // Returns a bare layout whose empty texts show `words`. Texts that code fills have no width, because they
    // can need more lines than the artist expects.
    static std::string WithOtherWords(const std::string& layout, const std::string& words) {
        pugi::xml_document text;
        text.load_string(BareLayout(nullptr, words).Of(layout).c_str());
        for (const pugi::xpath_node& found : text.select_nodes("//*[@wrap]")) {
            const std::string_view said = found.node().attribute("text").value();
            if (said == words || said.find('{') != said.npos) found.node().remove_attribute("wrap");
        }
        std::ostringstream out;
        text.save(out);
        return out.str();
    }
    void ShowOtherWords(const std::string& words) {
        std::map<std::string, std::string> drawn;
        for (const std::string& file : files)
            if (bare.insert(file).second) drawn[file] = WithOtherWords(file, words);
        for (const auto& [file, text] : drawn) layouts.Put(file, text);
        layouts.Show(true);
    }
};

struct FollowingWords : OtherWords {};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Slices, OtherWords, testing::Range(0, BareLayouts::slices));

TEST_P(OtherWords, TextsDontCoverTheirNeighbours) {
    const std::set<std::string> planned{
        "ui/activity/activity_gift.csb: lbTimeEnd is covered by lbTimeBegin",  // dates have a fixed length
        "ui/activity/activity_recharge.csb: lbTimeEnd is covered by lbTimeBegin",
        // A time has a fixed length.
        "ui/barrack/barrack_shop.csb: lyRefresh/nodeGold is covered by lyRefresh/refreshtime",
        // Lies on a card, around a point.
        "ui/campaign_battle/campaign_expedition_node.csb: lyBg/lbLocate leaves its window",
        // Has a plate that is as wide as the text.
        "ui/campaign_battle/campaign_expedition_node.csb: ndNotSel/lbGrayDesc leaves its window",
        // Shows as many lines as there is room for.
        "ui/hero/hero_skill_lvup.csb: ndNext is covered by skDesc",
    };
    Try(
        [this, &planned](const std::string& name, const std::string& arguments) {
            ReadScreen();
            const std::set<Neighbours> ours = neighbours;
            std::set<std::string> sentences, faults;
            for (const auto& [file, window, parts] : all)
                for (const auto& [path, part] : parts)
                    if (part.wraps) sentences.insert(file + path);
            ShowOtherWords(sample);
            See(name, arguments, "_words");
            TakeErrors();
            ReadScreen();
            for (const auto& [file, window, parts] : all) {
                for (const Neighbours& two : ours) {
                    const auto text = parts.find(two.text), next = parts.find(two.next);
                    if (two.file != file || text == parts.end() || next == parts.end()) continue;
                    const Rect both = text->second.box.Intersection(next->second.box);
                    constexpr float edge = 4;
                    if ((two.isBelow ? both.height : both.width) > edge && both.width > 0 && both.height > 0)
                        faults.insert(file + ": " + two.next + " is covered by " + two.text);
                }
                for (const auto& [path, part] : parts)
                    if (sentences.contains(file + path) &&
                        (part.box.x < window.x || part.box.Right() > window.Right()))
                        faults.insert(file + ": " + path + " leaves its window");
            }
            for (const std::string& fault : faults)
                if (!planned.contains(fault)) ADD_FAILURE() << fault;
        },
        false);
}

// An artist may have left any amount of room for the text.
TEST_F(FollowingWords, StandRightBehindTheText) {
    const std::vector<std::array<const char*, 3>> following{
        {"hero.uiheroupgradestar", "attrVal", "attrAdd"},
        {"hero.uiheroskillupgrade", "lbLevel", "lbExLevel"},
        {"hero.uiheroskillupgrade", "lbNextLevel", "lbNextExLevel"},
        {"hero.uiheroskillupgrade", "lbMatched", "imgMatch"},
        {"hero.uiheroskillupgrade", "skName", "imgSpecial"},
        {"hero.uiheroskilllearn", "lbPartner", "imgMatch"},
        {"player.uiplayerprofile", "lbTarget", "imgTarget_2"},
    };
    World().FindOrThrow<row::dsplayerinfo>().Set({.warLevel = 2});  // the first war level has no rewards
    SyncWorld();
    for (const auto& [view, text, next] : following) {
        const std::string arguments = ViewExample(view);
        layouts.Show(false);
        See(view, arguments, "");
        ShowOtherWords("样例样例样例样例样例样例");
        See(view, arguments, "_behind");
        const auto scene = TheEngine().RunningScene();  // its Find() also finds hidden parts
        const float gap = BoxOf(*scene->Find(next)).x - BoxOf(*scene->Find(text)).Right();
        EXPECT_TRUE(gap > 0 && gap < 20) << view << ": " << next << " stands " << gap << " behind " << text;
    }
    TakeErrors();
}
