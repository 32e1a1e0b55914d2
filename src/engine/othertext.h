// A layout may have a plain text where code wants a rich one, or the other way round: one of the wanted kind takes its place
// and looks like it.
#pragma once
#include "engine/richtext.h"
#include "engine/text.h"

namespace engine {

std::shared_ptr<RichText> RichFrom(Text& text);
std::shared_ptr<Text> PlainFrom(RichText& text);

}  // namespace engine
