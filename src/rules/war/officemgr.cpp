#include "rules/war/officemgr.h"

#include <algorithm>

#include "rules/army/combatteammgr.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"

namespace {
const ManagerClass<OfficeMgr> officeMgr{"campaignmap.officemgr"};

RecordPtr PostOf(int64_t playerId) { return OneRecord("warCountryServant", {{"warPlayerId", playerId}}); }
}  // namespace

std::map<int64_t, RecordPtr> OfficeMgr::getOfficerMap() {
    std::map<int64_t, RecordPtr> officers;
    for (const RecordPtr& servant : AllRecords("warCountryServant"))
        officers[servant->Int("tmplId")] = servant;
    return officers;
}

RecordPtr OfficeMgr::getSelfOffice() { return PostOf(PlayerId()); }

bool OfficeMgr::IsKing() {
    RecordPtr own = getSelfOffice();
    return own && own->Int("tmplId") == King;
}

script::Table OfficeMgr::getPlayerOfficeTmpl(int64_t playerId) {
    RecordPtr servant = PostOf(playerId);
    return servant ? getOfficeTmpl(servant->Int("tmplId")) : nullptr;
}

bool OfficeMgr::SelfInApplyList() {
    return OneRecord("warCountryServantApply", {{"warPlayerId", PlayerId()}}) != nullptr;
}

std::vector<OfficeMgr::Appointee> OfficeMgr::getAppointList(int64_t post) {
    std::vector<Appointee> list;
    for (const RecordPtr& apply : AllRecords("warCountryServantApply")) {
        RecordPtr servant = PostOf(apply->Int("warPlayerId"));
        list.push_back({apply, servant && servant->Int("tmplId") != King ? servant : nullptr});
    }
    auto rank = [post](const Appointee& entry) {
        constexpr int64_t none = 100;
        int64_t held = entry.servant ? entry.servant->Int("tmplId") : none;
        return std::tuple(held == post ? 0 : held, -entry.apply->Int("totalDevote"),
                          -entry.apply->Int("warPlayerId"));
    };
    std::sort(list.begin(), list.end(),
              [&](const Appointee& a, const Appointee& b) { return rank(a) < rank(b); });
    return list;
}

script::Table OfficeMgr::getAssembleCost() {
    RecordPtr country = CampaignMapMgr::Country(), season = War().Season();
    int64_t called =
        country && IsToday(country->Int("assembleRefreshTime")) ? country->Int("assembleCount") : 0;
    const auto rows = Config("war/warservantassemblecost", season ? season->Int("warStatus") : 0).Rows();
    size_t at = 0;
    while (at + 1 < rows.size() && rows[at + 1].Int("count") <= called + 1) ++at;
    return at < rows.size() ? rows[at] : script::Table();
}

Cost OfficeMgr::AssemblyCost() {
    const script::Table row = getAssembleCost();
    return {row.Int("costtype"), row.Int("costparam"), row.Number("costvalue")};
}

bool OfficeMgr::isAssembleCity(int64_t city) {
    RecordPtr country = CampaignMapMgr::Country();
    return country && IsInFuture(country->Int("assembleEndTime")) && country->Int("assembleCityId") == city;
}

std::vector<script::Table> OfficeMgr::getKingArmy() {
    RecordPtr king = OneRecord("warCountryServant", {{"tmplId", King}});
    return king ? CombatTeams().GetTeamInfoListByDsarmy(king->Int("dsArmyId")) : std::vector<script::Table>();
}

const script::Methods* OfficeMgr::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{{"getOfficerMap", Method<&OfficeMgr::getOfficerMap>},
                                         {"getSelfOffice", Method<&OfficeMgr::getSelfOffice>},
                                         {"getOfficeTmpl", Method<&OfficeMgr::getOfficeTmpl>},
                                         {"getPlayerOfficeTmpl", Method<&OfficeMgr::getPlayerOfficeTmpl>},
                                         {"SelfInApplyList", Method<&OfficeMgr::SelfInApplyList>},
                                         {"getAppointList", Method<&OfficeMgr::getAppointList>},
                                         {"getAssembleCost", Method<&OfficeMgr::getAssembleCost>},
                                         {"isAssembleCity", Method<&OfficeMgr::isAssembleCity>},
                                         {"getKingArmy", Method<&OfficeMgr::getKingArmy>}};
    return &methods;
}
