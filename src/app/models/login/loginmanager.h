// The only connection to the game server, and the login on it.
//
// Connect, then Login. When the player's first records have arrived, they replace the old ones, sending is
// unlocked, and the first scene is entered.
//
// A lost connection is restored silently. The player is asked instead
// - if the connection is lost before a login has been accepted,
// - if three connections were lost within a minute,
// - if the server falls silent during the login.
#pragma once
#include <deque>

#include "message/session.h"
#include "rules/managers.h"

class TqrNetMsg;

enum class ConnectStatus { Sta_Disconnect, Sta_Conneting, Sta_ConnetSucc, Sta_WaitLogin, Sta_Normal };

// The stages of the login, which all login screens watch ("platformInfo").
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
    void Connect() {  // connects to the last address, even if this was just requested
        connectDirtyTime_ = 0;
        Connect(ipAddr, port);
    }
    void Login(const std::string& account, const std::string& password, int64_t serviceKey = 0);
    void DoDisConnect();
    // The scene in which the game continues, depending on the player's records.
    std::string GetFirstScene();
    // Enters the first scene, or the city if the first scene can't be created. Calls `done` before it enters
    // the scene; with `useDoor`, while the doors of the transition are closed.
    void Reset(bool useDoor = false, bool useSwap = false, Kept<void()> done = nullptr);
    bool DoReturnToLoginScene(bool logout = false);  // false if it is already shown
    void ReportBug(const std::string& text);

    int loginSta = Sta_PlatBeforeInit;
    void SetLoginSta(int stage);  // also notifies the screens
    ConnectStatus connectStatus = ConnectStatus::Sta_Disconnect;
    std::string ipAddr;
    int port = 0;
    bool lockReset = false;  // if true, Reset does nothing: a screen enters the first scene itself
    int64_t cltVersion = 0;
    const std::string& account() const { return account_; }

    // Scripts also find the functions of ChannelManager here.
    const script::Methods* ScriptMethods() const override;

  private:
    void OnConnect(const TqrNetMsg& message);
    void OnDisConnect();
    void OnLogin(const push::MsgTpChannelLogin& login);
    void OnError(const push::Error& error);
    void OnMsgError(const push::MsgError& refusal);
    void OnNewClientVersion(const push::Base_ClientVersion& newest);
    void OnLoginRefused(int64_t result, int64_t extra);
    void WaitForRecords();
    void FinishLogin();
    void Close();
    void ForgetLostConnections();
    void StartSilenceCheck();
    void LeaveSilentServer();
    void WaitForRemainingRecords(bool isBack);
    void StopWaiting();

    // Asks a question that the player must answer before going on.
    void AskPlayer(const std::string& text, Kept<void()> answered, const std::string& title = {});
    std::shared_ptr<char> question_;  // exists until the question is answered or dropped

    std::string account_, password_;
    int64_t serviceKey_ = 0, sessionId_ = 0;
    bool haveAccount_ = false;
    int reconnectTimes_ = 0;
    double connectDirtyTime_ = 0;
    uint64_t poll_ = 0, silence_ = 0, rest_ = 0;
    std::vector<double> times_;  // processor time at the five stages of a login
    std::deque<double> losses_;  // times at which the last connections were lost
};
