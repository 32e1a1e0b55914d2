// Files of the game by their names ("ui/hero/hero.csb"), looked up along the search paths.
//
// The names are those of packed files; the first folder that has one in any form answers. A picture may be a ".png", ".jpg"
// ("gold@2x.png" has two pixels to a unit) or ".svg", a sound an ".mp3", ".ogg" or ".wav". A layout ".csb" is an ".xml", a sprite
// sheet ".plist" a folder of pictures or, for particles, a ".json", skeleton data a ".json".
#pragma once
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <system_error>
#include <vector>

namespace base {

class Files {
  public:
    Files();  // searches the package's or the build's folders; the writable path is set by the program

    void AddSearchPath(const std::string& folder, bool first = false);
    void Prefer(const std::string& folder,
                const std::string& start);  // files whose names begin so are looked for there first
    const std::vector<std::string>& SearchPaths() const { return paths_; }
    bool IsPackaged() const { return isPackaged_; }  // as players have it, not beside its sources
    void Hide(std::set<std::string> files);  // as if they weren't there: an update has dropped them
    // Files that stand for others, by the names of those: a language has its own.
    void SetVariants(std::map<std::string, std::string> files);
    std::string VariantOf(const std::string& name) const;  // itself when there is none
    std::string OwnOf(const std::string& name) const;  // the language's, if somebody has delivered it

    // Where the game may write; made when absent. Ends with "/".
    void SetWritablePath(const std::string& folder);
    const std::string& WritablePath() const { return writable_; }

    // The path of a game file or folder in its source form; empty when there is none. Names with ".." or a
    // leading "/" are taken as they are only when they lie below the writable path.
    std::string FullPath(const std::string& name) const;
    bool Exists(const std::string& name) const { return !FullPath(name).empty(); }
    std::optional<std::string> Read(const std::string& name) const;
    // Hands the text over. One that `take` throws at is broken: it is told, and the next folder's file stands in, as the package's does
    // for an update's. The last one's error is thrown. False when there is no such file.
    bool Use(const std::string& name, const std::function<void(const std::string& text)>& take);

    // File names directly inside a folder, from all search paths, sorted, without repeats; on request also those in its
    // folders ("sub/name").
    std::vector<std::string> List(const std::string& folder, bool deep = false) const;

    // This real file is broken: it and what lies beside it under the same name ("skeleton.png") let other folders' stand in.
    void Avoid(const std::string& path);

    // Forgets which names were found where, and which were broken: files came or went.
    void Purge();
    std::vector<std::string> Found() const;  // the names that were asked for since, of files that are there

    // A file or folder of the checkout that built the program: what developers need and no package brings.
    static std::string SourcePath(const std::string& name);

    // Whole files by real path. A write replaces the file at once or leaves the old one.
    static std::optional<std::string> ReadPath(const std::string& path);
    static bool WritePath(const std::string& path, std::string_view content) {
        return !TryWrite(path, content);
    }
    // Says why it failed, if it did.
    static std::error_code TryWrite(const std::string& path, std::string_view content);
    // Waits until all that was written there would outlast a power cut.
    static void Sync(const std::string& folder);
    static void RemovePath(const std::string& path);  // a file, or a folder with all that it holds

  private:
    const std::string& Find(const std::string& name) const;  // without variants
    std::string Search(const std::string& name) const;
    std::vector<std::string> PathsFor(const std::string& name) const;

    const bool isPackaged_;
    std::vector<std::string> paths_;
    std::string preferred_, preferredFor_;
    std::set<std::string> hidden_, avoided_, broken_;
    std::map<std::string, std::string> variants_;
    std::string writable_;
    mutable std::mutex mutex_;  // loader threads ask for paths too
    mutable std::map<std::string, std::string, std::less<>> found_;
};

Files& TheFiles();

uint32_t FileChecksum(std::string_view content);  // the same on every device

}  // namespace base
