#include "app/models/editor/editor.h"

#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "rules/tables/settings.h"

namespace {

const ManagerClass<Editor> editorManager{"editor.editor"};

constexpr const char* followsMark = "followsgame.txt";

std::string CreateConfiguredFolder(const char* setting, const std::string& otherwise) {
    std::string folder = SettingText(setting);
    if (folder.empty()) folder = otherwise;
    if (!folder.ends_with('/')) folder += '/';
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (error) printError("can't make the editor's folder %s: %s", folder, error.message());
    return folder;
}

}  // namespace

void Editor::init() {
    m_sWorkPath = CreateConfiguredFolder("WORKING_PATH", base::TheFiles().WritablePath() + "VH284Editor/");
    m_sExportPath = CreateConfiguredFolder("EXPORT_PATH", m_sWorkPath + "export/");
    m_sConfigPath = m_sWorkPath + "EditorConfig/";
    base::TheFiles().AddSearchPath(m_sWorkPath);
    base::TheFiles().AddSearchPath(m_sWorkPath + "res");
    base::TheFiles().SetPreferredFolder(m_sWorkPath + "res",
                                        "config/");  // exported tables take effect at once
}

bool Editor::FollowsGameTables() const {
    return base::Files::ReadPath(m_sConfigPath + followsMark).has_value();
}

void Editor::FollowGameIfEmpty() const {
    for (const std::string& folder : {m_sWorkPath, m_sExportPath}) {
        std::error_code error;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error))
            if (!entry.is_directory(error)) return;
        // If the folder can't be read, it may contain files.
        if (error && error != std::errc::no_such_file_or_directory) return;
    }
    WriteEditorFile(
        m_sConfigPath + followsMark,
        "The lists in this folder follow the game's tables, but for what was changed in the editor.\n"
        "What others have changed or taken out stands beside each list in \"former\" as it was.\nDelete this file, and the lists stay as they are.\n");
}

bool WriteEditorFile(const std::string& path, const std::string& text) {
    const bool isWritten = base::Files::WritePath(path, text);
    if (!isWritten) printError("can't write %s", path);
    return isWritten;
}

std::vector<std::string> ListFilesIn(const std::string& folder) {
    std::vector<std::string> files;
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(folder, error))
        if (entry.is_regular_file()) files.push_back(entry.path().string());
    std::sort(files.begin(), files.end());
    return files;
}
