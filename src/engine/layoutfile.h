// A layout file as it was read, kept for the next time.
#pragma once
#include <memory>
#include <pugixml.hpp>
#include <set>
#include <string>

namespace engine {

struct LayoutFile {
    std::string name, content;
    pugi::xml_document document;
    std::set<std::string, std::less<>> parameters;  // the names in braces: whoever uses the file may give them

    pugi::xml_node Root() const { return document.document_element(); }
    int LineOf(pugi::xml_node node) const;
};
using LayoutFilePtr = std::shared_ptr<const LayoutFile>;

LayoutFilePtr ReadLayoutFile(const std::string& name);  // throws with file and line

// The file behind an element that isn't a plain node: of <Use file="..."/>, or of <Reward/>: ui/common/reward. Empty for
// others.
std::string SharedLayoutOf(std::string_view element, const std::string& file);

}  // namespace engine
