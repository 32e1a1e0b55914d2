#include "app/models/editor/convert/hooks.h"

#include "app/models/editor/convert/sheetrows.h"
#include "app/models/editor/templateconvertor.h"
#include "script/script.h"

const ConvertHooks& TheConvertHooks() {
    static const ConvertHooks hooks = [] {
        ConvertHooks made;
        AddDropHooks(made);
        AddReshapeHooks(made);
        return made;
    }();
    return hooks;
}

namespace {

template <class Hook>
const Hook& Find(const std::map<std::string, Hook, std::less<>>& hooks, std::string_view name) {
    constexpr std::string_view folder = "app.models.editor.templateinit.";
    const auto hook = hooks.find(name.starts_with(folder) ? name.substr(folder.size()) : name);
    if (hook == hooks.end()) throw script::Error("no conversion hook is called " + std::string(name));
    return hook->second;
}

}  // namespace

const DivideHook& FindDivideHook(std::string_view name) { return Find(TheConvertHooks().divide, name); }
const ExtraStep& FindExtraStep(std::string_view name) { return Find(TheConvertHooks().extra, name); }

script::Value RunDataFile(const std::string& path) {
    const std::optional<std::string> text = Convertor().Read(path);
    if (!text) return {};
    return text->starts_with("{") ? script::Evaluate(*text, path) : script::Compile(*text, path)();
}

script::Table ReadRequiredDataFile(const std::string& path) {
    const script::Table data = RunDataFile(path).AsTable();
    if (!data) throw script::Error("no data in " + path);
    NamePlacesInErrors(path, [&] { CheckCells(data); });
    return data;
}
