// Alternative behaviour of this server, for tests: where the protocol leaves something open, another game
// server may choose differently.
//
// Set QUIRKS=all or a comma-separated list of names before a test program, tools/run or ./play, or
// `server.quirks` in a test. See docs/server.md.
#pragma once
#include <deque>
#include <map>
#include <set>
#include <string>

#include "native/netmsg.h"

namespace dev {

class Quirks {
  public:
    explicit Quirks(const std::string& names = "");  // throws if a name is unknown
    static Quirks FromEnvironment();
    bool Has(const std::string& name) const { return names_.contains(name); }
    bool Any() const { return !names_.empty(); }
    double late = 0.2;  // delay in seconds for "later"

    // For "silent": removes the reply to a request that only reports something. Searches
    // `outgoing` from `start` on.
    void RemoveReply(const TqrNetMsg& request, std::string& outgoing, size_t start) const;

  private:
    std::set<std::string> names_;
};

// Delivers the server's messages to one client in the order and with the delays that the quirks define.
class DelayQueue {
  public:
    // Takes the server's new messages (`told`) and returns the bytes to send in this frame.
    // `now` is the realm's time.
    std::string QueueAndRelease(const Quirks& quirks, const std::string& told, int64_t now);
    bool HasDelayedMessages() const { return !first_.empty() || !records_.empty(); }

  private:
    struct News;
    struct DelayedFrame {
        double due;
        std::string frame;
    };
    void TakeRecords(const Quirks& quirks, const TqrNetMsg& sync, int64_t now);
    static void Hold(std::deque<DelayedFrame>& held, const std::string& frame, double due);
    static void Release(std::deque<DelayedFrame>& held, std::string& outgoing);
    void ReleaseRecords(std::string& outgoing);

    // `first_`: the records that are sent first after a login, including those of the season.
    std::deque<DelayedFrame> first_, records_;
    // For "past": the last values sent of rows that stay after their end.
    std::map<std::string, std::map<int64_t, TqrNetMsg>> lasting_;
    std::string unasked_;  // for "asked": records that are held back until the client asks for them
    double restComes_ = 0;  // when the remaining records are sent after a login
    int turn_ = 0;
};

}  // namespace dev
