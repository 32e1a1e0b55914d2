#pragma once
#include "engine/richtext.h"

namespace engine {

// Neighbouring characters of one element, or its picture.
struct RichRun {
    int element;
    std::string text;
    Size size;
};

struct RichLine {
    std::vector<RichRun> runs;
    float width = 0, height = 0;
};

// Elements in lines that are at most so wide; 0: they end only at line breaks.
std::vector<RichLine> LinesOf(const std::vector<RichElement>& elements, float maximumWidth);

}  // namespace engine
