// The folders of the editor build. The work folder holds its lists below "EditorConfig/"; below "res/" of the
// export folder it writes the tables that the game reads. Both are one folder unless the settings part them.
#pragma once
#include "rules/managers.h"

class Editor final : public ManagerBase {
  public:
    void init() override;

    std::string m_sWorkPath, m_sExportPath, m_sConfigPath;  // each ends with "/"
    // Where the game's sources keep the tables that were changed here, ends with "/"; empty: they stay in the work folder.
    std::string editedTables;

    // The lists follow the game's tables, but for what was changed in them. Only where the editor found its folders empty: others
    // hold somebody's lists and tables, which stay as they are until he saves.
    bool FollowsGame() const;
    void FollowGameIfEmpty() const;
};

inline Editor& TheEditor() { return GetManager<Editor>(); }

// A whole file; a failed write is reported with the file's name.
bool WriteEditorFile(const std::string& path, const std::string& text);
// The paths of a folder's files, sorted; none without such a folder.
std::vector<std::string> EditorFiles(const std::string& folder);
