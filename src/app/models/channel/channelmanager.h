// The channel half of the login. The channel's kit logs the player in, the account web server turns that into
// the game server's address and credentials, and LoginManager goes on from there. Also: orders, and reports
// about the player's role.
//
// The kit tells its status (PlatSta 1 to 3); each new one moves the login on by itself.
#pragma once
#include <optional>

#include "app/models/channel/accountarea.h"
#include "app/models/channel/pendingpayments.h"
#include "app/models/login/loginmanager.h"
#include "native/platforminterface.h"
#include "packages/mvc/viewbase.h"

namespace engine {
struct HttpReply;
}

class ChannelManager final : public ManagerBase {
  public:
    // False without a kit: then the developer login is there, and nothing below does anything.
    bool IsUsePlatform();
    void SetUsePlatform(bool use) {
        usePlatform_ = use;
    }  // before the first question: a test server needs no kit

    // Asks the kit for an operation. While it is busy the call is dropped, but what the login needs follows then.
    void DoPlatformOpt(int operation, const script::Table& parameters = script::Table::New());
    void SendPlatformMsg(int operation, const script::Table& parameters);  // at once, whatever the kit does

    struct PlatformInfo {
        int status = 0, curOpt = 0, lastOpt = 0;
        std::string lastErr;
        script::Table params = script::Table::New();  // all that the kit and the web login told
    } platformInfo;
    void SavePlatParam(const script::Table& values);
    std::string Param(const char* name) const { return platformInfo.params.Text(name); }
    std::string Key() const { return Param("platName"); }  // selects the row of the settings' channel tables
    script::Value Row(const char* table) const;
    static script::Value NeedSetting(const char* name);  // one that the settings file lacks is told once
    bool IsOn(const char* hostSetting) const;  // the account web server that this setting names

    // The way back to the login scene: what to do is decided when it begins and done when the scene shows.
    void LeaveForLogin(bool logout) { loginInit_ = logout; }
    void LoginSceneShows();
    bool CanLogOut() const { return platformInfo.params.Int("platSupport") & 1; }
    bool IsLoggingOut() const { return curOpting_ == OptTp_Logout; }
    void LogOut();
    void LoginAgain();  // what the web login gave has expired

    void Payment(const script::Table& purchase);
    bool PreparePayment();  // true when the kit's answer continues the purchase
    static bool IsIn();  // with all his records
    static bool IsPaying();  // until the game server knows of it, where it learns that from the game
    bool IsOnItsWay(int64_t product) const;  // the store says that he has paid, and nothing has come
    void SendWebLogin();
    void AskUntilAnswered(const ViewPtr& question);  // whoever goes elsewhere is asked there

    bool isExamine = false;  // a shop reviews this build: social functions and gift codes are hidden
    AccountArea area;
    int backKeys = 0;  // pressed in this run

    void Restart();  // as before the kit's first word, for tests

  private:
    void Install();
    void OnStatus(const TqrNetMsg& message);
    void OnEvent(const std::string& word);
    bool ShowFailure();
    void FollowStatus(int former);
    void EnterBeforeLogin(bool hasLoggedOut);
    void GiveUpLogout();  // the kit can't log out: the next login begins without it
    void RunReviewScripts();
    bool AskInitParameters(script::Table parameters);
    bool AskLoginMethod(script::Table parameters);
    void OnWebLogin(const engine::HttpReply& answer);
    void LeaveStore();
    void AfterPayment();
    void TellPurchases();
    void TellPurchasesAgain();
    void FollowPayments();

    std::optional<bool> usePlatform_;
    bool installed_ = false, scriptsDone_ = false;
    int curOpt_ = 0;  // the last operation that was sent, until the kit says that it has ended
    int asked_ = 0;  // a start or login that the kit hasn't answered yet, whatever it has told of meanwhile
    int curOpting_ = 0;  // a login or logout under way
    int held_ = 0;  // what the login needs, once the kit has ended what it is at
    std::optional<bool> loginInit_;  // waits for the login scene; true: log out
    script::Table initParameters_;
    int loginStyle_ = 0;  // chosen in a picker
    int webLogins_ = 0;  // that were asked for
    bool autoLogined_ = false, isSwitchAccount_ = false;
    bool isBuyerChecked_ = false;
    script::Table payInfo_;
    bool hadSeveral_ = false;  // in the store at once: nobody knows any more of which one it speaks
    std::vector<script::Table> paid_;  // purchases of this run
    PendingPayments pending_;
};

inline ChannelManager& Channel() { return GetManager<ChannelManager>(); }
