// The development server: the game's protocol over TCP on the loopback address, for playing while developing and for tests.
//
// It runs on the game thread: once a frame it runs what is due, takes what has come and answers. A feature's handlers stand in a
// file of their own below devserver/features/:
//
//     const dev::On buy{MSG_TAG::Item_UseItem, [](dev::Lord& lord, const TqrNetMsg& request) {
//         dev::Row& item = lord.Must("item", {{"dataId", request.ReadLLong()}});
//         item.Add("stack", -1);
//         lord.Reply(request, "");       // changed records go first, then the reply
//     }};
//
// An exception refuses the request with its text, and nothing has changed. docs/server.md tells the rest.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "devserver/keeper.h"
#include "devserver/manners.h"
#include "devserver/realm.h"
#include "native/netmsg.h"

namespace dev {

using Handler = void (*)(Lord&, const TqrNetMsg& request);
struct On {
    On(int tag, Handler handler);
};

// Runs when a world's file has been opened: what an earlier version left there in a state that can't go on.
struct OnOpening {
    explicit OnOpening(void (*mend)(Realm&));
};

// Runs when a player has logged in and before the records are sent.
struct OnLogin {
    explicit OnLogin(void (*arrive)(Lord&));
};

// Runs when he has gone.
struct OnLogout {
    explicit OnLogout(void (*leave)(Lord&));
};

// Runs after every request that was answered.
struct OnRequest {
    explicit OnRequest(void (*follow)(Lord&, int tag));
};

class Server {
  public:
    explicit Server(int port = 0, const std::string& keptIn = "");  // port 0: any free one; without a file nothing is kept
    ~Server();
    int Port() const { return port_; }
    Realm realm;
    std::unique_ptr<Keeper> keeper;

    // Who has this account; one that nobody has is a new lord's.
    Lord& LordOf(const std::string& account);
    // A request of a lord without a client, answered at once: "" or why not.
    static std::string Ask(Lord& lord, const TqrNetMsg& request);
    static void Arrive(Lord& lord);  // what happens whenever somebody logs in

    // Switches for tests.
    void RefuseNext(int tag, const std::string& text) { refusals_[tag] = text; }
    void RefuseNextLogin(int result) { refusedLogin_ = result; }
    void Delay(int tag, double seconds) { delays_[tag] = seconds; }
    void DropConnections();
    void CutLines();  // neither side hears the other any more; clients notice as they do with a socket
    void SetListening(bool on);  // off: connecting fails
    void Push(const TqrNetMsg& message);  // to every client
    TqrNetMsg Time() const;  // for a client's clock
    Lord* FirstLord();                    // of those who are logged in
    std::map<int, int> requests;  // how many of each tag came
    static std::vector<int> Answered();  // all tags that it knows
    std::string password;         // empty: every password is right
    Manners manners = Manners::OfEnvironment();
    bool HoldsBack() const;  // something that a client will be told

    // Waits up to some milliseconds for something to do. For the stand-alone program.
    void WaitForWork(int milliseconds);

  private:
    struct Client;
    void Listen();
    void Run();
    void Receive(Client& client);
    void Reply(Client& client) const;
    static bool Send(Client& client);  // false when he has gone
    void TellWhoWaits();
    bool IsKept();  // all that has happened; who waits for that is told why
    bool IsRight(const std::string& account, const std::string& secret);
    void Take(Client& client, const TqrNetMsg& request);
    void Login(Client& client, const TqrNetMsg& request);
    static void Answer(Lord& lord, TqrNetMsg request);

    int listener_ = -1, port_ = 0;
    uint64_t timer_ = 0;
    double nextSave_ = 0, nextNotice_ = 0;
    std::vector<std::unique_ptr<Client>> clients_;
    Lord* Known(const std::string& account);
    std::map<int, std::string> refusals_;
    int refusedLogin_ = 0;
    std::map<int, double> delays_;
};

}  // namespace dev
