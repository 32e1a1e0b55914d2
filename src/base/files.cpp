#include "base/files.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "base/log.h"
#include "base/system.h"

namespace fs = std::filesystem;

namespace base {
namespace {

struct SourceForm {
    std::string_view packed, source;
};
// For the extension of each packed file, the extensions of source files that can replace it. If a folder
// has several of these files, the first one in this list is used.
constexpr SourceForm sourceForms[] = {
    {".png", "@2x.png"}, {".png", ".png"},     {".png", "@2x.jpg"}, {".png", ".jpg"}, {".png", ".svg"},
    {".jpg", "@2x.jpg"}, {".jpg", ".jpg"},     {".jpg", "@2x.png"}, {".jpg", ".png"}, {".jpg", ".svg"},
    {".csb", ".xml"},    {".plist", ".plist"}, {".plist", ".json"}, {".mp3", ".mp3"}, {".mp3", ".ogg"},
    {".mp3", ".wav"},    {".atlas", ".json"}};

bool IsOutsideFolder(const std::string& name) {
    if (name.starts_with('/')) return true;
    for (const fs::path& part : fs::path(name))
        if (part == "..") return true;
    return false;
}

std::string StemOf(const std::string& path) {
    return path.substr(0, path.find_first_of("@.", path.rfind('/') + 1));
}

bool HasPackage() {
    std::error_code error;
    return fs::exists(PackagedFolder() / "config.lua", error);
}

// The search paths of a development build, listed in "resources.txt" next to the program.
std::vector<std::string> BuildFolders() {
    const fs::path program = ProgramFolder();
    std::vector<std::string> folders;
    std::ifstream list(program / "resources.txt");
    for (std::string line; std::getline(list, line);) folders.push_back((program / line).lexically_normal());
    return folders;
}

}  // namespace

Files::Files()
    : isPackaged_(HasPackage()),
      paths_(isPackaged_ ? std::vector<std::string>{PackagedFolder().string()} : BuildFolders()) {}

void Files::AddSearchPath(const std::string& folder, bool first) {
    std::lock_guard lock(mutex_);
    std::erase(paths_, folder);
    paths_.insert(first ? paths_.begin() : paths_.end(), folder);
    found_.clear();
}

void Files::SetPreferredFolder(const std::string& folder, const std::string& start) {
    std::lock_guard lock(mutex_);
    preferred_ = folder;
    preferredFor_ = start;
    found_.clear();
}

std::vector<std::string> Files::PathsFor(const std::string& name) const {
    std::vector<std::string> paths = paths_;
    if (!preferred_.empty() && name.starts_with(preferredFor_)) paths.insert(paths.begin(), preferred_);
    return paths;
}

void Files::HideFiles(std::set<std::string> files) {
    std::lock_guard lock(mutex_);
    hidden_ = std::move(files);
    found_.clear();
}

void Files::SetVariants(std::map<std::string, std::string> files) {
    std::lock_guard lock(mutex_);
    variants_ = std::move(files);
}

std::string Files::VariantOf(const std::string& name) const {
    std::lock_guard lock(mutex_);
    const auto variant = variants_.find(name);
    return variant == variants_.end() ? name : variant->second;
}

std::string Files::ExistingVariantOf(const std::string& name) const {
    const std::string variant = VariantOf(name);
    return Exists(variant) ? variant : name;
}

void Files::SetWritablePath(const std::string& folder) {
    writable_ = folder.ends_with('/') ? folder : folder + "/";
    std::error_code error;
    fs::create_directories(writable_, error);
    if (error) printErrorWithoutThrow("can't make the writable folder %s: %s", writable_, error.message());
    ForgetFoundPaths();
}

std::string Files::FullPath(const std::string& name) const {
    if (name.empty()) return {};
    std::lock_guard lock(mutex_);
    const auto variant = variants_.find(name);
    const std::string path = variant == variants_.end() ? std::string() : Find(variant->second);
    return path.empty() ? Find(name) : path;
}

const std::string& Files::Find(const std::string& name) const {
    const auto found = found_.find(name);
    return found == found_.end() ? found_[name] = SearchFolders(name) : found->second;
}

std::string Files::SearchFolders(const std::string& name) const {
    std::error_code error;
    if (IsOutsideFolder(name)) {
        fs::path path = fs::path(name).lexically_normal();
        bool own = !writable_.empty() && path.string().starts_with(writable_);
        return own && fs::exists(path, error) ? path.string() : std::string();
    }
    std::vector<std::string> forms;
    for (const SourceForm& form : sourceForms)
        if (name.ends_with(form.packed))
            forms.push_back(name.substr(0, name.size() - form.packed.size()) + std::string(form.source));
    if (std::ranges::find(forms, name) == forms.end()) forms.push_back(name);
    std::erase_if(forms, [this](const std::string& form) { return hidden_.contains(form); });
    for (const std::string& folder : PathsFor(name))
        for (const std::string& form : forms)
            if (std::string path = folder + "/" + form;
                fs::exists(path, error) && !broken_.contains(path) && !avoided_.contains(StemOf(path)))
                return path;
    // An unpacked sprite sheet is a folder of pictures: "x" for "x.plist". Several search paths may have
    // such a folder; the first one is returned.
    constexpr std::string_view sheet = ".plist";
    if (!name.ends_with(sheet)) return {};
    for (const std::string& folder : PathsFor(name))
        if (std::string path = folder + "/" + name.substr(0, name.size() - sheet.size());
            fs::is_directory(path, error))
            return path;
    return {};
}

std::optional<std::string> Files::Read(const std::string& name) const {
    std::string path = FullPath(name);
    return path.empty() ? std::nullopt : ReadPath(path);
}

bool Files::ReadWithFallback(const std::string& name,
                             const std::function<void(const std::string& text)>& take) {
    const std::string path = FullPath(name);
    const auto text = path.empty() ? std::nullopt : ReadPath(path);
    if (!text) return false;
    if (text->empty() && path.find("/edited/") != std::string::npos)
        return false;  // an empty file in "edited/" means that a designer has deleted the game's file
    try {
        take(*text);
        return true;
    } catch (const std::exception& error) {
        const auto change = [&](auto how) {
            std::lock_guard lock(mutex_);
            how();
            found_.clear();
        };
        change([&] { broken_.insert(path); });
        if (FullPath(name).empty()) {  // no other file is left; this one may be repaired while the game runs
            change([&] { broken_.erase(path); });
            throw;
        }
        printMismatch("%s", error.what());
    }
    return ReadWithFallback(name, take);
}

std::vector<std::string> Files::List(const std::string& folder, bool deep) const {
    std::set<std::string> names;
    if (IsOutsideFolder(folder)) return {};
    std::lock_guard lock(mutex_);
    auto take = [&](auto&& entries, const std::string& path) {
        std::error_code error;
        for (const auto& entry : entries)
            if (entry.is_regular_file(error)) names.insert(entry.path().lexically_relative(path));
    };
    for (const std::string& searched : PathsFor(folder)) {
        std::error_code error;
        std::string path = searched + "/" + folder;
        deep ? take(fs::recursive_directory_iterator(path, error), path)
             : take(fs::directory_iterator(path, error), path);
    }
    std::erase_if(names, [&](const std::string& name) { return hidden_.contains(folder + "/" + name); });
    return {names.begin(), names.end()};
}

void Files::MarkBroken(const std::string& path) {
    std::lock_guard lock(mutex_);
    avoided_.insert(StemOf(path));
    found_.clear();
}

std::vector<std::string> Files::LookedUpFiles() const {
    std::lock_guard lock(mutex_);
    std::vector<std::string> names;
    for (const auto& [name, path] : found_)
        if (!path.empty()) names.push_back(name);
    return names;
}

void Files::ForgetFoundPaths() {
    std::lock_guard lock(mutex_);
    avoided_.clear();
    broken_.clear();
    found_.clear();
}

std::string Files::SourcePath(const std::string& name) {
    static const fs::path sources = ProgramFolder() / ReadPath(ProgramFolder() / "sources.txt").value_or("");
    return (sources / name).lexically_normal();
}

std::optional<std::string> Files::ReadPath(const std::string& path) {
    std::error_code error;
    if (!fs::is_regular_file(path, error)) return std::nullopt;
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return std::nullopt;
    std::string content(static_cast<size_t>(file.tellg()), '\0');
    file.seekg(0).read(content.data(), std::ssize(content));
    return content;
}

std::error_code Files::TryWrite(const std::string& path, std::string_view content) {
    std::error_code error;
    if (const fs::path folder = fs::path(path).parent_path(); !folder.empty())
        fs::create_directories(folder, error);
    if (error) return error;
    std::string draft = path + "." + std::to_string(getpid()) + ".new";  // two programs may share a folder
    {
        errno = 0;
        std::ofstream file(draft, std::ios::binary | std::ios::trunc);
        file.write(content.data(), static_cast<std::streamsize>(content.size()));
        file.close();
        if (!file) {
            const std::error_code cause(errno ? errno : EIO, std::generic_category());
            fs::remove(draft, error);
            return cause;
        }
    }
    fs::rename(draft, path, error);
    return error;
}

void Files::FlushFolderToDisk(const std::string& folder) {
    const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0) return;
    syncfs(handle);
    close(handle);
}

void Files::RemovePath(const std::string& path) {
    std::error_code error;
    fs::remove_all(path, error);
}

Files& TheFiles() {
    static Files files;
    return files;
}

uint32_t FileChecksum(std::string_view content) {
    uint32_t sum = 0;
    for (unsigned char byte : content) sum = ((sum << 4) & 0x0FFFFFF0) + ((sum >> 24) & 0x0F) + byte;
    return sum;
}

}  // namespace base
