// A stand-in for the channels' account web servers. It trusts what the test kit says about its user, directs
// clients to the game server and takes orders. Orders are saved before it replies.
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

    // For tests. SetNextReply() replaces the next reply to this path.
    void SetNextReply(const std::string& path, const std::string& page);
    std::vector<std::string> Requests(const std::string& path);  // the bodies of all requests to this path
    // A refused login; after type 0 the player can only retry or quit.
    static std::string RefusalPage(int type, const std::string& text);
    using Form = std::map<std::string, std::string>;
    // Asked before an order is confirmed; if unset, every order counts as paid.
    std::function<bool(const Form& order)> hasPaid;

  private:
    std::string Answer(const std::string& request);
    std::string Login(const std::string& path, Form form) const;
    std::string CreateOrder(Form form);
    std::string ConfirmOrder(Form form);
    std::string TakePayment(const std::string& notice);
    bool IsSigned(Form& form) const;
    // Runs `work` on the game thread and waits until the realm has been saved. Returns false if that failed.
    bool RunAndSave(std::function<void(dev::Realm& realm)> work);

    dev::Server& game_;
    const int gamePort_;
    const int64_t orderKey_;
    std::shared_ptr<char> alive_ = std::make_shared<char>();
    std::atomic<bool> ending_ = false;
    std::mutex mutex_;  // guards next_ and requests_
    std::map<std::string, std::string> next_;
    std::vector<std::pair<std::string, std::string>> requests_;
    WebServer server_;
};
