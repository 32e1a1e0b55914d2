#include "engine/layoutfile.h"

#include <filesystem>

#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "engine/layout.h"

namespace engine {
namespace {

struct CachedFile {
    LayoutFilePtr file;
    uint64_t turn;  // number of the last request for this file
};
std::map<std::string, CachedFile>& FileCache() {
    static auto* files = new std::map<std::string, CachedFile>;
    return *files;
}

// Caches a file, in place of the least recently used one when the cache is full. The windows of a city are
// opened one after the other, and without a limit the files of all of them would stay in memory.
void CacheFile(const LayoutFilePtr& file, uint64_t turn) {
    constexpr size_t most = 40;
    auto& files = FileCache();
    if (files.size() >= most)
        files.erase(std::ranges::min_element(files, {}, [](const auto& known) { return known.second.turn; }));
    files[file->name] = {file, turn};
}

int LineAt(const std::string& content, ptrdiff_t offset) {
    auto end = content.begin() + std::clamp<ptrdiff_t>(offset, 0, static_cast<ptrdiff_t>(content.size()));
    return static_cast<int>(1 + std::count(content.begin(), end, '\n'));
}

// Warns about a packed layout that an artist's tool has exported next to the source. Only the source is read.
void WarnAboutPackedLayout(const std::string& name) {
    const std::filesystem::path source = base::TheFiles().FullPath(name),
                                packed = std::filesystem::path(source).replace_extension(".csb");
    std::error_code error;
    if (source.extension() == ".xml" && std::filesystem::exists(packed, error))
        printFlaw("packed layouts like %s can't be read: %s is shown instead", packed.string(),
                  source.filename().string());
}

void FindParameters(LayoutFile& file) {
    const std::string& text = file.content;
    for (size_t at = text.find('{'); at != std::string::npos; at = text.find('{', at + 1)) {
        size_t end = at + 1;
        while (end < text.size() && std::isalnum(static_cast<unsigned char>(text[end]))) ++end;
        file.parameters.insert(text.substr(at + 1, end - at - 1));
    }
}

}  // namespace

int LayoutFile::LineOf(pugi::xml_node node) const { return LineAt(content, node.offset_debug()); }

LayoutFilePtr ReadLayoutFile(const std::string& asked) {
    const std::string name = base::TheFiles().ExistingVariantOf(asked);
    static uint64_t turn = 0;
    ++turn;
    if (const auto known = FileCache().find(name); known != FileCache().end()) {
        known->second.turn = turn;
        return known->second.file;
    }
    WarnAboutPackedLayout(name);
    auto file = std::make_shared<LayoutFile>();
    file->name = name;
    const bool isThere = base::TheFiles().ReadWithFallback(name, [&](const std::string& text) {
        file->content = text;
        auto result = file->document.load_buffer(text.data(), text.size(),
                                                 pugi::parse_default | pugi::parse_trim_pcdata);
        if (!result)
            throw std::runtime_error(
                base::Format("%s:%d: %s", name, LineAt(text, result.offset), result.description()));
    });
    if (!isThere) throw std::runtime_error("there is no layout " + name);
    FindParameters(*file);
    CacheFile(file, turn);
    return file;
}

std::string SharedLayoutOf(std::string_view element, const std::string& file) {
    if (element == "Use") return file;
    std::string name = "ui/common/";
    for (char c : element) name += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    name += ".csb";
    return HasLayout(name) ? name : std::string();
}

bool HasLayout(const std::string& name) { return base::TheFiles().Exists(name); }
void ForgetLayouts() { FileCache().clear(); }

LayoutHooks& TheLayoutHooks() {
    static auto* hooks = new LayoutHooks;
    return *hooks;
}

}  // namespace engine
