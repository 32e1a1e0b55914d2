#include "editor/editormain.h"

#include "app/controls/app.h"
#include "app/controls/common/serialize.h"
#include "app/controls/common/settings.h"
#include "app/controls/component/baseutil.h"
#include "app/models/editor/editor.h"
#include "app/views/base/modelscreens.h"
#include "base/files.h"
#include "base/log.h"
#include "editor/firstlists.h"
#include "engine/markup.h"
#include "script/script.h"

namespace {

void LoadEditorSettings(const EditorOptions& options) {
    const char* name = "editor/config.lua";
    script::Compile(base::TheFiles().Read(name).value(), name)();
    std::string work = options.work;
    if (work.empty() && SettingText("WORKING_PATH").empty())
        work = base::TheFiles().WritablePath() + "VH284Editor/";
    if (!work.empty())
        for (const char* folder : {"WORKING_PATH", "EXPORT_PATH"}) script::SetGlobal(folder, work);
    if (!options.pages.empty()) script::SetGlobal("EDITOR_PAGES", options.pages);
}

}  // namespace

void StartEditor(const EditorOptions& options) {
    LoadEditorSettings(options);
    // Every error is shown with its stack and ends what was being done; the editor goes on.
    base::SetErrorHook([](const std::string& text, bool) { AlertImportant(engine::EscapeMarkup(text)); });
    base::SetErrorsEndWork(true);
    MyApp::Start();
    InstallModelScreens();
    Serialize.stringConvertFunc = nullptr;  // designers write the source texts
    MakeFirstLists();
    AppStatic->run("editor.MainScene");
}
