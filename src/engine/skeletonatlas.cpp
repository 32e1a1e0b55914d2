#include "engine/skeletonatlas.h"

#include <sstream>

namespace engine {
namespace {

std::string TrimSpaces(const std::string& text) {
    const size_t from = text.find_first_not_of(" \t\r"), to = text.find_last_not_of(" \t\r");
    return from == std::string::npos ? "" : text.substr(from, to - from + 1);
}

std::vector<float> ReadFourNumbers(const std::string& list) {
    std::istringstream in(list);
    std::vector<float> numbers;
    for (std::string each; std::getline(in, each, ',');)
        numbers.push_back(std::strtof(each.c_str(), nullptr));
    numbers.resize(4);
    return numbers;
}

}  // namespace

SkeletonAtlas::SkeletonAtlas(const std::string& text) {
    std::istringstream lines(text);
    Region* region = nullptr;  // the region that the lines describe; null: they describe the sheet
    bool isInside = false;     // inside the description of a sheet, which an empty line ends
    for (std::string line; std::getline(lines, line);) {
        line = TrimSpaces(line);
        const size_t colon = line.find(':');
        if (line.empty()) {
            isInside = false;
        } else if (colon == std::string::npos) {
            region = isInside ? &regions[line] : nullptr;
            if (!std::exchange(isInside, true)) sheets.push_back({line});
            if (region) *region = {.sheet = static_cast<int>(sheets.size()) - 1};
        } else if (isInside) {
            const std::string key = TrimSpaces(line.substr(0, colon)),
                              value = TrimSpaces(line.substr(colon + 1));
            const std::vector<float> v = ReadFourNumbers(value);
            if (!region) {
                if (key == "size") sheets.back().size = {v[0], v[1]};
                if (key == "pma") sheets.back().isPremultiplied = value == "true";
                continue;
            }
            // The newer format, which has "bounds", contains "pma" only when the colours
            // are multiplied by alpha.
            if (key == "bounds" && !sheets.back().isPremultiplied) sheets.back().isPremultiplied = false;
            if (key == "xy" || key == "bounds") region->box.x = v[0], region->box.y = v[1];
            if (key == "size") region->box.width = v[0], region->box.height = v[1];
            if (key == "bounds") region->box.width = v[2], region->box.height = v[3];
            if (key == "rotate") region->turn = value == "true" ? 90 : std::atoi(value.c_str());
            // Y from the bottom.
            if (key == "offset" || key == "offsets") region->kept.x = v[0], region->kept.y = v[1];
            if (key == "orig") region->whole = {v[0], v[1]};
            if (key == "offsets") region->whole = {v[2], v[3]};
        }
    }
    for (auto& [name, part] : regions) {
        const base::Size size{part.box.width, part.box.height};  // before it was rotated
        if (!(part.whole.width > 0 && part.whole.height > 0)) part.whole = size;
        part.kept = {part.kept.x, part.whole.height - part.kept.y - size.height, size.width, size.height};
        if (part.turn % 180 != 0) std::swap(part.box.width, part.box.height);
        part.sheetSize = sheets[part.sheet].size;
        if (!(size.width > 0 && size.height > 0 && part.sheetSize.width > 0 && part.sheetSize.height > 0))
            throw std::runtime_error("the atlas doesn't contain the size of " + name + " or of its sheet");
    }
}

const SkeletonAtlas::Region* SkeletonAtlas::Find(const std::string& name) const {
    const auto found = regions.find(name);
    return found == regions.end() ? nullptr : &found->second;
}

base::Vec2 SkeletonAtlas::Region::At(base::Vec2 share) const {
    const float right = (share.x * whole.width - kept.x) / kept.width,
                down = (share.y * whole.height - kept.y) / kept.height;
    base::Vec2 at{right, down};
    if (turn == 90) at = {down, 1 - right};
    if (turn == 180) at = {1 - right, 1 - down};
    if (turn == 270) at = {1 - down, right};
    return {(box.x + at.x * box.width) / sheetSize.width, (box.y + at.y * box.height) / sheetSize.height};
}

}  // namespace engine
