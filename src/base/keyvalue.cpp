#include "base/keyvalue.h"

#include <pugixml.hpp>
#include <sstream>

#include "base/files.h"
#include "base/log.h"

namespace base {

KeyValues ReadKeyValues(const std::string& path) {
    KeyValues values;
    auto text = Files::ReadPath(path);
    if (!text) return values;
    pugi::xml_document document;
    auto result =
        document.load_buffer(text->data(), text->size(), pugi::parse_default | pugi::parse_ws_pcdata_single);
    if (!result) printInfo("can't read %s, so all its values are missing: %s", path, result.description());
    for (pugi::xml_node entry : document.child("settings"))
        values[entry.attribute("key").value()] = {entry.text().get(),
                                                  std::string_view(entry.name()) == "number"};
    return values;
}

void WriteKeyValues(const std::string& path, const KeyValues& values) {
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("settings");
    for (const auto& [key, value] : values) {
        pugi::xml_node entry = root.append_child(value.isNumber ? "number" : "text");
        entry.append_attribute("key") = key.c_str();
        entry.text() = value.text.c_str();
    }
    std::ostringstream text;
    document.save(text, "  ", pugi::format_default);
    if (!Files::WritePath(path, text.str())) printInfo("RGB:ff0000can't write %s", path);
}

}  // namespace base
