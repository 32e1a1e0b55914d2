// A channel's kit for development and tests. It has no screens of its own: whatever it is asked for succeeds
// after a moment, and what a real kit would show is told to the player in a line.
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
    // On its own, as when the player logs out in the kit's own screens.
    void Report(int status, int lastOpt = 0, const std::string& error = {}, int curOpt = 0);
    static void Tell(int service, const std::string& text);

    std::string user;  // who logs in next
    int logouts = 0;   // of which it has told; a new start is one, too
    double answerSeconds = 0.1;
    std::string payAddress;               // where it says that an order is paid; empty: it doesn't
    script::Table values;  // told with every status report: the channel, its version, the user
    std::map<int, std::string> failures;  // the next operation of a kind ends with this text
    struct Operation {
        int type;
        script::Table parameters;
    };
    std::vector<Operation> operations;  // all that came
    std::function<bool(const Operation& operation)> takes;  // true: a test answers it, or nobody
    const Operation* Last(int type) const;

  private:
    void Answer(int operation, const script::Table& parameters);
    void Login(const script::Table& parameters);
    void Pay(const script::Table& parameters);
    void Exit();

    int status_ = 1;  // 1 not initialised, 2 nobody is logged in, 3 somebody is
    double exitAsked_ = -10;
};
