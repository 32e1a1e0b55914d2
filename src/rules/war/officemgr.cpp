#include "rules/war/officemgr.h"

#include <algorithm>

#include "config/country.h"
#include "record/country.h"
#include "record/season.h"
#include "rules/army/combatteammgr.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"

namespace {
const ManagerClass<OfficeMgr> officeMgr{"campaignmap.officemgr"};

PtrTo<record::warCountryServant> PostOf(int64_t playerId) {
    return OneRecord<record::warCountryServant>({.warPlayerId = playerId});
}
}  // namespace

OfficeMgr::Appointee::operator script::Value() const {
    return script::Table::New({{"apply", apply}, {"servant", servant}});
}

std::map<int64_t, PtrTo<record::warCountryServant>> OfficeMgr::getOfficerMap() {
    std::map<int64_t, PtrTo<record::warCountryServant>> officers;
    for (const auto& servant : AllRecords<record::warCountryServant>()) officers[servant->tmplId()] = servant;
    return officers;
}

PtrTo<record::warCountryServant> OfficeMgr::getSelfOffice() { return PostOf(PlayerId()); }

bool OfficeMgr::IsKing() {
    auto own = getSelfOffice();
    return own && own->tmplId() == King;
}

config::office OfficeMgr::getPlayerOfficeTmpl(int64_t playerId) {
    auto servant = PostOf(playerId);
    return servant ? getOfficeTmpl(servant->tmplId()) : nullptr;
}

bool OfficeMgr::SelfInApplyList() {
    return OneRecord<record::warCountryServantApply>({.warPlayerId = PlayerId()}) != nullptr;
}

std::vector<OfficeMgr::Appointee> OfficeMgr::getAppointList(int64_t post) {
    std::vector<Appointee> list;
    for (const auto& apply : AllRecords<record::warCountryServantApply>()) {
        auto servant = PostOf(apply->warPlayerId());
        list.push_back({apply, servant && servant->tmplId() != King ? servant : nullptr});
    }
    auto rank = [post](const Appointee& entry) {
        constexpr int64_t none = 100;
        int64_t held = entry.servant ? entry.servant->tmplId() : none;
        return std::tuple(held == post ? 0 : held, -entry.apply->totalDevote(), -entry.apply->warPlayerId());
    };
    std::sort(list.begin(), list.end(),
              [&](const Appointee& a, const Appointee& b) { return rank(a) < rank(b); });
    return list;
}

config::assemblyprice OfficeMgr::getAssembleCost() {
    auto country = CampaignMapMgr::Country();
    auto season = War().Season();
    int64_t called = country && IsToday(country->assembleRefreshTime()) ? country->assembleCount() : 0;
    const auto rows = ConfigList<config::assemblyprice>(season ? season->warStatus() : 0).Rows();
    size_t at = 0;
    while (at + 1 < rows.size() && rows[at + 1].count() <= called + 1) ++at;
    return at < rows.size() ? rows[at] : nullptr;
}

Cost OfficeMgr::AssemblyCost() {
    const config::assemblyprice row = getAssembleCost();
    return {row.costtype(), row.costparam(), row.costvalue()};
}

bool OfficeMgr::isAssembleCity(int64_t city) {
    auto country = CampaignMapMgr::Country();
    return country && IsInFuture(country->assembleEndTime()) && country->assembleCityId() == city;
}

std::vector<script::Table> OfficeMgr::getKingArmy() {
    auto king = OneRecord<record::warCountryServant>({.tmplId = King});
    return king ? CombatTeams().GetTeamInfoListByDsarmy(king->dsArmyId()) : std::vector<script::Table>();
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
