// Tests the bars over the maps on a screen with a cutout, with layouts that place everything by x and y.
#include "barescreens.h"
#include "engine/device.h"

using namespace engine;

namespace {

struct Bar {
    const char *view, *layout;
    std::vector<const char*> left, right;  // parts that keep away from the left and the right edge
};
const Bar bars[] = {
    {"worldmap.ui.uimain", "ui/worldmap/map_main.csb", {"playerInfoBg", "ndActpoint"}, {}},
    {"city.uicitymainuicurrency", "ui/city/city_main_uicurrency.csb", {}, {"ndRoot"}},
    {"city.uicitymainui",
     "ui/city/city_main_ui.csb",
     {"btTaskBg", "btnMailBG", "btnAllianceBG", "btnChatBG", "btnRankBG", "lyActive", "lyWarActivity",
      "lyFubox"},
     {"btHomeWork_1", "btHomeWork_3", "btnAcitiviy", "btnArena", "btnAbyss"}},
    {"campaignmap.mapscene", "ui/campaign_battle/map_main.csb", {}, {"ndTeamRoot"}},
};

// Parents that the test adds: one around each part, or one around the whole layout.
enum Around { Nothing, ANode, ARow, AColumnInTheMiddle, AScreenWidePanel };

struct Cutouts : BareLayouts {
    // Finds the part, or adds it beside the others if the game's own layout lacks it.
    static pugi::xml_node FindPart(pugi::xml_node root, const std::string& name) {
        const std::string own = "#" + name;
        pugi::xml_node part = root.find_node([&](pugi::xml_node node) {
            const std::string_view is = node.attribute("name").value();
            return is == own || is == name;
        });
        if (!part) {
            part = root.append_child("Node");
            for (const char* said : {"name", "x", "y", "w", "h"}) part.append_attribute(said) = 60;
        }
        part.attribute("name") = own.c_str();
        return part;
    }
    static void PutInto(pugi::xml_node part, Around around) {
        const bool isRow = around == ARow || around == AColumnInTheMiddle;
        pugi::xml_node holder = part.parent().insert_child_before(isRow ? "Row" : "Node", part);
        for (const char* said : {"x", "y"}) {
            const char* name = around == AColumnInTheMiddle ? said[0] == 'x' ? "cx" : "cy" : said;
            holder.append_attribute(name) = part.attribute(said).value();
            part.remove_attribute(said);
            if (!isRow) part.append_attribute(said) = 0;
        }
        holder.append_move(part);
    }
    static std::string Drawn(const Bar& bar, Around around) {
        pugi::xml_document text;
        text.load_string(BareLayout().Of(bar.layout).c_str());
        pugi::xml_node root = text.document_element();
        for (const auto* names : {&bar.left, &bar.right})
            for (const std::string name : *names) {
                const pugi::xml_node part = FindPart(root, name);
                if (around != Nothing && around != AScreenWidePanel) PutInto(part, around);
            }
        if (around == AScreenWidePanel) {
            pugi::xml_node panel = root.append_child("Panel");
            for (const char* edge : {"left", "right", "top", "bottom"}) panel.append_attribute(edge) = 0;
            while (root.first_child() != panel) panel.append_move(root.first_child());
        }
        std::ostringstream out;
        text.save(out);
        return out.str();
    }
    float PlaceOf(const std::string& name) {
        const NodePtr part = Scene().Find(name);
        return part ? part->ToWorld({}).x : 0;
    }
    std::map<std::string, float> Places(const Bar& bar, float cutout) {
        TheDevice().cutout = cutout;
        AppStatic->ClearConstView();
        TheEngine().RunScene(New<engine::Scene>("test"));
        Open(bar.view);
        std::map<std::string, float> places;
        for (const auto* names : {&bar.left, &bar.right})
            for (const char* name : *names) places[name] = PlaceOf(name);
        TheDevice().cutout = 0;
        return places;
    }
};

INSTANTIATE_TEST_SUITE_P(Parents, Cutouts,
                         testing::Values(Nothing, ANode, ARow, AColumnInTheMiddle, AScreenWidePanel));

}  // namespace

TEST_P(Cutouts, BarsAvoidTheCutout) {
    constexpr float covered = 75;
    for (const Bar& bar : bars) {
        SCOPED_TRACE(bar.view);
        layouts.Put(bar.layout, Drawn(bar, static_cast<Around>(GetParam())));
        const std::map<std::string, float> whole = Places(bar, 0);
        for (const auto& [name, place] : Places(bar, covered)) {
            const bool isLeft = std::ranges::find(bar.left, name) != bar.left.end();
            EXPECT_NEAR(place - whole.at(name), isLeft ? covered : -covered, 1) << name;
        }
    }
    TakeErrors();
}
