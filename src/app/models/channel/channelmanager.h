// The channel's part of the login. The channel's kit logs the player in, the account web server exchanges
// this for the game server's address and credentials, and LoginManager continues from there. Also handles
// purchases, and reports about the player's role.
//
// The kit reports its status (PlatSta 1 to 3). Each change of the status continues the login.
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
    // Whether the game uses a channel's kit. Without one, the developer login is used, and the functions
    // below do nothing.
    bool IsUsePlatform();
    // Must be called before the first IsUsePlatform. A test server needs no kit.
    void SetUsePlatform(bool use) { usePlatform_ = use; }

    // Requests an operation from the kit. If the kit is busy, operations that the login needs are sent
    // afterwards, and all others are dropped.
    void DoPlatformOpt(int operation, const script::Table& parameters = script::Table::New());
    // Sends an operation to the kit at once, even if the kit is busy.
    void SendPlatformMsg(int operation, const script::Table& parameters);

    struct PlatformInfo {
        int status = 0, curOpt = 0, lastOpt = 0;
        std::string lastErr;
        script::Table params = script::Table::New();  // all values sent by the kit and the web login
    } platformInfo;
    void SavePlatParam(const script::Table& values);
    std::string PlatformParam(const char* name) const { return platformInfo.params.Text(name); }
    std::string ChannelName() const {
        return PlatformParam("platName");
    }  // selects the row of the settings' channel tables
    script::Value ChannelSetting(const char* table) const;
    // Returns the setting; if it is missing, this is reported once.
    static script::Value GetRequiredSetting(const char* name);
    // Whether the channel uses the account web server that the setting names.
    bool UsesAccountServer(const char* hostSetting) const;

    // Called when the game returns to the login scene. The kit's next operation (a login, or a logout if
    // `logout` is set) begins when that scene is shown: see OnLoginSceneShown.
    void OnReturnToLogin(bool logout) { loginInit_ = logout; }
    void OnLoginSceneShown();
    bool CanLogOut() const { return platformInfo.params.Int("platSupport") & 1; }
    bool IsLoggingOut() const { return runningLogin_ == OptTp_Logout; }
    void LogOut();
    void LoginAgain();  // called when the credentials from the web login have expired

    void Payment(const script::Table& purchase);
    bool PreparePayment();  // true if the kit's reply continues the purchase
    static bool IsFullyLoggedIn();  // logged in, with all records
    // Whether a purchase still has to be reported to the game server, on channels
    // where only the game does this.
    static bool HasUnreportedPurchases();
    // Whether the player has ordered this product, and neither the purchase nor the store's refusal has
    // arrived.
    bool IsPurchasePending(int64_t product) const;
    void SendWebLogin();
    // Asks a question again on the next scene if it disappears with its scene.
    void AskUntilAnswered(const ViewPtr& question);

    bool isExamine = false;  // a store is reviewing this build: social functions and gift codes are hidden
    AccountArea area;
    int backKeys = 0;  // presses of the back key in this run

    void ResetForTests();  // restores the state before the kit's first message, for tests

  private:
    void RegisterKitMessages();
    void OnKitStatus(const TqrNetMsg& message);
    void OnKitEvent(const std::string& word);
    // The operation that keeps the kit busy, or 0. Payments don't count: some stores never report their end.
    int RunningOperation() const;
    bool OfferRetry();
    void ContinueAfterStatus(int former);
    void PrepareNextLogin(bool hasLoggedOut);
    void GiveUpLogout();  // for kits that can't log out: the next login begins without a logout
    void RunReviewScripts();
    bool RequestInitParameters(script::Table parameters);
    bool AskLoginMethod(script::Table parameters);
    void OnWebLogin(const engine::HttpReply& answer);
    void ForgetStorePurchase();
    void OnPaymentEnded();
    void ReportPurchases();
    void ReportPurchasesAgain();
    void MatchPaymentsToPurchases();

    std::optional<bool> usePlatform_;
    bool installed_ = false, scriptsDone_ = false;
    int curOpt_ = 0;  // the last operation sent, until the kit reports its end
    // An initialisation or login that the kit hasn't answered yet, whatever else it has reported.
    int unansweredOpt_ = 0;
    int runningLogin_ = 0;  // a running login or logout
    int postponedOpt_ = 0;  // an operation that the login needs, to be sent when the kit isn't busy any more
    std::optional<bool> loginInit_;  // waits for the login scene; true: log out
    script::Table initParameters_;
    int loginStyle_ = 0;  // the login method that the player has chosen
    int webLogins_ = 0;  // number of web login requests
    bool autoLogined_ = false, isSwitchAccount_ = false;
    bool isBuyerChecked_ = false;
    script::Table payInfo_;
    // Set if several purchases were in the store at once: its reports can't be
    // assigned to one of them any more.
    bool hadSeveral_ = false;
    std::vector<script::Table> ordered_;  // purchases of this run that the store hasn't refused
    PendingPayments pending_;
};

inline ChannelManager& Channel() { return GetManager<ChannelManager>(); }
