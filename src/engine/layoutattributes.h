// Reads the attributes of one layout element and notices those that nobody asked for.
#pragma once
#include <optional>
#include <pugixml.hpp>
#include <set>

#include "engine/image.h"
#include "engine/placement.h"

namespace engine {

class LayoutAttributes {
  public:
    LayoutAttributes(const std::string& file, const std::string& content, pugi::xml_node node)
        : file_(file), content_(content), node_(node) {}

    [[noreturn]] void Fail(const std::string& cause) const;  // with file and line
    void CheckAllUsed() const;

    std::optional<std::string> Find(const char* name);
    std::string Text(const char* name, const std::string& fallback = {}) { return Find(name).value_or(fallback); }
    float Number(const char* name, float fallback);
    bool Flag(const char* name, bool fallback);
    std::optional<Length> FindLength(const char* name);  // "12", "50%", "100%-40"
    std::optional<Color> FindColor(const char* name);    // "#rrggbb", "#rrggbbaa"
    std::optional<Slice> FindSlice(const char* name);    // "14", "14 10", "left right top bottom"
    std::vector<float> Numbers(const char* name);

  private:
    const std::string &file_, &content_;
    pugi::xml_node node_;
    std::set<std::string_view> used_;
};

}  // namespace engine
