// Global rule constants that client and server share, merged from all files in "config/constants/". A feature
// has its own file there. Reading an unknown constant is an error.
#pragma once
#include <string>
#include <string_view>
#include <unordered_map>

#include "script/value.h"

class RuleConstants {
  public:
    static RuleConstants& Instance();

    double Number(std::string_view name);
    int64_t Int(std::string_view name) { return static_cast<int64_t>(Number(name)); }
    script::Table List(std::string_view name);
    const script::Table& All();  // for data scripts
    void Forget();

  private:
    script::Table all_;
    std::unordered_map<std::string, double> numbers_;
};

inline RuleConstants& LogicGlobalDef = RuleConstants::Instance();

// Status of a team: the low eight bits hold the state, the higher bits are flags.
enum TeamStatus : int {
    TEAM_STATUS_IDLE = 0,
    TEAM_STATUS_GATHER = 1,
    TEAM_STATUS_COMBAT = 3,
    TEAM_STATUS_RAID = 4,
    TEAM_STATUS_DEAD = 5,
    TEAM_STATUS_PATHBREAK = 6,
    TEAM_STATUS_NOTIDLE = 255,
    TEAM_STATUS_WAR = 258,
    TEAM_STATUS_LOCKSOLDIER = 512,
    TEAM_STATUS_STATIONED = 1024,
    TEAM_STATUS_WARDEAD = 2048,
    TEAM_STATUS_LOCKCHANGE = TEAM_STATUS_WARDEAD + 256,
    TEAM_STATUS_WARIDLEMASK = TEAM_STATUS_LOCKCHANGE + 255,
};
