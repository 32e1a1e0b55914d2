#pragma once
#include <pugixml.hpp>

namespace engine {

struct LayoutFile;
class Timeline;

// Reads an <Animation> element into the layout's timeline, behind those that are there already.
void ReadLayoutAnimation(const LayoutFile& file, pugi::xml_node xml, Timeline& timeline);

}  // namespace engine
