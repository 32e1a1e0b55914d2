#pragma once
#include "engine/richtext.h"

namespace engine {

// Consecutive characters of one element, or its picture.
struct RichRun {
    int element;
    std::string text;
    Size size;
};

struct RichLine {
    std::vector<RichRun> runs;
    float width = 0, height = 0;
};

// Arranges elements in lines of at most this width; 0: lines end only at line breaks.
std::vector<RichLine> LinesOf(const std::vector<RichElement>& elements, float maximumWidth);

}  // namespace engine
