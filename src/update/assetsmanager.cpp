#include "update/assetsmanager.h"

#include <nlohmann/json.hpp>

#include <filesystem>

#include "base/files.h"
#include "base/log.h"

namespace fs = std::filesystem;

namespace update {
namespace {

constexpr int parallelDownloads = 4;
constexpr int64_t manifestLimit = 32 << 20, versionLimit = 64 << 10;
const std::string manifestName = "project.manifest";

std::string StageOf(const std::string& storage) { return storage + ".new"; }

// The staged manifest is written last: where it exists, the gathered files are complete.
void FinishInstallation(const std::string& storage) {
    std::string stage = StageOf(storage);
    auto manifest = base::Files::ReadPath(stage + "/" + manifestName);
    if (!manifest) return;
    std::error_code error;
    for (const auto& entry : fs::recursive_directory_iterator(stage, error)) {
        if (!entry.is_regular_file()) continue;
        fs::path relative = entry.path().lexically_relative(stage);
        if (relative == manifestName) continue;
        fs::create_directories((storage / relative).parent_path());
        fs::rename(entry.path(), storage / relative);
    }
    if (!base::Files::WritePath(storage + "/" + manifestName, *manifest))
        throw std::runtime_error("the update can't be written to " + storage);
    base::Files::RemovePath(stage);
}

std::optional<Manifest> ReadManifest(const std::optional<std::string>& text) {
    if (!text) return std::nullopt;
    try {
        return Manifest::Parse(*text);
    } catch (const std::exception& error) {
        printInfo("a manifest is broken: %s", error.what());
        return std::nullopt;
    }
}

bool IsNewer(const std::string& version, const std::string& than) {
    Version a(version), b(than);
    return a.major == b.major && a.minor > b.minor;
}

}  // namespace

void AssetsManager::UseInstalled(const std::string& localManifest, const std::string& storage) {
    FinishInstallation(storage);
    auto packaged = ReadManifest(base::TheFiles().Read(localManifest));
    auto installed = ReadManifest(base::Files::ReadPath(storage + "/" + manifestName));
    if (!installed) return;
    // A newer package replaces what an older one had downloaded. An installed older minor is a return that the server
    // asked for, so only the major decides.
    if (packaged && Version(packaged->version).major != Version(installed->version).major)
        return RemoveInstalled(storage);
    base::TheFiles().AddSearchPath(storage, true);
}

void AssetsManager::RemoveInstalled(const std::string& storage) {
    base::Files::RemovePath(storage);
    base::Files::RemovePath(StageOf(storage));
    base::TheFiles().Purge();
}

AssetsManager::AssetsManager(Source source) : source_(std::move(source)) {
    auto packaged = ReadManifest(base::TheFiles().Read(source_.localManifest));
    auto installed = ReadManifest(base::Files::ReadPath(source_.storage + "/" + manifestName));
    if (packaged) local_ = installed ? *installed : *packaged;
}

AssetsManager::~AssetsManager() = default;

void AssetsManager::Tell(Code code, const std::string& asset, const std::string& message) {
    Event event{code, asset, 0, 0, message};
    if (total_ > 0) event.percent = 100.0 * static_cast<double>(done_) / static_cast<double>(total_);
    if (files_ > 0) event.percentByFile = 100.0 * static_cast<double>(files_ - waiting_.size()) / static_cast<double>(files_);
    if (listener) listener(event);
}

void AssetsManager::Get(const std::string& name, int64_t maximumSize, std::function<void(const std::string&)> then,
                        std::function<void(const std::string&)> failed) {
    std::weak_ptr<char> alive = alive_;
    source_.fetch(source_.address + name, maximumSize,
                  [alive, then = std::move(then), failed = std::move(failed)](const auto& content, const auto& error) {
                      if (alive.expired()) return;
                      if (content)
                          then(*content);
                      else
                          failed(error);
                  });
}

void AssetsManager::Check() {
    if (!IsLocalLoaded()) return Tell(Code::NoLocalManifest);
    Tell(Code::Progress, "@version");
    Get("version.json", versionLimit,
        [this](const std::string& text) {
            try {
                auto json = nlohmann::json::parse(text);
                remoteVersion_ = json.at("version").get<std::string>();
                remoteVersions_ = json.value("versions", "");
            } catch (const std::exception& error) {
                return Tell(Code::ManifestParseFailed, "@version", error.what());
            }
            Tell(remoteVersion_ == local_.version ? Code::AlreadyUpToDate : Code::NewVersionFound, "@version");
        },
        [this](const std::string& error) { Tell(Code::ManifestDownloadFailed, "@version", error); });
}

void AssetsManager::Update() {
    Tell(Code::Progress, "@manifest");
    auto failed = [this](const std::string& error) { Tell(Code::ManifestDownloadFailed, "@manifest", error); };
    Get("resource.manifest", manifestLimit,
        [this, failed](const std::string& text) {
            Get("resource.manifest.sig", 1024, [this, text](const std::string& sign) { TakeManifest(text, sign); }, failed);
        },
        failed);
}

void AssetsManager::TakeManifest(const std::string& text, const std::string& signature) {
    if (!IsSigned(text, signature.substr(0, 128), source_.publicKey))
        return Tell(Code::ManifestParseFailed, "@manifest", "the signature is wrong");
    auto manifest = ReadManifest(text);
    // A signed but other version than the one announced could be an old one played back.
    if (!manifest || (manifest->version != current_ && !IsNewer(manifest->version, current_)))
        return Tell(Code::ManifestParseFailed, "@manifest", "not the announced version");
    remote_ = std::move(*manifest);
    remoteText_ = text;
    waiting_.clear();
    failed_.clear();
    total_ = done_ = 0;
    for (const auto& [path, asset] : remote_.assets) {
        auto local = local_.assets.find(path);
        if (local != local_.assets.end() && local->second == asset) continue;
        total_ += asset.size;
        auto staged = base::Files::ReadPath(Staged(path));
        if (staged && Sha256(*staged) == asset.sha256)
            done_ += asset.size;  // an earlier try brought it
        else
            waiting_.push_back(path);
    }
    files_ = waiting_.size();
    DownloadNext();
}

std::string AssetsManager::Staged(const std::string& path) const { return StageOf(source_.storage) + "/" + path; }

void AssetsManager::DownloadFailedAssets() {
    waiting_.insert(waiting_.end(), failed_.begin(), failed_.end());
    failed_.clear();
    DownloadNext();
}

void AssetsManager::DownloadNext() {
    while (!waiting_.empty() && underWay_ < parallelDownloads) {
        std::string path = waiting_.back();
        waiting_.pop_back();
        ++underWay_;
        Asset asset = remote_.assets.at(path);
        auto ended = [this, path](const std::string& error) {
            --underWay_;
            if (!error.empty()) failed_.push_back(path);
            Tell(error.empty() ? Code::AssetUpdated : Code::AssetError, path, error);
            Tell(Code::Progress, path);
            DownloadNext();
        };
        Get(path, asset.size,
            [this, path, asset, ended](const std::string& content) {
                if (Sha256(content) != asset.sha256) return ended("the content isn't what the manifest says");
                if (!base::Files::WritePath(Staged(path), content)) return ended("the file can't be written");
                done_ += asset.size;
                ended("");
            },
            ended);
        if (underWay_ == 0) return;  // answered at once: the calls inside went on
    }
    if (underWay_ > 0 || !waiting_.empty() || remoteText_.empty()) return;
    if (!failed_.empty()) return Tell(Code::Failed);
    Install();
}

void AssetsManager::Install() {
    bool written = base::Files::WritePath(Staged(manifestName), std::exchange(remoteText_, {}));
    if (written) {
        FinishInstallation(source_.storage);
        base::TheFiles().AddSearchPath(source_.storage, true);
        local_ = remote_;
        Tell(Code::Finished);
    } else {
        Tell(Code::Failed, {}, "the update can't be written");
    }
}

}  // namespace update
