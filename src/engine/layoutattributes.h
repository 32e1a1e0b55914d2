// Reads the attributes of one layout element and reports those that were never read.
#pragma once
#include <optional>

#include "engine/image.h"
#include "engine/layoutfile.h"
#include "engine/placement.h"

namespace engine {

class LayoutAttributes {
  public:
    // `user` is the element of another file that includes this file, or null. Its attributes replace the
    // names in braces, and override the attributes of this file's root element.
    LayoutAttributes(const LayoutFile& file, pugi::xml_node node, LayoutAttributes* user = nullptr);

    // Fail throws an error: the element is logged and left out, with everything below it. The messages of
    // Fail and Warn name file and line.
    [[noreturn]] void Fail(const std::string& cause) const;
    void Warn(const std::string& cause) const;  // logs an invalid value, which counts as not given
    void CheckAllUsed(const LayoutFile* shared = nullptr) const;
    std::string_view Kind() const { return node_.name(); }

    std::optional<std::string> Find(const char* name);
    std::string Text(const char* name, const std::string& fallback = {}) {
        return Find(name).value_or(fallback);
    }
    float Number(const char* name, float fallback);
    int WholeNumber(const char* name, int fallback) {
        return static_cast<int>(Number(name, static_cast<float>(fallback)));
    }
    bool Flag(const char* name, bool fallback);
    std::optional<Length> FindLength(const char* name);  // "12", "50%", "100%-40"
    std::optional<Color> FindColor(const char* name);  // "#rrggbb", "#rrggbbaa", "gold"
    std::optional<Slice> FindSlice(const char* name);  // "14", "14 10", "left right top bottom"
    std::vector<float> Numbers(const char* name);
    // The index of the attribute's value in `words`; 0 when it is missing or unknown. An
    // unknown value is logged.
    int ChoiceIndex(const char* name, std::initializer_list<const char*> words);

    std::string Content();  // the text between the element's tags
    std::string TranslatedText(const char* name);
    std::string TranslatedContent();  // the attribute `text`, or the content, translated

  private:
    std::string MessageWithLine(const std::string& cause) const;
    // Replaces "{name}" and "{name:otherwise}" by the user's attributes.
    std::string FillPlaceholders(std::string text);
    bool IsPlacedByUser(std::string_view name) const;

    const LayoutFile& file_;
    pugi::xml_node node_;
    LayoutAttributes* user_;
    bool isRoot_;
    std::vector<pugi::xml_attribute> used_;
};

}  // namespace engine
