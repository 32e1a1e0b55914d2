#include "app/models/editor/convert/filechanges.h"

#include <algorithm>
#include <filesystem>

#include "app/models/editor/editor.h"
#include "base/files.h"
#include "script/value.h"

namespace {

std::string NormalPath(const std::string& path) {
    std::string plain = std::filesystem::path(path).lexically_normal();
    while (plain.size() > 1 && plain.ends_with('/')) plain.pop_back();
    return plain;
}

}  // namespace

void FileChanges::Write(const std::string& path, const std::string& text, const std::string& dataFile) {
    written_[NormalPath(path)] = text;
    dataFiles_[NormalPath(path)] = dataFile;
}

void FileChanges::Remove(const std::string& folder) {
    const std::string plain = NormalPath(folder);
    removed_.insert(plain);
    std::erase_if(written_, [&](const auto& file) { return file.first.starts_with(plain + "/"); });
}

bool FileChanges::IsRemoved(const std::string& path) const {
    return std::ranges::any_of(removed_,
                               [&](const std::string& folder) { return path.starts_with(folder + "/"); });
}

std::optional<std::string> FileChanges::Read(const std::string& path) const {
    const std::string plain = NormalPath(path);
    if (const auto file = written_.find(plain); file != written_.end()) return file->second;
    return IsRemoved(plain) ? std::nullopt : base::Files::ReadPath(path);
}

std::vector<std::string> FileChanges::List(const std::string& folder) const {
    const std::string plain = NormalPath(folder) + "/";
    std::set<std::string> names;
    if (!IsRemoved(plain))
        for (const std::string& file : ListFilesIn(folder))
            names.insert(std::filesystem::path(file).filename());
    for (const auto& [path, text] : written_)
        if (path.starts_with(plain) && path.find('/', plain.size()) == std::string::npos)
            names.insert(path.substr(plain.size()));
    std::vector<std::string> files;
    for (const std::string& name : names) files.push_back(std::filesystem::path(folder) / name);
    return files;
}

std::string FileChanges::DataFileOf(const std::string& path) const {
    const auto file = dataFiles_.find(NormalPath(path));
    return file == dataFiles_.end() || file->second.empty() ? path : file->second;
}

// Writes the new files, then removes the old ones. This order matters because the disk may be full.
void FileChanges::Apply() const {
    for (const auto& [path, text] : written_)
        if (!base::Files::WritePath(path, text)) throw script::Error("can't write " + path);
    std::vector<std::string> gone;
    std::error_code isMissing;
    for (const std::string& folder : removed_)
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, isMissing))
            if (!entry.is_directory() && !written_.contains(entry.path())) gone.push_back(entry.path());
    for (const std::string& path : gone) base::Files::RemovePath(path);
}
