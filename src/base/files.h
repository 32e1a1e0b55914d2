// The game's files by name ("ui/hero/hero.csb"), looked up along the search paths.
//
// Names are those of packed files. The first folder that has the file in any source form is used:
//
//     picture                 .png, .jpg or .svg; "gold@2x.png" has two pixels per unit
//     sound                   .mp3, .ogg or .wav
//     layout (.csb)           .xml
//     sprite sheet (.plist)   a folder of pictures
//     particles (.plist)      .json
//     skeleton data           .json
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
    Files();  // uses the package's folders or the build's; the program sets the writable path

    void AddSearchPath(const std::string& folder, bool first = false);
    // Files whose names begin with `start` are looked up in this folder first.
    void SetPreferredFolder(const std::string& folder, const std::string& start);
    const std::vector<std::string>& SearchPaths() const { return paths_; }
    bool IsPackaged() const { return isPackaged_; }  // true for an installed game, false next to its sources
    void HideFiles(std::set<std::string> files);  // treats files as absent, since an update has removed them
    // Sets the files that replace others in the current language, by the names of the replaced files.
    void SetVariants(std::map<std::string, std::string> files);
    std::string VariantOf(const std::string& name) const;  // the name itself if there is no variant
    // The variant if that file exists, else the name itself.
    std::string ExistingVariantOf(const std::string& name) const;

    // The folder that the game may write to, created if absent. Ends with "/".
    void SetWritablePath(const std::string& folder);
    const std::string& WritablePath() const { return writable_; }

    // The path of a game file or folder in its source form; empty if there is none. Names with ".." or a
    // leading "/" are accepted only if they lie below the writable path.
    std::string FullPath(const std::string& name) const;
    bool Exists(const std::string& name) const { return !FullPath(name).empty(); }
    std::optional<std::string> Read(const std::string& name) const;
    // Passes the file's text to `take`. If `take` throws, the file counts as broken: the error is reported
    // and the file of the next search path is used, e.g. the package's instead of an update's. The last
    // file's error is thrown. Returns false if there is no such file.
    bool ReadWithFallback(const std::string& name, const std::function<void(const std::string& text)>& take);

    // File names directly inside a folder, from all search paths, sorted, without duplicates. With `deep`
    // also the files in subfolders ("sub/name").
    std::vector<std::string> List(const std::string& folder, bool deep = false) const;

    // Marks a real file as broken. It and the files next to it with the same name ("skeleton.png") are
    // skipped, so that those of other search paths are used.
    void MarkBroken(const std::string& path);

    // Forgets the paths that were found and the broken files. For use after files were added or removed.
    void ForgetFoundPaths();
    // The names of existing files that were looked up since the last change of the search paths.
    std::vector<std::string> LookedUpFiles() const;

    // A file or folder of the checkout that the program was built from. For developers
    // only: packages don't contain it.
    static std::string SourcePath(const std::string& name);

    // Read and write whole files by their real path. Writing is atomic: it replaces the file or leaves the
    // old one.
    static std::optional<std::string> ReadPath(const std::string& path);
    static bool WritePath(const std::string& path, std::string_view content) {
        return !TryWrite(path, content);
    }
    // Returns the error, if any.
    [[nodiscard]] static std::error_code TryWrite(const std::string& path, std::string_view content);
    // Waits until everything written to the folder's file system would survive a power cut.
    static void FlushFolderToDisk(const std::string& folder);
    static void RemovePath(const std::string& path);  // a file, or a folder with its contents

  private:
    const std::string& Find(const std::string& name) const;  // ignores variants
    std::string SearchFolders(const std::string& name) const;
    std::vector<std::string> PathsFor(const std::string& name) const;

    const bool isPackaged_;
    std::vector<std::string> paths_;
    std::string preferred_, preferredFor_;
    std::set<std::string> hidden_, avoided_, broken_;
    std::map<std::string, std::string> variants_;
    std::string writable_;
    mutable std::mutex mutex_;  // loader threads look up paths, too
    mutable std::map<std::string, std::string, std::less<>> found_;
};

Files& TheFiles();

uint32_t FileChecksum(std::string_view content);  // the same result on every device

}  // namespace base
