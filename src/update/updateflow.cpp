#include "update/updateflow.h"

#include "app/controls/binding.h"
#include "app/controls/languages.h"
#include "app/models/login/savedlogin.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/http.h"
#include "engine/layout.h"
#include "engine/picture.h"
#include "native/platforminterface.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tables/settings.h"
#include "script/script.h"

using engine::TheEngine;

namespace update {
namespace {

const char* localManifest = "manifests/resource.manifest";
constexpr double tick = 0.1, retrySeconds = 2, lastLook = 0.2;

std::string UpdateFolder() { return base::TheFiles().WritablePath() + "qfz6update"; }

// In the last request the server's certificate wasn't valid on the device's date.
bool isCertificateDateWrong = false;

void Fetch(const std::string& address, int64_t maximumSize, AssetsManager::ProgressHandler arriving,
           AssetsManager::ReplyHandler answer) {
    engine::SendHttp({.address = address,
                      .keepsConnection = true,
                      .maximumBytes = maximumSize,
                      .progress = std::move(arriving)},
                     [answer = std::move(answer)](const engine::HttpReply& reply) {
                         isCertificateDateWrong = reply.isCertificateDateWrong;
                         if (reply.Ok())
                             answer(reply.body, "");
                         else
                             answer(std::nullopt, reply.error.empty()
                                                      ? base::Format("status %d", reply.status)
                                                      : reply.error);
                     });
}

void SaveClientVersion(double version) {
    SetLoginParams({{"cltVersion", base::KeyValue{base::NumberText(version), false}}});
}

void Quit() { TheEngine().ending = true; }

// Drops everything that was read from files, since the update may have replaced them.
void ClearFileCaches() {
    base::TheFiles().ForgetFoundPaths();
    engine::ForgetLayouts();
    ForgetConfigs();
    LogicGlobalDef.Forget();
    script::Reset();
    LoadSettings();
}

std::string RoundDown(double value, int decimals) {
    double unit = std::pow(10, decimals);
    return base::Format(decimals == 1 ? "%.1f" : "%.2f", std::floor(value * unit) / unit);
}

}  // namespace

std::string SizeText(int64_t bytes) {
    auto size = static_cast<double>(bytes);
    constexpr double mega = 1048576;
    if (size >= 10 * mega) return RoundDown(size / mega, 1) + "M";
    if (size >= mega) return RoundDown(size / mega, 2) + "M";
    return bytes > 0 ? RoundDown(size / 1024, 1) + "K" : "0K";
}

void UpdateFlow::Start(std::function<void()> startGame) {
    if (SettingText("UPDATE_ADDRESS").empty()) {
        if (const std::string version = PackagedVersion(); !version.empty())
            SaveClientVersion(Version(version).minor);
        return startGame();
    }
    static std::unique_ptr<UpdateFlow> flow;
    auto finish = [startGame = std::move(startGame)] {
        flow = nullptr;
        ClearFileCaches();
        startGame();
    };
    // An error here may be caused by downloaded files: they are removed, and the update starts once more.
    for (int attempt = 0; attempt < 2; ++attempt) {
        try {
            auto assets = std::make_unique<AssetsManager>(
                AssetsManager::Source{localManifest, UpdateFolder(), SettingText("UPDATE_ADDRESS"),
                                      SettingText("UPDATE_PUBLIC_KEY"), Fetch});
            DefaultLanguage();
            localization.InitLanguage();
            InstallViewBinding();
            flow = std::make_unique<UpdateFlow>(std::move(assets), finish);
            return;
        } catch (const std::exception& error) {
            printInfo("the update can't start: %s", error.what());
            AssetsManager::RemoveInstalledUpdate(UpdateFolder());
        }
    }
    printInfo("############### app is wrong #################");
    finish();
}

std::string UpdateFlow::PackagedVersion() { return AssetsManager::VersionOf(localManifest); }

UpdateFlow::UpdateFlow(std::unique_ptr<AssetsManager> assets, std::function<void()> startGame)
    : startGame_(std::move(startGame)), assets_(std::move(assets)) {
    timer_ = TheEngine().scheduler.Every(tick, [this](double elapsed) { Tick(elapsed); });
}

UpdateFlow::~UpdateFlow() { TheEngine().scheduler.Cancel(timer_); }

void UpdateFlow::Begin() {
    script::SetGlobal("G_PARAM", script::Table::New());
    assets_->listener = [this](const Event& event) { HandleEvent(event); };
    if (!assets_->IsLocalLoaded()) return HandleCode(Code::NoLocalManifest);
    scene_.SetVersion(GetDesc("v{1}", assets_->LocalVersion()));
    clientVersion_ = Version(assets_->LocalVersion()).minor;
    assets_->Check();
}

void UpdateFlow::HandleEvent(const Event& event) {
    switch (event.code) {
        case Code::NewVersionFound: return CompareVersions();
        case Code::AssetUpdated: return printInfo("updated %s", event.asset);
        case Code::AssetError: return printInfo("asset %s: %s", event.asset, event.message);
        case Code::Progress:
            if (event.asset == "@version") {
                scene_.SetDescription(GetDesc("正在检查游戏版本……"));
            } else if (event.asset == "@manifest") {
                scene_.SetDescription(GetDesc("正在更新版本信息……"));
            } else {
                scene_.SetDescription(GetDesc("正在下载更新  {1}/{2}", SizeText(assets_->DownloadedSize()),
                                              SizeText(assets_->TotalSize())));
            }
            return scene_.SetPercent(event.percent);
        default:
            if (!event.message.empty()) printInfo("update: %s", event.message);
            events_.push_back(event.code);
    }
}

void UpdateFlow::HandleCode(Code code) {
    switch (code) {
        case Code::NoLocalManifest: return scene_.Alert(GetDesc("游戏程序遭遇破坏，请重新下载安装包"), Quit);
        case Code::ManifestDownloadFailed:
        case Code::ManifestParseFailed: return TryAgain();
        case Code::AlreadyUpToDate: return FinishUpdate();
        // The local version has changed, and may even be newer than the version that was compared.
        case Code::Finished:
            if (!MayInstallOlderVersion()) clientVersion_ = Version(assets_->LocalVersion()).minor;
            engine::ThePictures().Forget();
            return FinishUpdate();
        case Code::Failed:
            printInfo("Update failed.");
            if (assets_->WriteError()) return HandleWriteError(assets_->WriteError());
            if (std::exchange(downloaded_, assets_->DownloadedSize()) != assets_->DownloadedSize())
                retries_ = mostRetries;
            return TryAgain();
        case Code::Busy: untilRetry_ = retrySeconds; return scene_.SetDescription(GetDesc("正在下载更新……"));
        default: return;
    }
}

void UpdateFlow::HandleWriteError(std::error_code cause) {
    const bool isFull = cause == std::errc::no_space_on_device || cause == std::errc::file_too_large ||
                        cause.value() == EDQUOT;
    if (isFull)
        return scene_.Alert(
            GetDesc("存储空间不足，请清理后重试"), [this] { Retry(); }, nullptr, GetDesc("重试"));
    // The player can't fix this error within the game, so the game starts with the installed version.
    scene_.Alert(
        GetDesc("无法保存更新（{1}），将以当前版本进入游戏", cause.message()),
        [this] { EnterGame(Version(assets_->LocalVersion()).minor); }, nullptr, GetDesc("进入游戏"));
}

void UpdateFlow::CompareVersions() {
    const std::string &localText = assets_->LocalVersion(), &remoteText = assets_->RemoteVersion();
    Version local(localText), remote(remoteText);
    if (local.major != remote.major)
        return scene_.Alert(GetDesc("游戏程序已更新({1}-{2})，请重新下载安装包", local.major, remote.major),
                            Quit);
    if (!MayInstallOlderVersion() && local.minor > remote.minor) return FinishUpdate();
    scene_.SetVersion(GetDesc(MayInstallOlderVersion() ? "v{1}${2}" : "v{1}@{2}", localText, remoteText));
    Download();
}

bool UpdateFlow::MayInstallOlderVersion() const {
    return assets_->ReplacedVersions().find(Version(assets_->LocalVersion()).major) != std::string::npos;
}

void UpdateFlow::Download() {
    if (isAgreed_ || IPlatformInterface::getInstance().GetNetWorkStatus() == "WIFI") return assets_->Update();
    const auto agree = [this] {
        isAgreed_ = true;
        assets_->Update();
    };
    scene_.Alert(GetDesc("游戏需要更新，当前并非WIFI网络环境，确定需要继续吗？"), agree, Quit, {},
                 GetDesc("退出"));
}

void UpdateFlow::TryAgain() {
    if (isCertificateDateWrong)
        return scene_.Alert(
            GetDesc("无法验证服务器。请检查设备的日期和时间；若无误，请稍后重试"), [this] { Retry(); },
            nullptr, GetDesc("重试"));
    if (retries_ > 0) {
        --retries_;
        untilRetry_ = retrySeconds;
        return scene_.SetDescription(GetDesc("无法链接服务器，正在重新尝试……{1}", retries_));
    }
    scene_.Alert(
        GetDesc("无法链接服务器，请检查您的网络设置，或尝试重新链接") +
            IPlatformInterface::getInstance().GetNetWorkStatus(),
        [this] { Retry(); }, nullptr, GetDesc("重试"));
}

// Checks again: another version may have been released, or the one to be installed may have been withdrawn.
void UpdateFlow::Retry() { assets_->Check(); }

void UpdateFlow::FinishUpdate() {
    scene_.SetDescription(GetDesc("更新完成"));
    scene_.SetPercent(100);
    EnterGame(clientVersion_);
}

void UpdateFlow::EnterGame(double version) {
    complete_ = true;
    SaveClientVersion(version);
}

void UpdateFlow::Tick(double elapsed) {
    if (!begun_ && scene_.IsReady()) {
        begun_ = true;
        Begin();
    }
    for (Code code : std::exchange(events_, {})) HandleCode(code);
    if (untilRetry_ > 0 && (untilRetry_ -= elapsed) <= 0) Retry();
    if (!complete_ || scene_.IsTouched()) {
        untilStart_ = -1;  // a finger on the screen delays the start
    } else if (untilStart_ < 0) {
        untilStart_ = lastLook;
    } else if ((untilStart_ -= elapsed) <= 0) {
        auto start = startGame_;
        start();  // destroys this object
    }
}

}  // namespace update
