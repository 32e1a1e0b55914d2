#pragma once
#include <pugixml.hpp>

namespace engine {

struct LayoutFile;
class Timeline;

// Reads an <Animation> element into the layout's timeline, after the animations that it has already.
void ReadLayoutAnimation(const LayoutFile& file, pugi::xml_node xml, Timeline& timeline);

}  // namespace engine
