// A stand-in for the channels' account web servers: believes what the test kit says about its user, sends him
// to the game server, and takes orders: whatever it answers about one is kept.
#pragma once
#include <atomic>
#include <map>
#include <mutex>

#include "devserver/server.h"
#include "devserver/web/webserver.h"

class AccountServer {
  public:
    explicit AccountServer(dev::Server& game, int port = 0);
    ~AccountServer();
    int Port() const { return server_.Port(); }
    std::string Address(const std::string& path) const { return server_.Address(path); }

    // For tests.
    void AnswerNext(const std::string& path, const std::string& page);  // instead of its own answer
    std::vector<std::string> Requests(const std::string& path);         // their bodies
    static std::string Refusal(int type, const std::string& text);      // of a login; type 0 is final
    using Form = std::map<std::string, std::string>;
    std::function<bool(const Form& order)> hasPaid;  // asked before an order is confirmed; none: he has

  private:
    std::string Answer(const std::string& request);
    std::string Login(const std::string& path, Form form) const;
    std::string Order(Form form);
    std::string Confirm(Form form);
    std::string TakePayment(const std::string& notice);
    bool IsSigned(Form& form) const;
    // Its work runs on the game thread; this one waits until the realm is kept. False when it failed.
    bool InGame(std::function<void(dev::Realm& realm)> work);

    dev::Server& game_;
    const int gamePort_;
    const int64_t orderKey_;
    std::shared_ptr<char> alive_ = std::make_shared<char>();
    std::atomic<bool> ending_ = false;
    std::mutex mutex_;  // of what follows
    std::map<std::string, std::string> next_;
    std::vector<std::pair<std::string, std::string>> requests_;
    WebServer server_;
};
