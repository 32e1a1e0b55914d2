// A stand-in for the channels' account web servers: believes what the test kit says about its user, sends him
// to the game server, and takes orders. An order that the kit reports as paid reaches `paid`.
#pragma once
#include <map>
#include <mutex>

#include "devserver/web/webserver.h"

class AccountServer {
  public:
    // Gets the player and the product, on the game thread.
    using Paid = std::function<void(int64_t player, int64_t product)>;
    AccountServer(int gamePort, int64_t orderKey, Paid paid, int port = 0);
    ~AccountServer();
    int Port() const { return server_.Port(); }
    std::string Address(const std::string& path) const { return server_.Address(path); }

    // For tests.
    void AnswerNext(const std::string& path, const std::string& page);  // instead of its own answer
    std::vector<std::string> Requests(const std::string& path);         // their bodies
    static std::string Refusal(int type, const std::string& text);      // of a login; type 0 is final

  private:
    using Form = std::map<std::string, std::string>;
    std::string Answer(const std::string& request);
    std::string Login(const std::string& path, Form form) const;
    std::string Order(Form form);
    std::string Confirm(Form form) const;
    void TakePayment(const std::string& text);
    bool IsSigned(Form& form) const;

    struct Bought {
        int64_t player, product;
    };
    const int gamePort_;
    const int64_t orderKey_;
    const Paid paid_;
    std::shared_ptr<char> alive_ = std::make_shared<char>();
    std::mutex mutex_;  // of what follows
    std::map<std::string, Bought> orders_;
    std::map<std::string, std::string> next_;
    std::vector<std::pair<std::string, std::string>> requests_;
    int lastOrder_ = 0;
    WebServer server_;
};
