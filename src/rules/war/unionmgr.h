// The player's war team. Members who enter the same season fight for the same country.
#pragma once
#include <optional>

#include "record/season.h"
#include "rules/records/records.h"

class UnionMgr final : public ManagerBase {
  public:
    static constexpr int MAX_MEMBER = 2;

    struct Team {
        PtrTo<record::warcamunion> record;
        PtrsTo<record::warcamunionplayer> members;  // the leader first
        operator script::Results() const { return {record, script::ToScript(members).first}; }
    };
    std::optional<Team> unionInfo();
    // dataId of the player's member record; 0 if they aren't a member.
    int64_t findIdInUnion(int64_t playerId);
    bool isLeader(int64_t memberId);
    bool IsDot();  // true if the player leads the team and hasn't read the latest application

    const script::Methods* ScriptMethods() const override;
};

inline UnionMgr& WarUnion() { return GetManager<UnionMgr>(); }
