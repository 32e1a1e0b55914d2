// A layout may have a plain text where code expects a rich one, or the other way round. These functions
// replace it by a text of the expected kind that looks the same.
#pragma once
#include "engine/richtext.h"
#include "engine/text.h"

namespace engine {

std::shared_ptr<RichText> ReplaceWithRichText(Text& text);
std::shared_ptr<Text> ReplaceWithPlainText(RichText& text);

}  // namespace engine
