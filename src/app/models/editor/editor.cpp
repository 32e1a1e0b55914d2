#include "app/models/editor/editor.h"

#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "rules/tables/settings.h"

namespace {

const ManagerClass<Editor> editorManager{"editor.editor"};

std::string Folder(const char* setting, const std::string& otherwise) {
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
    m_sWorkPath = Folder("WORKING_PATH", base::TheFiles().WritablePath() + "VH284Editor/");
    m_sExportPath = Folder("EXPORT_PATH", m_sWorkPath + "export/");
    m_sConfigPath = m_sWorkPath + "EditorConfig/";
    base::TheFiles().AddSearchPath(m_sWorkPath);
    // Before the program's own tables: what was exported counts at once.
    base::TheFiles().AddSearchPath(m_sWorkPath + "res", true);
}

void WriteEditorFile(const std::string& path, const std::string& text) {
    if (!base::Files::WritePath(path, text)) printError("can't write %s", path);
}

std::vector<std::string> EditorFiles(const std::string& folder) {
    std::vector<std::string> files;
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(folder, error))
        if (entry.is_regular_file()) files.push_back(entry.path().string());
    std::sort(files.begin(), files.end());
    return files;
}
