// Artists replace layouts one by one. If a layout lacks something, its screen must lose no more than a
// detail.
#include <pugixml.hpp>
#include <sstream>

#include "app/controls/messagedelegate.h"
#include "base/log.h"
#include "changedlayouts.h"
#include "engine/layoutfile.h"
#include "engine/standin.h"
#include "everyview.h"

using namespace engine;

namespace {

struct LackingLayouts : EveryView, testing::WithParamInterface<int> {
    static constexpr int slices = 8;
    ChangedLayouts layouts;
    std::set<std::string> seen;

    static std::string Said(pugi::xml_node node, const char* attribute) {
        return node.attribute(attribute).value();
    }

    // Returns the parts of which one will be removed: named nodes, animations and their events.
    static std::vector<pugi::xml_node> Parts(pugi::xml_node node) {
        std::vector<pugi::xml_node> parts;
        for (pugi::xml_node child : node.children()) {
            if (child.type() != pugi::node_element) continue;
            if (!Said(child, "name").empty()) parts.push_back(child);
            for (pugi::xml_node below : Parts(child)) parts.push_back(below);
        }
        return parts;
    }

    // Finds the layouts that the scene shows, and the shared layouts that they include.
    static void FindLayouts(const Node& node, std::set<std::string>& found) {
        if (const auto* origin = node.Attached<LayoutOrigin>()) AddLayout(origin->file, found);
        for (const NodePtr& child : node.Children()) FindLayouts(*child, found);
    }
    static void AddLayout(const std::string& layout, std::set<std::string>& found) {
        if (!found.insert(layout).second) return;
        pugi::xml_document text;
        text.load_string(ChangedLayouts::Text(layout).c_str());
        const auto walk = [&](auto& self, pugi::xml_node node) -> void {
            const std::string shared = SharedLayoutOf(node.name(), Said(node, "file"));
            if (!shared.empty()) AddLayout(shared, found);
            for (pugi::xml_node child : node.children())
                if (child.type() == pugi::node_element) self(self, child);
        };
        walk(walk, text.document_element());
    }

    void OpenAndTap(const std::string& name, const std::string& arguments) {
        auto scene = New<engine::Scene>("test");
        TheEngine().RunScene(scene);
        ViewPtr view = AppStatic->MakeView(name, ReadViewArguments(arguments));
        if (auto* hint = dynamic_cast<HintBase*>(view.get()))
            hint->ShowHint({400, 320});
        else
            AddToMiddle(*scene, view);
        Step(0.3);
        seen.clear();
        FindLayouts(*scene, seen);
        std::vector<Vec2> places;
        FindTaps(*scene, places);
        constexpr size_t most = 6;
        for (size_t i = 0; i < std::min(places.size(), most) && TheEngine().RunningScene() == scene.get();
             ++i) {
            TheEngine().touches.Began(1, places[i]);
            TheEngine().touches.Ended(1, places[i]);
            Step(0.2);
        }
        EXPECT_TRUE(
            RunUntil([] { return !scenestack.IsChanging() && MsgDelegate.GetWaitingDesc().empty(); }));
    }

    void Try(const std::string& name, const std::string& arguments) {
        try {
            OpenAndTap(name, arguments);
        } catch (const std::exception& error) {
            // An earlier tap may have deleted a record that the arguments name.
            const bool isGone = std::string_view(error.what()).starts_with("the world has no record");
            if (!isGone) ADD_FAILURE() << error.what();
        }
        for (const std::string& error : TakeErrors())
            if (std::ranges::find(base::ReportedFlaws(), error) == base::ReportedFlaws().end())
                ADD_FAILURE() << error;
    }
};

INSTANTIATE_TEST_SUITE_P(Slices, LackingLayouts, testing::Range(0, LackingLayouts::slices));

}  // namespace

// Testing each part of each layout takes ten minutes (ALL=1). Otherwise only every 12th part is tested.
TEST_P(LackingLayouts, StopNoScreen) {
    const size_t step = std::getenv("ALL") ? 1 : 12;
    const char* only = std::getenv("ONLY");
    std::set<std::string> known;
    size_t number = 0, example = 0;
    for (const auto& [name, arguments] : ViewExamples()) {
        if (arguments == "-" || (only && name.find(only) == std::string::npos)) continue;
        if (example++ % slices != static_cast<size_t>(GetParam())) continue;
        layouts.Restore();
        Try(name, arguments);
        for (const std::string& layout : std::set(seen)) {
            if (!known.insert(layout).second) continue;
            pugi::xml_document whole;
            if (!whole.load_string(ChangedLayouts::Text(layout).c_str())) continue;
            for (size_t i = 0; i < Parts(whole.document_element()).size(); ++i) {
                if (++number % step) continue;
                pugi::xml_document less;
                less.reset(whole);
                pugi::xml_node part = Parts(less.document_element())[i];
                SCOPED_TRACE(layout + " without " + part.name() + " " + Said(part, "name") + ", " + name +
                             " " + arguments);
                part.parent().remove_child(part);
                std::ostringstream text;
                less.save(text);
                layouts.Restore();
                layouts.Put(layout, text.str());
                Try(name, arguments);
            }
        }
    }
}
