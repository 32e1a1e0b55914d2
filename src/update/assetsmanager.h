// Brings the files of a newer version: compares manifests, downloads what changed, checks it and puts it in place.
//
// The server offers below one address: "version.json" {"version"}, "resource.manifest", its signature
// "resource.manifest.sig", and the files. The first only spares a look at the manifest when nothing is new; what counts is
// signed. Web servers may keep answers for days, so each address bears a mark of what is asked for ("a.lua?5f0c..."), and the
// first one the time. All changed files are gathered aside, so that a broken download or an end in the middle leaves the old version whole.
#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/filelock.h"
#include "update/manifest.h"

namespace update {

enum class Code {
    NoLocalManifest = 0,
    ManifestDownloadFailed = 1,
    ManifestParseFailed = 2,
    NewVersionFound = 3,
    AlreadyUpToDate = 4,
    Progress = 5,
    AssetUpdated = 6,
    AssetError = 7,
    Finished = 8,
    Failed = 9,
    Busy = 10,  // another game on this device is bringing the same: try again
};

struct Event {
    Code code;
    std::string asset;  // "@version", "@manifest" or a file's path
    double percent = 0, percentByFile = 0;
    std::string message;
};

class AssetsManager {
  public:
    // Gets an address, tells how much of it is there, and answers later, on the game thread: the content, or nothing with the cause.
    using Arriving = std::function<void(int64_t received)>;
    using Answer = std::function<void(const std::optional<std::string>& content, const std::string& error)>;
    using Fetch = std::function<void(const std::string& address, int64_t maximumSize, Arriving arriving, Answer answer)>;

    struct Source {
        std::string localManifest;  // the packaged one, by its game name
        std::string storage;  // folder below the writable path
        std::string address;  // of the update server, ends with "/"
        std::string publicKey;
        Fetch fetch;
    };
    explicit AssetsManager(Source source);
    ~AssetsManager();

    std::function<void(const Event&)> listener;

    bool IsLocalLoaded() const { return !local_.version.empty(); }
    const std::string& LocalVersion() const { return local_.version; }
    const std::string& RemoteVersion() const { return remote_.version; }
    const std::string& RemoteVersions() const { return remote_.versions; }

    void Check();
    void Update();  // after a check has found a new version; what an earlier try has brought stays
    std::error_code WriteError() const { return writeError_; }  // why the last download couldn't be kept
    int64_t TotalSize() const { return total_; }  // of what is to be downloaded
    int64_t DownloadedSize() const;

    // Finishes an installation that was cut off, and puts what is installed before the packaged files. Another package
    // than the one it was made for drops it.
    static void UseInstalled(const std::string& localManifest, const std::string& storage);
    static std::string VersionOf(const std::string& localManifest);
    static void RemoveInstalled(const std::string& storage);

  private:
    void Tell(Code code, const std::string& asset = {}, const std::string& message = {});
    void Get(
        const std::string& name, int64_t maximumSize, std::function<void(const std::string&)> then,
        std::function<void(const std::string& error)> failed, Arriving arriving = [](int64_t) {});
    void GetVersion(std::function<void()> then);
    void GetManifest(std::function<void()> then);
    void TakeManifest(const std::string& text, const std::string& signature, const std::function<void()>& then);
    bool IsCurrent(const std::string& version) const;
    std::string Staged(const std::string& path) const;
    bool Keep(const std::string& path, const std::string& content);
    void DownloadNext();
    void Install();
    void Fail(const std::string& cause = {});
    void CantInstall(const std::filesystem::filesystem_error& error);
    void TakeOver();  // puts what has been gathered in place, while it holds the lock
    void ReadLocal();

    Source source_;
    Manifest local_, remote_;
    bool isWhole_ = true;  // each file of the local version is there
    std::string announced_;  // the server's newest version
    std::string remoteText_;
    std::unique_ptr<base::FileLock> lock_;  // while it gathers files
    std::vector<std::string> waiting_;
    size_t files_ = 0;
    int underWay_ = 0;
    bool failed_ = false;
    std::error_code writeError_;
    int64_t total_ = 0, done_ = 0;
    std::map<std::string, int64_t> arriving_;  // bytes of files that aren't complete
    std::shared_ptr<char> alive_ = std::make_shared<char>();
};

}  // namespace update
