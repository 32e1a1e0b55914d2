#include "rules/war/unionmgr.h"

#include <algorithm>

#include "rules/war/campaignmapmgr.h"

namespace {
const ManagerClass<UnionMgr> unionMgr{"campaignmap.unionmgr"};

RecordPtr OwnTeam() {
    RecordPtr profile = CampaignMapMgr::Profile();
    int64_t id = profile ? profile->Int("warCamUnionId") : 0;
    return id ? GetRecord("warcamunion", id) : nullptr;
}
}  // namespace

std::optional<UnionMgr::Team> UnionMgr::unionInfo() {
    RecordPtr team = OwnTeam();
    if (!team) return {};
    RecordList members = AllRecords("warcamunionplayer");
    std::stable_partition(members.begin(), members.end(), [&](const RecordPtr& member) {
        return member->dataId() == team->Int("leadUnionPlayerId");
    });
    return Team{team, members};
}

int64_t UnionMgr::findIdInUnion(int64_t playerId) {
    RecordPtr member = OneRecord("warcamunionplayer", {{"warPlayerId", playerId}});
    return member ? member->dataId() : 0;
}

bool UnionMgr::isLeader(int64_t memberId) {
    RecordPtr team = OwnTeam();
    return team && memberId && team->Int("leadUnionPlayerId") == memberId;
}

bool UnionMgr::IsDot() {
    RecordPtr team = OwnTeam();
    return team && isLeader(findIdInUnion(PlayerId())) &&
           team->Int("lastReadApplyTime") < team->Int("lastApplyTime");
}

const script::Methods* UnionMgr::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{{"MAX_MEMBER", script::Field<&UnionMgr::MAX_MEMBER>},
                                         {"unionInfo", Method<&UnionMgr::unionInfo>},
                                         {"findIdInUnion", script::OrNil<Method<&UnionMgr::findIdInUnion>>},
                                         {"isLeader",  // nil without a team
                                          Method<[](int64_t memberId) {
                                              return OwnTeam() ? std::optional(WarUnion().isLeader(memberId))
                                                               : std::nullopt;
                                          }>},
                                         {"IsDot", Method<&UnionMgr::IsDot>}};
    return &methods;
}
