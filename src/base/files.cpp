#include "base/files.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "base/log.h"

namespace fs = std::filesystem;

namespace base {
namespace {

// Source forms by the ending of the packed name, tried in order before the name itself.
struct SourceForm {
    std::string_view packed, source;
};
constexpr SourceForm sourceForms[] = {
    {".csb", ".xml"}, {".png", ".svg"}, {".jpg", ".svg"}, {".jpg", ".png"}, {".plist", ""}, {".plist", ".json"}, {".mp3", ".ogg"}, {".mp3", ".wav"},
    {".atlas", ".json"}};

bool Outside(const std::string& name) {
    if (name.starts_with('/')) return true;
    for (const fs::path& part : fs::path(name))
        if (part == "..") return true;
    return false;
}

}  // namespace

Files::Files() : paths_{GAME_RES_BUILT, GAME_RES} {}

void Files::AddSearchPath(const std::string& folder, bool first) {
    std::lock_guard lock(mutex_);
    std::erase(paths_, folder);
    paths_.insert(first ? paths_.begin() : paths_.end(), folder);
    found_.clear();
}

void Files::SetWritablePath(const std::string& folder) {
    writable_ = folder.ends_with('/') ? folder : folder + "/";
    std::error_code error;
    fs::create_directories(writable_, error);
    if (error) printErrorWithoutThrow("can't make the writable folder %s: %s", writable_, error.message());
    Purge();
}

std::string Files::FullPath(const std::string& name) const {
    if (name.empty()) return {};
    std::lock_guard lock(mutex_);
    if (auto found = found_.find(name); found != found_.end()) return found->second;
    std::string path = Search(name);
    found_[name] = path;
    return path;
}

std::string Files::Search(const std::string& name) const {
    std::error_code error;
    if (Outside(name)) {
        fs::path path = fs::path(name).lexically_normal();
        bool own = !writable_.empty() && path.string().starts_with(writable_);
        return own && fs::exists(path, error) ? path.string() : std::string();
    }
    for (const std::string& folder : paths_) {
        for (const SourceForm& form : sourceForms) {
            if (!name.ends_with(form.packed)) continue;
            std::string path =
                folder + "/" + name.substr(0, name.size() - form.packed.size()) + std::string(form.source);
            if (fs::exists(path, error)) return path;
        }
        std::string path = folder + "/" + name;
        if (fs::exists(path, error)) return path;
    }
    return {};
}

std::optional<std::string> Files::Read(const std::string& name) const {
    std::string path = FullPath(name);
    return path.empty() ? std::nullopt : ReadPath(path);
}

std::vector<std::string> Files::List(const std::string& folder) const {
    std::set<std::string> names;
    if (Outside(folder)) return {};
    for (const std::string& path : paths_) {
        std::error_code error;
        for (const auto& entry : fs::directory_iterator(path + "/" + folder, error))
            if (entry.is_regular_file(error)) names.insert(entry.path().filename().string());
    }
    return {names.begin(), names.end()};
}

void Files::Purge() {
    std::lock_guard lock(mutex_);
    found_.clear();
}

std::optional<std::string> Files::ReadPath(const std::string& path) {
    std::error_code error;
    if (!fs::is_regular_file(path, error)) return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    if (!file) return std::nullopt;
    std::ostringstream content;
    content << file.rdbuf();
    return std::move(content).str();
}

bool Files::WritePath(const std::string& path, std::string_view content) {
    std::error_code error;
    fs::create_directories(fs::path(path).parent_path(), error);
    std::string draft = path + ".new";
    {
        std::ofstream file(draft, std::ios::binary | std::ios::trunc);
        file.write(content.data(), static_cast<std::streamsize>(content.size()));
        file.close();
        if (!file) {
            fs::remove(draft, error);
            return false;
        }
    }
    fs::rename(draft, path, error);
    return !error;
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
