// The hot update: the first thing that runs. It compares versions, downloads what changed and starts the game.
#pragma once
#include "update/assetsmanager.h"
#include "update/updatescene.h"

namespace update {

class UpdateFlow {
  public:
    // `startGame` runs once, with nothing of the update left. Without the setting UPDATE_ADDRESS it runs at once.
    static void Start(std::function<void()> startGame);
    static std::string PackagedVersion();  // empty beside the sources

    explicit UpdateFlow(std::function<void()> startGame);
    ~UpdateFlow();

  private:
    void Begin();
    void Take(const Event& event);
    void Handle(Code code);
    void CompareVersions();
    bool IsAccepted() const;  // the server's version, whatever the minors are
    void Download();
    void CantWrite(std::error_code cause);
    void TryAgain();
    void Retry();
    void Complete();
    void Enter(double version);  // as which the game logs in
    void Tick(double elapsed);

    std::function<void()> startGame_;
    UpdateScene scene_;
    std::unique_ptr<AssetsManager> assets_;
    std::vector<Code> events_;  // handled with the next tick
    double clientVersion_ = 0;
    bool begun_ = false, complete_ = false;
    bool isAgreed_ = false;  // to a download over a mobile network
    static constexpr int mostRetries = 2;  // without anything new, until the player is asked
    int retries_ = mostRetries;
    int64_t downloaded_ = 0;
    double untilRetry_ = -1, untilStart_ = -1;
    uint64_t timer_ = 0;
};

std::string SizeText(int64_t bytes);  // "14.3M", "1.43M", "0.9K"

}  // namespace update
