// A channel's kit for development and tests. It has no screens of its own: every operation succeeds after a
// moment, and a floating text replaces what a real kit would show.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "native/platforminterface.h"
#include "script/value.h"

class TestKit final : public PlatformKit {
  public:
    explicit TestKit(std::string channel, std::string user = "player1");

    void Take(const TqrNetMsg& message) override;
    // Reports a status without a request, e.g. when the player logs out on the kit's own screens.
    void Report(int status, int lastOpt = 0, const std::string& error = {}, int curOpt = 0);
    static void SendText(int service, const std::string& text);

    std::string user;  // the next user to log in
    int logouts = 0;   // logouts reported so far, including restarts of the kit
    double answerSeconds = 0.1;
    std::string payAddress;               // address to which paid orders are reported; empty: none
    script::Table values;  // sent with every status report: the channel, its version, the user
    std::map<int, std::string> failures;  // by operation: the next one fails with this text
    struct Operation {
        int type;
        script::Table parameters;
    };
    std::vector<Operation> operations;  // all operations received
    // Set by a test that answers some operations itself, or leaves them unanswered: returns true for those.
    std::function<bool(const Operation& operation)> takes;
    const Operation* LastOperation(int type) const;

  private:
    void Answer(int operation, const script::Table& parameters);
    void Login(const script::Table& parameters);
    void Pay(const script::Table& parameters);
    void Exit();

    int status_ = 1;  // 1 not initialised, 2 logged out, 3 logged in
    double exitAsked_ = -10;
};
