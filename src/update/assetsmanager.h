// Installs a newer version of the game's files: compares manifests, downloads, verifies and installs the
// files that have changed.
//
// The server provides these files below one address: "version.json" {"version"}, "resource.manifest", its
// signature "resource.manifest.sig", and the game's files. "version.json" isn't signed: it only avoids
// downloading the manifest when nothing is new. Since web servers may cache replies for days, each
// address ends with a mark of the requested content ("a.lua?5f0c..."), and that of "version.json" with
// the time. Changed files are first collected in a separate folder, so that a failed or interrupted
// update leaves the old version intact.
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
    Busy = 10,  // another running game is installing the same update: try again later
};

struct Event {
    Code code;
    std::string asset;  // "@version", "@manifest" or a file's path
    double percent = 0, percentByFile = 0;
    std::string message;
};

class AssetsManager {
  public:
    using ProgressHandler = std::function<void(int64_t received)>;
    using ReplyHandler =
        std::function<void(const std::optional<std::string>& content, const std::string& error)>;
    // Requests an address. `arriving` gets the number of bytes received so far. `answer` is called later on
    // the game thread: with the content, or with nothing and the cause.
    using Fetch = std::function<void(const std::string& address, int64_t maximumSize,
                                     ProgressHandler arriving, ReplyHandler answer)>;

    struct Source {
        std::string localManifest;  // the packaged manifest, by its game file name
        std::string storage;  // folder below the writable path
        std::string address;  // address of the update server, ends with "/"
        std::string publicKey;
        Fetch fetch;
    };
    // Finishes an interrupted installation and puts the installed update before the packaged files in the
    // search paths. An update that was made for another package is removed.
    explicit AssetsManager(Source source);
    ~AssetsManager();

    std::function<void(const Event&)> listener;

    bool IsLocalLoaded() const { return !local_.version.empty(); }
    const std::string& LocalVersion() const { return local_.version; }
    const std::string& RemoteVersion() const { return remote_.version; }
    const std::string& ReplacedVersions() const { return remote_.versions; }

    void Check();
    void Update();  // after Check has found a new version; reuses files from an earlier attempt
    std::error_code WriteError() const { return writeError_; }  // why downloaded files couldn't be written
    int64_t TotalSize() const { return total_; }  // bytes to download
    int64_t DownloadedSize() const;

    static std::string VersionOf(const std::string& localManifest);
    static void RemoveInstalledUpdate(const std::string& storage);

  private:
    void SendEvent(Code code, const std::string& asset = {}, const std::string& message = {});
    void Download(
        const std::string& name, int64_t maximumSize, std::function<void(const std::string&)> then,
        std::function<void(const std::string& error)> failed, ProgressHandler arriving = [](int64_t) {});
    void DownloadVersion(std::function<void()> then);
    void DownloadManifest(std::function<void()> then);
    void AcceptManifest(const std::string& text, const std::string& signature,
                        const std::function<void()>& then);
    bool IsCurrent(const std::string& version) const;
    std::string StagedPath(const std::string& path) const;
    bool StageFile(const std::string& path, const std::string& content);
    void DownloadNext();
    void Install();
    void Fail(const std::string& cause = {});
    void FailInstallation(const std::filesystem::filesystem_error& error);
    void InstallStaged();  // installs the downloaded files; the caller holds the lock
    void UseInstalledUpdate();

    Source source_;
    Manifest local_, remote_;
    bool isWhole_ = true;  // all files of the local version exist
    std::string announced_;  // the server's newest version according to "version.json"
    std::string remoteText_;
    std::unique_ptr<base::FileLock> lock_;  // held during a download
    std::vector<std::string> waiting_;
    size_t files_ = 0;
    int underWay_ = 0;
    bool failed_ = false;
    std::error_code writeError_;
    int64_t total_ = 0, done_ = 0;
    std::map<std::string, int64_t> arriving_;  // received bytes of incomplete files
    std::shared_ptr<char> alive_ = std::make_shared<char>();
};

}  // namespace update
