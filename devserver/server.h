// The development server: speaks the game's protocol over TCP on the loopback address, for development and tests.
//
// It runs on the game thread. Once per frame it processes what is due, reads requests and sends replies. The handlers of each feature are in a file
// of their own in devserver/features/:
//
//     const dev::OnRequest buy{[](dev::Lord& lord, const request::Item_UseItem& request) {
//         lord.FindOrThrow<record::item>({.dataId = request.itemId}).Add({.stack = -request.amount});
//     }};
//
// The changed records are sent after the function, and then the reply. The function returns the reply's values if it has any.
// An exception refuses the request: its text is sent to the player, and all changes are rolled back. See docs/server.md.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "devserver/worldfile.h"
#include "devserver/quirks.h"
#include "devserver/realm.h"
#include "message/session.h"

namespace dev {

// Handles a request without a description in data/messages/, and replies to it.
using Handler = void (*)(Lord&, const TqrNetMsg& request);
struct OnMessage {
    OnMessage(int tag, Handler handler);
};

// Work that a handler leaves for the time after its reply, for example to start a fight. It belongs to the same transaction.
using AfterReply = std::function<void()>;

struct OnRequest : OnMessage {
    template <class F>
    OnRequest(F handler) : OnRequest(handler, &F::operator()) {}

  private:
    template <class F, class Values, TypedRequest Request>
    OnRequest(F, Values (F::*)(Lord&, const Request&) const)
        : OnMessage(Request::messageTag, Handle<F, Values, Request>) {}
    template <class F, class Values, TypedRequest Request>
    OnRequest(F, Values (F::*)(Lord&, const Request&, AfterReply&) const)
        : OnMessage(Request::messageTag, Handle<F, Values, Request>) {}

    template <class F, class Values, TypedRequest Request>
    static void Handle(Lord& lord, const TqrNetMsg& message) {
        using Reply = typename Request::Reply;
        constexpr bool hasValues = !std::is_void_v<Reply> && !std::is_same_v<Reply, NoValues>;
        static_assert(hasValues ? std::is_same_v<Values, Reply> : std::is_void_v<Values>,
                      "the function must return the reply if it has values, and else nothing");
        AfterReply after;
        const auto handle = [&] {
            const auto request = Request::Read(message);
            if constexpr (std::invocable<F, Lord&, const Request&>)
                return F()(lord, request);
            else
                return F()(lord, request, after);
        };
        TqrNetMsg reply(message.Tag());
        if (Request::repliesWithText) reply.Write("");
        if constexpr (hasValues)
            ForEachValue(handle(), [&](const auto& value) { reply.Write(value); });
        else
            handle();
        if (!std::is_void_v<Reply>) lord.Send(reply);
        if (after) after();
    }
};

// Runs when a player has logged in, before the records are sent.
struct OnLogin {
    explicit OnLogin(void (*arrive)(Lord&));
};

// Runs when a player has left.
struct OnLogout {
    explicit OnLogout(void (*leave)(Lord&));
};

// Runs after the handler of each request, in the same transaction.
struct AfterEachRequest {
    explicit AfterEachRequest(void (*follow)(Lord&, int tag));
};

// Without this call, the server refuses the developer console's changes of records.
void LetConsoleModifyRecords();

class Server {
  public:
    // Port 0 chooses a free one; without a file nothing is saved.
    explicit Server(int port = 0, const std::string& worldPath = "");
    ~Server();
    int Port() const { return port_; }
    Realm realm;
    std::unique_ptr<WorldFile> worldFile;

    // Returns the lord of this account. Creates one if the account is new.
    Lord& FindOrCreateLord(const std::string& account);
    // Handles a request immediately, as if the lord's client had sent it. Returns "" or
    // the reason for the refusal.
    static std::string SendRequest(Lord& lord, const TqrNetMsg& request);
    static void HandleLogin(Lord& lord);  // runs what happens at every login

    // Switches for tests.
    void RefuseNext(int tag, const std::string& text) { refusals_[tag] = text; }
    void RefuseNextLogin(int result) { refusedLogin_ = result; }
    void DelayReply(int tag, double seconds) { delays_[tag] = seconds; }
    void DropConnections();
    void SilenceConnections();  // both directions go silent; clients notice it as they notice a dead socket
    void SetListening(bool on);  // off: new connections are refused
    void Broadcast(const TqrNetMsg& message);
    TqrNetMsg TimeMessage() const;  // the message that sets a client's clock
    Lord* FirstLord();  // the first lord who is logged in
    std::map<int, int> requests;  // number of received requests, by tag
    static std::vector<int> HandledTags();  // all tags that have a handler
    std::string password;  // if set, the only password that is accepted, for all accounts
    Quirks quirks = Quirks::FromEnvironment();
    bool HasDelayedMessages() const;  // true while the quirks hold back a message to a client

    // Waits until a client sends something, at most that many milliseconds. For the stand-alone program.
    void WaitForWork(int milliseconds);

  private:
    struct Client;
    void CompleteLogouts();  // for players who were online when the server was killed
    void Listen();
    void Run();
    void Receive(Client& client);
    void Reply(Client& client) const;
    static bool Send(Client& client);  // false if the connection is to be removed
    void NotifyWaitingClients();
    bool SaveRealm();  // saves the realm; if that fails, tells the clients why and returns false
    bool IsPasswordRight(const std::string& account, const std::string& secret);
    void HandleRequest(Client& client, const TqrNetMsg& request);
    void Login(Client& client, const request::MsgTpChannelLogin& request);
    static void RunHandler(Lord& lord, TqrNetMsg request);

    int listener_ = -1, port_ = 0;
    uint64_t timer_ = 0;
    double nextSave_ = 0, nextNotice_ = 0;
    std::vector<std::unique_ptr<Client>> clients_;
    Lord* FindByAccount(const std::string& account);
    std::map<int, std::string> refusals_;
    int refusedLogin_ = 0;
    std::map<int, double> delays_;
};

}  // namespace dev
