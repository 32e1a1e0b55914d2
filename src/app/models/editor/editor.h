// The folders of the editor build. The work folder contains the editor's lists in "EditorConfig/". The tables
// for the game are written to "res/" in the export folder. The editor program uses one folder for both unless
// the settings name others.
#pragma once
#include "rules/managers.h"

class Editor final : public ManagerBase {
  public:
    void init() override;

    std::string m_sWorkPath, m_sExportPath, m_sConfigPath;  // each ends with "/"
    // The folder in the game's sources for tables that were changed in the editor; it ends with "/". If no
    // folder is set, these tables stay in the work folder.
    std::string editedTables;

    // Whether the lists "follow" the game's tables: when the editor starts, it takes changes in these tables
    // into the lists. Records that were changed in the editor stay as they are. This is only the case if the
    // editor found its folders empty. Other folders contain someone's lists and tables, which stay unchanged
    // until the next save.
    bool FollowsGameTables() const;
    void FollowGameIfEmpty() const;
};

inline Editor& TheEditor() { return GetManager<Editor>(); }

// Writes a whole file; a failure is reported with the file's name.
bool WriteEditorFile(const std::string& path, const std::string& text);
// The paths of a folder's files, sorted; empty if there is no such folder.
std::vector<std::string> ListFilesIn(const std::string& folder);
