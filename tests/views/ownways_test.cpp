// Artists build layouts in different ways. The player must see the same.
#include <pugixml.hpp>
#include <sstream>

#include "app/controls/hintbase.h"
#include "app/controls/messagedelegate.h"
#include "base/log.h"
#include "changedlayouts.h"
#include "engine/image.h"
#include "everyview.h"

using namespace engine;

namespace {

struct CustomLayouts : EveryView {
    ChangedLayouts layouts;

    static bool IsBound(pugi::xml_node node) {
        return std::string_view(node.attribute("name").value()).starts_with("#");
    }

    template <class Change>
    static void Walk(pugi::xml_node node, const Change& change) {
        std::vector<pugi::xml_node> children(node.children().begin(), node.children().end());
        for (pugi::xml_node child : children) {
            if (child.type() != pugi::node_element || std::string_view(child.name()) == "Animation") continue;
            Walk(child, change);
            change(child);
        }
    }

    // Puts an additional node between two named ones.
    static void PutDeeper(pugi::xml_node node) {
        const std::set<std::string_view> arranging{"Row",  "Column", "Grid",    "Scroll", "Hint",
                                                   "Clip", "Spoils", "Outcome", "Use"};
        if (!IsBound(node) || std::string_view(node.attribute("name").value()) == "#emptyDesc" ||
            arranging.contains(node.parent().name()))
            return;
        pugi::xml_node holder = node.parent().insert_child_before("Node", node);
        const std::set<std::string_view> plain{"Node", "Image", "Text", "Panel", "Button"};
        const bool isInMiddle =
            plain.contains(node.name()) &&
            std::ranges::none_of(
                std::initializer_list<const char*>{"left", "right", "top", "bottom", "x", "y", "w", "h"},
                [&](const char* said) { return bool(node.attribute(said)); });
        for (const char* side : {"left", "right", "top", "bottom"})
            holder.append_attribute(side) = isInMiddle ? "-40" : "0";
        for (const char* own : {"z", "slot"})
            if (const pugi::xml_attribute attribute = node.attribute(own)) {
                holder.append_attribute(own) = attribute.value();
                node.remove_attribute(own);
            }
        holder.append_move(node);
    }

    // Changes the anchor. The node stays at its place.
    static void MoveAnchor(pugi::xml_node node) {
        for (const char* said : {"anchor", "x", "y", "scale", "scaleX", "scaleY", "rotation"})
            if (node.attribute(said)) return;
        const std::set<std::string_view> lieByTheirAnchor{"#emptyDesc", "#loadDesc", "#lyLivKey_*"};
        if (std::string_view(node.name()) != "Use" && IsBound(node) &&
            !lieByTheirAnchor.contains(node.attribute("name").value()))
            node.append_attribute("anchor") = "0 1";
    }

    static std::optional<int> NumberOf(pugi::xml_node node) {  // example: 3 for "#slot_3"
        const std::string name = node.attribute("name").value();
        const size_t mark = name.rfind('_');
        if (!IsBound(node) || mark == std::string::npos ||
            name.find_first_not_of("0123456789", mark + 1) != std::string::npos)
            return {};
        return std::atoi(name.c_str() + mark + 1);
    }
    static bool IsLast(pugi::xml_node node, int number) {
        const std::string name = node.attribute("name").value(),
                          next = name.substr(0, name.rfind('_') + 1) + std::to_string(number + 1);
        return !node.root().find_node(
            [&](pugi::xml_node other) { return other.attribute("name").value() == next; });
    }
    static void AddPlace(pugi::xml_node node) {
        if (const int repeat = node.attribute("repeat").as_int()) node.attribute("repeat") = repeat + 1;
        if (const std::optional<int> number = NumberOf(node); number && IsLast(node, *number)) {
            const std::string name = node.attribute("name").value();
            pugi::xml_node more = node.parent().insert_copy_after(node, node);
            more.attribute("name") =
                (name.substr(0, name.rfind('_') + 1) + std::to_string(*number + 1)).c_str();
        }
    }
    static void TakePlace(pugi::xml_node node) {
        if (const int repeat = node.attribute("repeat").as_int(); repeat > 1)
            node.attribute("repeat") = repeat - 1;
        if (const std::optional<int> number = NumberOf(node); number > 1 && IsLast(node, *number))
            node.parent().remove_child(node);
    }
    static void TakeWords(pugi::xml_node node) {
        for (const char* said : {"text", "title", "placeholder"}) node.remove_attribute(said);
        std::vector<pugi::xml_node> children(node.children().begin(), node.children().end());
        for (pugi::xml_node child : children)
            if (child.type() != pugi::node_element) node.remove_child(child);
    }
    static void LosePicture(pugi::xml_node node) {
        if (pugi::xml_attribute picture = node.attribute("pic")) picture = "art/nobodyhasdrawn.png";
    }

    // Makes parts visible that are only shown at times.
    static void LeaveVisible(pugi::xml_node node) {
        if (*node.attribute("name").value()) node.remove_attribute("visible");
    }

    // Turns a plain text into a rich one, and the other way round.
    static void ChangeKind(pugi::xml_node node) {
        const bool isRich = std::string_view(node.name()) == "Rich";
        if (!IsBound(node) || !(isRich || std::string_view(node.name()) == "Text")) return;
        node.set_name(isRich ? "Text" : "Rich");
        for (const char* own : {"outline", "outlineWidth", "shrink", "valign", "spacing", "lineGap"})
            node.remove_attribute(own);
    }

    void OpenAndTap(const std::string& name, const std::string& arguments) try {
        Seen(name, arguments);
        const auto scene = TheEngine().RunningScene()->Self();
        std::vector<Vec2> places;
        FindTaps(*scene, places);
        constexpr size_t most = 6;
        for (size_t i = 0; i < std::min(places.size(), most) && TheEngine().RunningScene() == scene.get();
             ++i) {
            TheEngine().touches.Began(1, places[i]);
            TheEngine().touches.Ended(1, places[i]);
            Step(0.2);
        }
        EXPECT_TRUE(RunUntil([] { return !scenestack.IsChanging() && MsgDelegate.GetWaitingDesc().empty(); }))
            << name << " " << arguments;
    } catch (const std::exception& error) {
        // An earlier tap may have deleted a record that the arguments name.
        const bool isGone = std::string_view(error.what()).starts_with("the world has no record");
        if (!isGone) ADD_FAILURE() << name << " " << arguments << ": " << error.what();
    }

    template <class Change>
    void ChangeAll(const Change& change) {
        for (const std::string& file : base::TheFiles().List("ui", true)) {
            if (!file.ends_with(".xml") || file.starts_with("changed/")) continue;
            const std::string layout = "ui/" + file.substr(0, file.size() - 4) + ".csb";
            pugi::xml_document document;
            document.load_string(ChangedLayouts::Text(layout).c_str(),
                                 pugi::parse_default | pugi::parse_ws_pcdata_single);
            Walk(document.document_element(), change);
            std::ostringstream text;
            document.save(text);
            layouts.Put(layout, text.str());
        }
    }

    struct Part {
        std::string name, words;  // pictures have no words
        Rect box;
        bool Is(const Part& other) const {
            constexpr float close = 2;
            const float x = box.x - other.box.x, y = box.y - other.box.y,
                        right = box.Right() - other.box.Right(), top = box.Top() - other.box.Top();
            return words == other.words &&
                   std::max({std::abs(x), std::abs(y), std::abs(right), std::abs(top)}) <= close;
        }
    };
    using Parts = std::vector<Part>;

    static void Describe(const Node& node, Parts& seen) {
        const auto* view = dynamic_cast<const ViewBase*>(&node);
        if (view && view->getName().starts_with("guide.")) return;  // the hand moves
        if (!node.IsVisible() || node.IsNamed("imgDot")) return;  // news marks may appear at any time
        const auto* text = dynamic_cast<const engine::Text*>(&node);
        if (text || dynamic_cast<const Image*>(&node)) {
            std::string words = text ? text->GetText() : "";
            if (text && words.empty()) return;
            // Numbers change with time.
            std::ranges::replace_if(words, [](char c) { return c >= '0' && c <= '9'; }, '0');
            seen.push_back(
                {node.StoredName(), words,
                 node.ToWorldTransform() * Rect{0, 0, node.GetSize().width, node.GetSize().height}});
        }
        for (const NodePtr& child : node.Children()) Describe(*child, seen);
    }

    static void CollectWords(const Node& node, Parts& seen) {
        if (!node.IsVisible()) return;
        const auto* text = dynamic_cast<const Widget*>(&node);
        std::string words = text ? text->ScriptText() : "";
        std::erase(words, '\n');
        // Numbers change with time.
        std::ranges::replace_if(words, [](char c) { return c >= '0' && c <= '9'; }, '0');
        const auto same = std::ranges::unique(words, [](char a, char b) { return a == '0' && b == '0'; });
        words.erase(same.begin(), same.end());
        if (!words.empty()) return seen.push_back({node.StoredName(), words, {}});
        for (const NodePtr& child : node.Children()) CollectWords(*child, seen);
    }

    // Lists the parts that `others` lacks.
    static std::string Lacks(const Parts& parts, const Parts& others) {
        std::string missing;
        int count = 0;
        for (const Part& part : parts)
            if (std::ranges::none_of(others, [&](const Part& other) { return part.Is(other); }) &&
                ++count <= 4)
                missing += base::Format("\n    %s %s at %.0f, %.0f: %.0f x %.0f", part.name, part.words,
                                        part.box.x, part.box.y, part.box.width, part.box.height);
        return missing;
    }

    Parts Seen(const std::string& name, const std::string& arguments,
               void (*describe)(const Node&, Parts&) = &Describe) {
        const auto scene = New<engine::Scene>("test");
        TheEngine().RunScene(scene);
        const ViewPtr view = AppStatic->MakeView(name, ReadViewArguments(arguments));
        if (auto* hint = dynamic_cast<HintBase*>(view.get()))
            hint->ShowHint({400, 320});
        else
            AddToMiddle(*scene, view);
        Step(1.5);
        Parts seen;
        describe(*scene, seen);
        return seen;
    }

    template <class Change>
    void ExpectSame(const char* way, const Change& change,
                    void (*describe)(const Node&, Parts&) = &Describe) {
        const char* only = std::getenv("ONLY");
        layouts.Restore();
        ChangeAll(change);
        for (const auto& [name, arguments] : ViewExamples()) {
            if (arguments == "-" || name.starts_with("editor.") ||
                name == "base.view.uiemptyview" ||  // only holds a layout
                (only && name.find(only) == std::string::npos))
                continue;
            layouts.Show(false);
            const auto before = Seen(name, arguments, describe);
            std::string gone, come;
            for (int look = 0; look < 3 && (look == 0 || !gone.empty() || !come.empty()); ++look) {
                layouts.Show(true);  // tries again if something moves, or depends on chance
                const auto after = Seen(name, arguments, describe);
                gone = Lacks(before, after), come = Lacks(after, before);
            }
            layouts.Show(false);
            // Other players may have changed something meanwhile.
            const auto again = Seen(name, arguments, describe);
            if (!Lacks(before, again).empty() || !Lacks(again, before).empty()) continue;
            if (!gone.empty() || !come.empty())
                ADD_FAILURE() << name << " " << arguments << ", " << way << "; before:" << gone
                              << "\n  now:" << come;
            TakeErrors();
        }
    }
};

}  // namespace

TEST_F(CustomLayouts, LookTheSame) {
    ExpectSame("deeper", &PutDeeper);
    ExpectSame("other anchors", &MoveAnchor);
}

TEST_F(CustomLayouts, HideUnusedParts) { ExpectSame("nothing hidden", &LeaveVisible); }

TEST_F(CustomLayouts, ShowTheSameWordsInAnyKindOfTextNode) {
    ExpectSame("other kind", &ChangeKind, &CollectWords);
}

// Some popups have a close button that is only declared in the layout.
TEST_F(CustomLayouts, PopupsWithoutACloseButtonCanBeLeft) {
    ChangeAll([](pugi::xml_node node) {
        node.remove_attribute("close");
        const std::string name = node.attribute("name").value();
        if (name.ends_with("@btCloseSecond") || std::string_view(node.name()) == "CloseButton")
            node.parent().remove_child(node);
    });
    TryWaysOut();
}

// Lists with another number of places, texts without words, and missing pictures must not stop any screen.
TEST_F(CustomLayouts, StopNoScreen) {
    const char* only = std::getenv("ONLY");
    for (const auto& [way, change] :
         {std::pair("more places", &AddPlace), std::pair("fewer places", &TakePlace),
          std::pair("no words", &TakeWords), std::pair("no pictures", &LosePicture)}) {
        SCOPED_TRACE(way);
        layouts.Restore();
        ChangeAll(change);
        for (const auto& [name, arguments] : ViewExamples()) {
            if (arguments == "-" || name.starts_with("editor.") ||
                (only && name.find(only) == std::string::npos))
                continue;
            OpenAndTap(name, arguments);
            for (const std::string& error : TakeErrors())
                if (std::ranges::find(base::ReportedFlaws(), error) == base::ReportedFlaws().end())
                    ADD_FAILURE() << name << " " << arguments << ": " << error;
        }
    }
    TheEngine().RunScene(New<engine::Scene>("empty"));  // unused places show the layout's own texts
}
