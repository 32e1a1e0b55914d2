// The player's war team: members who enter the same season fight for the same country.
#pragma once
#include <optional>

#include "rules/records/records.h"

class UnionMgr final : public ManagerBase {
  public:
    static constexpr int MAX_MEMBER = 2;

    struct Team {
        RecordPtr record;    // "warcamunion"
        RecordList members;  // "warcamunionplayer", the leader first
        operator script::Results() const { return {record, script::Give(members).first}; }
    };
    std::optional<Team> unionInfo();
    int64_t findIdInUnion(int64_t playerId);  // of his member record; 0: he is none
    bool isLeader(int64_t memberId);
    bool IsDot();  // he leads the team and hasn't read the newest application

    const script::Methods* ScriptMethods() const override;
};

inline UnionMgr& WarUnion() { return GetManager<UnionMgr>(); }
