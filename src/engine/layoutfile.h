// A parsed layout file. Files are cached.
#pragma once
#include <memory>
#include <pugixml.hpp>
#include <set>
#include <string>

namespace engine {

struct LayoutFile {
    std::string name, content;
    pugi::xml_document document;
    // The names in braces, which the element that uses the file may set.
    std::set<std::string, std::less<>> parameters;

    pugi::xml_node Root() const { return document.document_element(); }
    int LineOf(pugi::xml_node node) const;
};
using LayoutFilePtr = std::shared_ptr<const LayoutFile>;

LayoutFilePtr ReadLayoutFile(const std::string& name);  // throws with file and line

// The layout file that an element includes: `file` for <Use file="..."/>, ui/common/reward for <Reward/>.
// Empty for other elements.
std::string SharedLayoutOf(std::string_view element, const std::string& file);

}  // namespace engine
