// What another game server may do otherwise than this one: whatever the protocol leaves open, the other way round.
//
// MANNERS=all, or some of the names below with commas between, before a test program, tools/run or ./play; a test sets
// `server.manners`. docs/server.md tells what each means.
#pragma once
#include <deque>
#include <map>
#include <set>
#include <string>

#include "native/netmsg.h"

namespace dev {

class Manners {
  public:
    explicit Manners(const std::string& names = "");  // an unknown one throws
    static Manners OfEnvironment();
    bool Has(const std::string& name) const { return names_.contains(name); }
    bool Any() const { return !names_.empty(); }
    double late = 0.2;  // seconds, for "later"

    // Takes the answer to a request that only told something out of what goes out from `start` on.
    void Silence(const TqrNetMsg& request, std::string& outgoing, size_t start) const;

  private:
    std::set<std::string> names_;
};

// Brings one client what it is told, as the manners have it.
class Courier {
  public:
    // What goes out in this frame. `now` is the realm's time.
    std::string Carry(const Manners& manners, const std::string& told, int64_t now);
    bool HoldsBack() const { return !first_.empty() || !records_.empty(); }

  private:
    struct News;
    struct Held {
        double due;
        std::string frame;
    };
    void TakeRecords(const Manners& manners, const TqrNetMsg& sync, int64_t now);
    static void Hold(std::deque<Held>& held, const std::string& frame, double due);
    static void Release(std::deque<Held>& held, std::string& outgoing);
    void ReleaseRecords(std::string& outgoing);

    std::deque<Held> first_, records_;  // the first: those that a login begins with, also of the season
    std::map<std::string, std::map<int64_t, TqrNetMsg>> lasting_;  // rows as last told, of those that stay when they end
    std::string unasked_;  // records that wait until the client asks
    double restComes_ = 0;  // after the login
    int turn_ = 0;
};

}  // namespace dev
