#include "editor/editormain.h"

#include <set>
#include <sstream>

#include "app/controls/app.h"
#include "app/controls/feedback.h"
#include "app/controls/markup.h"
#include "app/models/editor/editor.h"
#include "app/views/base/modelscreens.h"
#include "base/files.h"
#include "base/log.h"
#include "base/markup.h"
#include "editor/firstlists.h"
#include "engine/engine.h"
#include "rules/army/buffmanager.h"
#include "rules/tables/config.h"
#include "rules/tables/serialize.h"
#include "rules/tables/settings.h"
#include "script/script.h"
#include "script/steplimit.h"

namespace {

void LoadEditorSettings(const EditorOptions& options) {
    const char* name = "editor/config.lua";
    script::Compile(base::TheFiles().Read(name).value(), name)();
    std::string work = options.work;
    if (work.empty() && SettingText("WORKING_PATH").empty() && SettingText("EXPORT_PATH").empty())
        work = base::TheFiles().WritablePath() + "VH284Editor/";
    if (!work.empty())
        for (const char* folder : {"WORKING_PATH", "EXPORT_PATH"}) script::SetGlobal(folder, work);
    if (!options.pages.empty()) script::SetGlobal("EDITOR_PAGES", options.pages);
}

// The folder with the tables in the source tree, if it is one of the search paths. A packaged program has
// none.
std::string EditedTables() {
    for (const std::string& path : base::TheFiles().SearchPaths())
        if (path.ends_with("/data/edited")) return path + "/";
    return {};
}

}  // namespace

std::string ShortError(const std::string& text) {
    constexpr size_t mostLines = 5, longest = 44;
    std::istringstream lines(text);
    std::string shown;
    size_t count = 0;
    for (std::string line; count < mostLines && std::getline(lines, line);) {
        if (line.find("(+0x") != std::string::npos || line.find("std::") != std::string::npos ||
            line.starts_with("engine::"))
            continue;
        bool isMessage = count == 0;
        if (!isMessage) line = "\n" + line.substr(0, line.find('('));  // omit the parameters of the function
        shown += CheckLongString(line, isMessage ? 160 : longest);
        ++count;
    }
    return shown;
}

void StartEditor(const EditorOptions& options) {
    LoadEditorSettings(options);
    // Every error is shown with its call stack and aborts the current operation, but the editor keeps
    // running.
    base::SetErrorHook([](const std::string& text, base::Harm) {
        // Messages whose alert is still open. They aren't shown a second time: a fight can report the same
        // faulty record many times.
        static std::set<std::string> unread;
        const std::string message = text.substr(0, text.find('\n'));
        if (unread.insert(message).second)
            AlertImportant(base::EscapeMarkup(ShortError(text)), [message] { unread.erase(message); });
    });
    base::SetErrorsThrow(true);
    // Without a limit, an endless formula would block the editor, and all unsaved pages would be lost.
    script::LimitSteps(10'000'000);
    engine::TheEngine().showsStatistics = true;
    MyApp::Start();
    InstallModelScreens();
    cachesConfigRows = false;
    GetManager<BuffManager>().SetTemplateCaching(false);
    Serialize.stringConvertFunc = nullptr;  // designers edit the untranslated source texts
    TheEditor().editedTables = EditedTables();
    for (const std::string& fault : MakeFirstLists()) AlertImportant(base::EscapeMarkup(ShortError(fault)));
    AppStatic->enterScene("editor.MainScene", options.pages);
}
