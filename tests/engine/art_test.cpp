// The picture loader silently ignores or misdraws many features of SVG. These tests refuse such features in
// all pictures of the game.
#include <gtest/gtest.h>

#include <filesystem>
#include <pugixml.hpp>

#include "base/files.h"
#include "base/format.h"

namespace fs = std::filesystem;

namespace {

const std::set<std::string, std::less<>> elements = {
    "svg",      "g",       "path", "circle",         "ellipse",        "rect", "line",
    "polyline", "polygon", "defs", "linearGradient", "radialGradient", "stop"};
const std::set<std::string, std::less<>> refused = {
    "style", "class", "clip-path", "mask", "filter", "href", "xlink:href", "gradientUnits", "font-size"};

bool IsHex(std::string_view color) {
    return (color.size() == 7 || color.size() == 4) && color[0] == '#' &&
           color.find_first_not_of("0123456789abcdefABCDEF", 1) == std::string_view::npos;
}

std::string Fault(const pugi::xml_node& node) {
    std::string name = node.name();
    if (!elements.contains(name)) return "element " + name + " isn't drawn";
    for (const pugi::xml_attribute& attribute : node.attributes()) {
        std::string_view key = attribute.name(), value = attribute.value();
        std::string text = base::Format("%s=\"%s\" in %s ", key, value, name);
        if (refused.contains(key)) return text + "isn't understood";
        bool color = key == "fill" || key == "stroke" || key == "stop-color";
        if (color && !IsHex(value) && value != "none" && !value.starts_with("url(#"))
            return text + "must be a #hex colour";
        bool place =
            name.ends_with("Gradient") && key != "id" && key != "gradientTransform" && key != "spreadMethod";
        if (place && !value.ends_with('%')) return text + "must be in percent";
        if (key == "opacity" && name == "g") return text + "isn't drawn as one picture";
    }
    for (const pugi::xml_node& child : node.children())
        if (child.type() == pugi::node_element)
            if (std::string fault = Fault(child); !fault.empty()) return fault;
    return {};
}

std::string FaultOf(const std::string& text) {
    pugi::xml_document document;
    pugi::xml_parse_result result = document.load_string(text.c_str());
    if (!result) return result.description();
    pugi::xml_node root = document.document_element();
    if (!root.attribute("width") || !root.attribute("height")) return "the picture has no width and height";
    return Fault(root);
}

}  // namespace

TEST(Art, EveryPictureUsesSupportedElements) {
    int count = 0;
    for (const std::string& folder : base::TheFiles().SearchPaths()) {
        std::error_code error;
        for (const auto& entry : fs::recursive_directory_iterator(folder, error)) {
            if (entry.path().extension() != ".svg") continue;
            ++count;
            std::string fault = FaultOf(base::Files::ReadPath(entry.path()).value_or(""));
            EXPECT_EQ(fault, "") << entry.path().string();
        }
    }
    EXPECT_GT(count, 0);
}

// Players distinguish heroes, soldiers and skills by their pictures.
TEST(Art, AllPortraitsDiffer) {
    std::map<std::string, std::string> seen;
    for (const std::string& folder : base::TheFiles().SearchPaths()) {
        std::error_code error;
        for (const auto& entry : fs::directory_iterator(folder + "/icon/head", error)) {
            auto [same, isNew] =
                seen.emplace(base::Files::ReadPath(entry.path()).value_or(""), entry.path().filename());
            EXPECT_TRUE(isNew) << entry.path().filename() << " is the same picture as " << same->second;
        }
    }
    EXPECT_GT(seen.size(), 50u);
}

TEST(Art, UnsupportedElementsAreRefused) {
    auto picture = [](const std::string& inside) { return "<svg width='9' height='9'>" + inside + "</svg>"; };
    EXPECT_EQ(FaultOf(picture("<rect fill='#fff' width='3' height='3'/>")), "");
    for (const char* bad :
         {"<text>a</text>", "<use href='#a'/>", "<g clip-path='url(#a)'/>", "<rect fill='teal'/>",
          "<rect fill='rgba(0,0,0,1)'/>", "<defs><linearGradient id='a' x1='0' x2='1'/></defs>",
          "<rect style='fill:#fff'/>", "<rect>"})
        EXPECT_NE(FaultOf(picture(bad)), "") << bad;
}
