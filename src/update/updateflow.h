// The hot update, which runs before everything else: compares versions, downloads changed
// files and starts the game.
#pragma once
#include "update/assetsmanager.h"
#include "update/updatescene.h"

namespace update {

class UpdateFlow {
  public:
    // Runs the update, then `startGame`, once the update's objects are destroyed. Without the setting
    // UPDATE_ADDRESS, `startGame` runs at once.
    static void Start(std::function<void()> startGame);
    static std::string PackagedVersion();  // empty in a development build

    UpdateFlow(std::unique_ptr<AssetsManager> assets, std::function<void()> startGame);
    ~UpdateFlow();

  private:
    void Begin();
    void HandleEvent(const Event& event);
    void HandleCode(Code code);
    void CompareVersions();
    // True if the server's version replaces the local one even if the local minor version is higher.
    bool MayInstallOlderVersion() const;
    void Download();
    void HandleWriteError(std::error_code cause);
    void TryAgain();
    void Retry();
    void FinishUpdate();
    void EnterGame(double version);  // starts the game; `version` is sent with the login
    void Tick(double elapsed);

    std::function<void()> startGame_;
    UpdateScene scene_;
    std::unique_ptr<AssetsManager> assets_;
    std::vector<Code> events_;  // handled in the next tick
    double clientVersion_ = 0;
    bool begun_ = false, complete_ = false;
    bool isAgreed_ = false;  // the player has agreed to download over a mobile network
    static constexpr int mostRetries = 2;  // retries without progress before the player is asked
    int retries_ = mostRetries;
    int64_t downloaded_ = 0;
    double untilRetry_ = -1, untilStart_ = -1;
    uint64_t timer_ = 0;
};

std::string SizeText(int64_t bytes);  // "14.3M", "1.43M", "0.9K"

}  // namespace update
