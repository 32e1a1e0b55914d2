// The one connection to the game server, and the login on it.
//
// Connect, then Login; once the player's first records are in, they replace the old ones, sending is unlocked
// and the first scene is entered. After each accepted login one lost connection is mended silently; the next
// one asks the player, and so do the third within a minute and a server that falls silent during the login.
#pragma once
#include <deque>

#include "rules/managers.h"

class TqrNetMsg;

enum class ConnectStatus { Sta_Disconnect, Sta_Conneting, Sta_ConnetSucc, Sta_WaitLogin, Sta_Normal };

// The login's stages, which all login screens watch ("platformInfo").
enum PlatSta : int {
    Sta_PlatBeforeInit = 1,
    Sta_PlatBeforeLogin,
    Sta_PlatLogined,
    Sta_LsAllocate,
    Sta_LsDoLogin,
    Sta_LsLogined,
    Sta_LoginComplete,
};

class LoginManager : public ManagerBase {
  public:
    void init() override;

    void Connect(const std::string& ip, int port);
    void Connect() {  // where it was last, and always anew
        connectDirtyTime_ = 0;
        Connect(ipAddr, port);
    }
    void Login(const std::string& account, const std::string& password, int64_t serviceKey = 0);
    void DoDisConnect();
    // The scene with which the game goes on, by the player's records.
    std::string GetFirstScene();
    // Enters it, or the city when it can't be made; `done` runs once before, while the doors are closed.
    void Reset(bool useDoor = false, bool useSwap = false, std::function<void()> done = nullptr);
    bool DoReturnToLoginScene(bool logout = false);  // false when it shows already
    void ReportBug(const std::string& text);

    int loginSta = Sta_PlatBeforeInit;
    void SetLoginSta(int stage);  // and tells the screens
    ConnectStatus connectStatus = ConnectStatus::Sta_Disconnect;
    std::string ipAddr;
    int port = 0;
    bool lockReset = false;  // a screen loads the first scene and enters it itself
    int64_t cltVersion = 0;
    const std::string& account() const { return account_; }

    // Data texts find the channel half (ChannelManager) here too.
    const script::Methods* ScriptMethods() const override;

  private:
    void OnConnect(const TqrNetMsg& message);
    void OnDisConnect();
    void OnLogin(const TqrNetMsg& message);
    void OnError(const TqrNetMsg& message);
    void OnMsgError(const TqrNetMsg& message);
    void OnNewClientVersion(const TqrNetMsg& message);
    void Refused(int result, int64_t extra);
    void WaitForRecords();
    void Finish();
    void Close();
    void Forget();
    void WatchSilence();
    void LeaveSilentServer();
    void WaitForRest(bool isBack);
    void StopWaiting();

    // What the player must answer before he can go on.
    void Ask(const std::string& text, std::function<void()> answered, const std::string& title = {});
    std::shared_ptr<char> question_;  // lives until it is answered or forgotten

    std::string account_, password_;
    int64_t serviceKey_ = 0, sessionId_ = 0;
    bool haveAccount_ = false;
    int reconnectTimes_ = 0;
    int logins_ = 0;  // that were asked for since one has come to its end
    double connectDirtyTime_ = 0;
    uint64_t poll_ = 0, silence_ = 0, rest_ = 0;
    std::vector<double> times_;  // of the login's five moments
    std::deque<double> losses_;  // of the last connections
};
