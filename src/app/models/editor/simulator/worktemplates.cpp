#include "app/models/editor/simulator/worktemplates.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "app/models/editor/editor.h"
#include "base/files.h"
#include "base/format.h"
#include "rules/tables/serialize.h"

std::vector<int64_t> WorkTemplateIds(const std::string& kind) {
    std::vector<int64_t> ids;
    std::error_code none;  // if the folder is missing, there are no templates
    for (const auto& file :
         std::filesystem::directory_iterator(TheEditor().m_sWorkPath + "res/config/" + kind, none)) {
        double id = script::Value(file.path().stem().string()).Number(NAN);
        if (file.path().extension() == ".lua" && !std::isnan(id)) ids.push_back(static_cast<int64_t>(id));
    }
    std::sort(ids.begin(), ids.end());
    return ids;
}

script::Table ReadWorkFile(const std::string& name) {
    TheEditor();               // adds its folders to the search paths
    base::TheFiles().ForgetFoundPaths();  // the file may be new
    if (script::Table file = Serialize.ReadFile(name).AsTable()) return file;
    throw script::Error(base::Format("can't read %s", name));
}
