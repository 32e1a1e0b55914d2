// Property lists (".plist"), as tools for art write them: <dict> <key>size</key>
// <string>{64,32}</string> </dict>.
#pragma once
#include <pugixml.hpp>
#include <string>
#include <vector>

namespace engine {

class PropertyList {
  public:
    explicit PropertyList(const std::string& text);  // throws with the cause
    pugi::xml_node Root() const { return document_.document_element().child("dict"); }

  private:
    pugi::xml_document document_;
};

pugi::xml_node EntryOf(pugi::xml_node dict, const char* key);      // an empty node when there is none
std::vector<float> NumbersOf(pugi::xml_node dict, const char* key);  // "{{1,2},{3,4}}" as well as "1"

}  // namespace engine
