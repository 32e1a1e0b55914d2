// Reads the attributes of one layout element and reports those that were never read.
#pragma once
#include <optional>

#include "engine/image.h"
#include "engine/layoutfile.h"
#include "engine/placement.h"

namespace engine {

class LayoutAttributes {
  public:
    // `user` is the element that includes this file in another one, or null. Its attributes replace the names in braces, and on
    // the file's root element they override those written there.
    LayoutAttributes(const LayoutFile& file, pugi::xml_node node, LayoutAttributes* user = nullptr);

    // Fail throws an error: the element is logged and left out, with everything below it. The messages of Fail and Tell name file and line.
    [[noreturn]] void Fail(const std::string& cause) const;
    void Tell(const std::string& cause) const;  // logs an invalid value, which counts as not given
    void CheckAllUsed(const LayoutFile* shared = nullptr) const;
    std::string_view Kind() const { return node_.name(); }

    std::optional<std::string> Find(const char* name);
    std::string Text(const char* name, const std::string& fallback = {}) { return Find(name).value_or(fallback); }
    float Number(const char* name, float fallback);
    int Whole(const char* name, int fallback) { return static_cast<int>(Number(name, static_cast<float>(fallback))); }
    bool Flag(const char* name, bool fallback);
    std::optional<Length> FindLength(const char* name);  // "12", "50%", "100%-40"
    std::optional<Color> FindColor(const char* name);    // "#rrggbb", "#rrggbbaa", "gold"
    std::optional<Slice> FindSlice(const char* name);    // "14", "14 10", "left right top bottom"
    std::vector<float> Numbers(const char* name);
    // The index of the attribute's value in `words`; 0 when it is missing or unknown. An unknown value is logged.
    int Choice(const char* name, std::initializer_list<const char*> words);

    std::string Content();                     // the text between the element's tags
    std::string ShownText(const char* name);   // translated
    std::string ShownContent();                // the attribute `text`, or the content, translated

  private:
    std::string Placed(const std::string& cause) const;
    std::string Filled(std::string text);  // replaces "{name}" and "{name:otherwise}" by the user's attributes
    bool UserPlaces(std::string_view name) const;

    const LayoutFile& file_;
    pugi::xml_node node_;
    LayoutAttributes* user_;
    bool isRoot_;
    std::vector<pugi::xml_attribute> used_;
};

}  // namespace engine
