#include "update/assetsmanager.h"

#include <nlohmann/json.hpp>

#include <filesystem>

#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "base/text.h"
#include "engine/http.h"

namespace fs = std::filesystem;

namespace update {
namespace {

constexpr int parallelDownloads = 4;
constexpr int64_t manifestLimit = 32 << 20, versionLimit = 64 << 10;
const std::string manifestName = "project.manifest", packageName = "project.package";

std::string StagingFolder(const std::string& storage) { return storage + ".new"; }
std::unique_ptr<base::FileLock> LockStorage(const std::string& storage, base::FileLock::Mode mode) {
    return std::make_unique<base::FileLock>(storage + ".lock", mode);
}

std::optional<Manifest> ReadManifest(const std::optional<std::string>& text) {
    if (!text) return std::nullopt;
    try {
        return Manifest::Parse(*text);
    } catch (const std::exception& error) {
        printInfo("can't read a manifest: %s", error.what());
        return std::nullopt;
    }
}

bool IsInstalling(const std::string& storage) {
    return fs::exists(fs::path(StagingFolder(storage)) / manifestName);
}

std::vector<fs::path> StagedFiles(const fs::path& stage) {
    std::vector<fs::path> files;
    std::error_code isMissing;
    for (const auto& entry : fs::recursive_directory_iterator(stage, isMissing))
        if (entry.is_regular_file()) files.push_back(entry.path().lexically_relative(stage));
    return files;
}

// Moves the downloaded files of an update into the storage if the download was complete. The caller holds the
// storage's lock. The staged manifest is written last: if it is complete, so are the downloaded files. If a
// power cut has damaged it, the files stay for the next download, which uses those that are intact.
void FinishInstallation(const std::string& storage) {
    if (!IsInstalling(storage)) return;
    const fs::path stage = StagingFolder(storage);
    auto next = ReadManifest(base::Files::ReadPath(stage / manifestName));
    if (!next) return base::Files::RemovePath(stage / manifestName);
    if (auto former = ReadManifest(base::Files::ReadPath(storage + "/" + manifestName)))
        for (const auto& [path, asset] : former->assets)
            if (!next->assets.contains(path)) base::Files::RemovePath(storage + "/" + path);
    auto move = [&](const fs::path& file) {
        fs::create_directories((storage / file).parent_path());
        fs::rename(stage / file, storage / file);
    };
    for (const fs::path& file : StagedFiles(stage))
        if (file != manifestName) move(file);
    move(manifestName);
    base::Files::RemovePath(stage);
}

// Removes files of an update that a power cut has truncated.
void RemoveTruncatedFiles(const Manifest& installed, const std::string& storage) {
    for (const auto& [path, asset] : installed.assets) {
        std::error_code isMissing;
        const auto size = fs::file_size(fs::path(storage) / path, isMissing);
        if (!isMissing && static_cast<int64_t>(size) != asset.size)
            base::Files::RemovePath(storage + "/" + path);
    }
}

// Encodes a path for the address of a download, since file names may contain spaces.
std::string EncodePath(const std::string& path) {
    std::string address = engine::UrlEncode(path);
    base::ReplaceAll(address, "%2F", "/");
    return address;
}

std::string PackageId(const std::string& localManifest) {
    return Sha256(base::TheFiles().Read(localManifest).value_or(""));
}

// Adds the installed update to the search paths, before the packaged files.
void AddToSearchPaths(const Manifest& packaged, const Manifest& installed, const std::string& storage) {
    printInfo("with the update %s", installed.version);
    RemoveTruncatedFiles(installed, storage);
    std::set<std::string> dropped;
    for (const auto& [path, asset] : packaged.assets)
        if (!installed.assets.contains(path)) dropped.insert(path);
    base::TheFiles().HideFiles(std::move(dropped));
    base::TheFiles().AddSearchPath(storage, true);
}

}  // namespace

std::string AssetsManager::VersionOf(const std::string& localManifest) {
    const auto packaged = ReadManifest(base::TheFiles().Read(localManifest));
    return packaged ? packaged->version : "";
}

void AssetsManager::RemoveInstalledUpdate(const std::string& storage) {
    std::error_code isMissing;
    base::Files::RemovePath(StagingFolder(storage));
    // Rename the folder before deleting it. If the deletion is interrupted, the remaining files are then
    // treated like those of an interrupted download, and can't mix with a later update.
    fs::rename(storage, StagingFolder(storage), isMissing);
    base::Files::RemovePath(StagingFolder(storage));
    base::TheFiles().HideFiles({});
}

AssetsManager::AssetsManager(Source source) : source_(std::move(source)) {
    if (IsInstalling(source_.storage)) {
        // Waits if another running game is installing the same update.
        const auto lock = LockStorage(source_.storage, base::FileLock::Mode::Wait);
        FinishInstallation(source_.storage);
    }
    UseInstalledUpdate();
}

void AssetsManager::UseInstalledUpdate() {
    const auto packaged = ReadManifest(base::TheFiles().Read(source_.localManifest));
    auto installed = ReadManifest(base::Files::ReadPath(source_.storage + "/" + manifestName));
    if (installed && (!packaged || base::Files::ReadPath(source_.storage + "/" + packageName) !=
                                       PackageId(source_.localManifest))) {
        RemoveInstalledUpdate(source_.storage);
        installed.reset();
    }
    if (!packaged) return;
    if (installed) AddToSearchPaths(*packaged, *installed, source_.storage);
    local_ = installed ? *installed : *packaged;
    const auto isMissing = [&](const auto& entry) {
        const auto own = packaged->assets.find(entry.first);
        const bool isPackaged = own != packaged->assets.end() && own->second == entry.second;
        return !isPackaged && !fs::exists(fs::path(source_.storage) / entry.first);
    };
    isWhole_ = std::erase_if(local_.assets, isMissing) == 0;
}

AssetsManager::~AssetsManager() = default;

void AssetsManager::SendEvent(Code code, const std::string& asset, const std::string& message) {
    Event event{code, asset, 0, 0, message};
    if (total_ > 0)
        event.percent = 100.0 * static_cast<double>(DownloadedSize()) / static_cast<double>(total_);
    if (files_ > 0)
        event.percentByFile =
            100.0 * static_cast<double>(files_ - waiting_.size()) / static_cast<double>(files_);
    if (listener) listener(event);
}

int64_t AssetsManager::DownloadedSize() const {
    int64_t size = done_;
    for (const auto& [path, received] : arriving_) size += received;
    return size;
}

void AssetsManager::Download(const std::string& name, int64_t maximumSize,
                             std::function<void(const std::string&)> then,
                             std::function<void(const std::string&)> failed, ProgressHandler arriving) {
    std::weak_ptr<char> alive = alive_;
    source_.fetch(
        source_.address + name, maximumSize,
        [alive, arriving = std::move(arriving)](int64_t received) {
            if (!alive.expired()) arriving(received);
        },
        [alive, then = std::move(then), failed = std::move(failed)](const auto& content, const auto& error) {
            if (alive.expired()) return;
            if (content)
                then(*content);
            else
                failed(error);
        });
}

bool AssetsManager::IsCurrent(const std::string& version) const {
    return isWhole_ && version == local_.version;
}

void AssetsManager::Check() {
    if (!IsLocalLoaded()) return SendEvent(Code::NoLocalManifest);
    DownloadVersion([this] {
        if (IsCurrent(announced_)) return SendEvent(Code::AlreadyUpToDate, "@version");
        DownloadManifest([this] {
            SendEvent(IsCurrent(remote_.version) ? Code::AlreadyUpToDate : Code::NewVersionFound, "@version");
        });
    });
}

void AssetsManager::DownloadVersion(std::function<void()> then) {
    SendEvent(Code::Progress, "@version");
    const auto now = static_cast<int64_t>(base::TheClock().DeviceTime() * 1e6);
    Download(
        "version.json?" + std::to_string(now), versionLimit,
        [this, then = std::move(then)](const std::string& text) {
            try {
                announced_ = nlohmann::json::parse(text).at("version").get<std::string>();
            } catch (const std::exception& error) {
                return SendEvent(Code::ManifestParseFailed, "@version", error.what());
            }
            then();
        },
        [this](const std::string& error) { SendEvent(Code::ManifestDownloadFailed, "@version", error); });
}

void AssetsManager::DownloadManifest(std::function<void()> then) {
    SendEvent(Code::Progress, "@manifest");
    auto failed = [this](const std::string& error) {
        SendEvent(Code::ManifestDownloadFailed, "@manifest", error);
    };
    const std::string mark = "?" + engine::UrlEncode(announced_);
    const auto usual = static_cast<double>(local_.Text().size());  // the new manifest has about the same size
    Download(
        "resource.manifest" + mark, manifestLimit,
        [this, failed, mark, then = std::move(then)](const std::string& text) {
            Download(
                "resource.manifest.sig" + mark, 1024,
                [=, this](const std::string& sign) { AcceptManifest(text, sign, then); }, failed);
        },
        failed,
        [this, usual](int64_t received) {
            if (listener)
                listener({Code::Progress, "@manifest",
                          std::min(100.0, 100 * static_cast<double>(received) / usual)});
        });
}

void AssetsManager::AcceptManifest(const std::string& text, const std::string& signature,
                                   const std::function<void()>& then) {
    if (!IsSigned(text, signature.substr(0, 128), source_.publicKey))
        return SendEvent(Code::ManifestParseFailed, "@manifest", "the signature is wrong");
    auto manifest = ReadManifest(text);
    if (!manifest) return SendEvent(Code::ManifestParseFailed, "@manifest", "the manifest is broken");
    remote_ = std::move(*manifest);
    // Somebody who has recorded how an update was reverted could offer the same files again.
    if (remote_.time < local_.time) remote_.versions.clear();
    remoteText_ = text;
    then();
}

void AssetsManager::Update() try {
    waiting_.clear();
    failed_ = false;
    writeError_ = {};
    total_ = done_ = 0;
    lock_ = LockStorage(source_.storage, base::FileLock::Mode::Try);
    if (lock_->IsHeldElsewhere()) return lock_.reset(), SendEvent(Code::Busy);
    InstallStaged();
    if (IsCurrent(remote_.version)) return lock_.reset(), SendEvent(Code::Finished);
    std::set<fs::path> brought;  // files of the new version that an earlier attempt has downloaded
    for (const auto& [path, asset] : remote_.assets) {
        auto local = local_.assets.find(path);
        if (local != local_.assets.end() && local->second == asset) continue;
        total_ += asset.size;
        auto staged = base::Files::ReadPath(StagedPath(path));
        if (staged && Sha256(*staged) == asset.sha256) {
            done_ += asset.size;
            brought.insert(path);
        } else {
            waiting_.push_back(path);
        }
    }
    for (const fs::path& file : StagedFiles(StagingFolder(source_.storage)))
        // Otherwise it would be installed, too.
        if (!brought.contains(file)) base::Files::RemovePath(StagedPath(file.string()));
    files_ = waiting_.size();
    if (!StageFile(packageName, PackageId(source_.localManifest))) return Fail(writeError_.message());
    if (files_ > 0) SendEvent(Code::Progress);
    DownloadNext();
} catch (const std::filesystem::filesystem_error& error) {
    FailInstallation(error);
}

void AssetsManager::InstallStaged() {
    FinishInstallation(source_.storage);
    UseInstalledUpdate();
}

std::string AssetsManager::StagedPath(const std::string& path) const {
    return StagingFolder(source_.storage) + "/" + path;
}

bool AssetsManager::StageFile(const std::string& path, const std::string& content) {
    const std::error_code error = base::Files::TryWrite(StagedPath(path), content);
    if (error) writeError_ = error;
    return !error;
}

void AssetsManager::DownloadNext() {
    if (writeError_) waiting_.clear();  // the other files couldn't be written either
    while (!waiting_.empty() && underWay_ < parallelDownloads) {
        std::string path = waiting_.back();
        waiting_.pop_back();
        ++underWay_;
        Asset asset = remote_.assets.at(path);
        auto ended = [this, path](const std::string& error) {
            --underWay_;
            arriving_.erase(path);
            if (!error.empty()) failed_ = true;
            SendEvent(error.empty() ? Code::AssetUpdated : Code::AssetError, path, error);
            SendEvent(Code::Progress, path);
            DownloadNext();
        };
        Download(
            EncodePath(path) + "?" + asset.sha256, asset.size,
            [this, path, asset, ended](const std::string& content) {
                if (Sha256(content) != asset.sha256)
                    return ended("the content doesn't match the manifest's checksum");
                if (!StageFile(path, content)) return ended(writeError_.message());
                done_ += asset.size;
                ended("");
            },
            ended,
            [this, path, asset](int64_t received) {
                arriving_[path] = std::min(received, asset.size);
                SendEvent(Code::Progress, path);
            });
        // The reply came at once, and the nested calls of DownloadNext did the rest.
        if (underWay_ == 0) return;
    }
    if (underWay_ > 0) return;
    failed_ ? Fail() : Install();
}

void AssetsManager::Install() try {
    // The files must be on the disk before the manifest that calls them complete.
    base::Files::FlushFolderToDisk(StagingFolder(source_.storage));
    if (!StageFile(manifestName, remoteText_)) return Fail(writeError_.message());
    base::Files::FlushFolderToDisk(StagingFolder(source_.storage));
    InstallStaged();
    lock_.reset();
    SendEvent(Code::Finished);
} catch (const std::filesystem::filesystem_error& error) {
    FailInstallation(error);
}

void AssetsManager::FailInstallation(const std::filesystem::filesystem_error& error) {
    writeError_ = error.code();
    Fail(error.what());
}

void AssetsManager::Fail(const std::string& cause) {
    lock_.reset();
    SendEvent(Code::Failed, {}, cause);
}

}  // namespace update
