#include "rules/war/unionmgr.h"

#include <algorithm>

#include "record/player.h"
#include "record/season.h"
#include "rules/war/campaignmapmgr.h"

namespace {
const ManagerClass<UnionMgr> unionMgr{"campaignmap.unionmgr"};

PtrTo<record::warcamunion> OwnTeam() {
    auto profile = CampaignMapMgr::Profile();
    int64_t id = profile ? profile->warCamUnionId() : 0;
    return id ? GetRecord<record::warcamunion>(id) : nullptr;
}
}  // namespace

std::optional<UnionMgr::Team> UnionMgr::unionInfo() {
    auto team = OwnTeam();
    if (!team) return {};
    auto members = AllRecords<record::warcamunionplayer>();
    std::stable_partition(members.begin(), members.end(),
                          [&](const auto& member) { return member->dataId() == team->leadUnionPlayerId(); });
    return Team{team, members};
}

int64_t UnionMgr::findIdInUnion(int64_t playerId) {
    auto member = OneRecord<record::warcamunionplayer>({.warPlayerId = playerId});
    return member ? member->dataId() : 0;
}

bool UnionMgr::isLeader(int64_t memberId) {
    auto team = OwnTeam();
    return team && memberId && team->leadUnionPlayerId() == memberId;
}

bool UnionMgr::IsDot() {
    auto team = OwnTeam();
    return team && isLeader(findIdInUnion(PlayerId())) && team->lastReadApplyTime() < team->lastApplyTime();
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
