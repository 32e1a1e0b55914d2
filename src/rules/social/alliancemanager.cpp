#include "rules/social/alliancemanager.h"

#include <algorithm>

#include "base/log.h"
#include "config/alliance.h"
#include "record/alliance.h"
#include "rules/clock/servertime.h"
#include "rules/records/sortby.h"
#include "rules/tables/inputcheck.h"
#include "rules/tables/localization.h"

namespace {
const ManagerClass<AllianceManager> allianceManager{"alliance.alliancemanager"};
}

PtrTo<record::guildmember> OwnMembership() {
    return OneRecord<record::guildmember>({.memPlayerId = PlayerId()});
}

PtrTo<record::guild> OwnAlliance() {
    auto member = OwnMembership();
    return member ? GetRecord<record::guild>(member->guildId()) : nullptr;
}

void AllianceManager::init() {
    guildLvTmpl = Config<config::alliancelevel>();
    guildAuthorityTmpl = Config<config::alliancerank>();
}

config::alliancelevel AllianceManager::GetGuildTmpl(int64_t level) { return guildLvTmpl.Sub(level); }
int64_t AllianceManager::GetMaxMember(int64_t level) { return GetGuildTmpl(level).member(); }
int64_t AllianceManager::GetMaxExp(int64_t level) { return GetGuildTmpl(level).exp(); }

// ---- ranks

std::string AllianceManager::GetTitle(const PtrTo<record::guildmember>& member) {
    if (member && member->authority() == AllianceRank::Leader) return GetDesc("盟主");
    script::Value title = member ? guildAuthorityTmpl.Sub(member->authority()).title() : script::Value();
    if (script::Function byMember = title.AsFunction()) {
        title = byMember.TryCall(member, ServerTime());
        if (title.type() == script::Type::Text) title = GetDesc(title.Text());
    }
    return title.type() == script::Type::Text ? title.Text() : GetDesc("未知职位");
}

bool AllianceManager::HaveAuthority(const PtrTo<record::guildmember>& member, std::string_view right) {
    if (!member) return false;
    if (member->authority() == AllianceRank::Leader) return true;
    script::Value rights = guildAuthorityTmpl.Sub(member->authority()).authority();
    if (script::Function byMember = rights.AsFunction()) rights = byMember.TryCall(member, ServerTime());
    const std::vector<std::string> names = rights.AsTable().Texts();
    return std::find(names.begin(), names.end(), right) != names.end();
}

// ---- devotion chests

DevotionRankRange::operator script::Value() const {
    return script::Table::New({{"rank", rank},
                               {"maxRank", maxRank ? script::Value(maxRank) : script::Value()},
                               {"dropList", ToValue(drops)}});
}

const std::vector<DevotionRankRange>& AllianceManager::GetDevoteRewardTmpl(int64_t level) {
    std::vector<DevotionRankRange>& bands = m_tDevoteRwdTmpl[level];
    if (!bands.empty()) return bands;
    const auto rows = ConfigList<config::alliancereward>(level);
    if (!rows) {
        printMismatch("can't find guildLv %d devote reward template!!!", level);
        return bands;
    }
    for (const config::alliancereward& row : rows.Rows())
        bands.push_back({row.rank(), 0, ReadDrops(row.dropList())});
    std::sort(bands.begin(), bands.end(),
              [](const DevotionRankRange& a, const DevotionRankRange& b) { return a.rank > b.rank; });
    for (size_t i = 1; i < bands.size(); ++i) bands[i].maxRank = bands[i - 1].rank - 1;
    return bands;
}

const DevotionRankRange* AllianceManager::GetDevoteRewardTmpl(int64_t level, int64_t place) {
    const std::vector<DevotionRankRange>& bands = GetDevoteRewardTmpl(level);
    auto band = std::find_if(bands.begin(), bands.end(),
                             [place](const DevotionRankRange& each) { return each.rank <= place; });
    return band == bands.end() ? nullptr : &*band;
}

PtrsTo<record::guildmember> AllianceManager::GetMemberDataByDevote(int64_t alliance) {
    auto order = [](const auto& member) {
        int64_t rank = member->authority();
        return std::tuple(-member->weekDevote(), rank == AllianceRank::Leader ? INT64_MIN : -rank,
                          -member->level(), member->joinTime());
    };
    auto members = AllRecords<record::guildmember>({.guildId = alliance});
    std::stable_sort(members.begin(), members.end(),
                     [&](const auto& a, const auto& b) { return order(a) < order(b); });
    return members;
}

PtrsTo<record::guildapply> AllianceManager::Applications(int64_t alliance) {
    auto list = AllRecords<record::guildapply>({.guildId = alliance});
    SortBy(list, &record::guildapply::time);
    return list;
}

// Returns all chests of an alliance level. If `place`, a rank in the devotion ranking, is given, returns only
// the chest for this rank and the last rank that gets the same chest.
static script::Results DevoteRewards(int64_t level, std::optional<int64_t> place) {
    if (!place) return script::ToScript(Alliances().GetDevoteRewardTmpl(level));
    const DevotionRankRange* band = Alliances().GetDevoteRewardTmpl(level, *place);
    if (!band) return {};
    const script::Value row = *band;
    return {row, row["maxRank"]};
}

const script::Methods* AllianceManager::ScriptMethods() const {
    using script::Field;
    using script::Method;
    using MaybeMember = std::optional<PtrTo<record::guildmember>>;  // empty for a lord without an alliance
    static const script::Methods methods{
        {"GetGuildTmpl", Method<&AllianceManager::GetGuildTmpl>},
        {"GetMaxMember", Method<&AllianceManager::GetMaxMember>},
        {"GetMaxExp", Method<&AllianceManager::GetMaxExp>},
        {"GetTitle",
         Method<[](const MaybeMember& member) { return Alliances().GetTitle(member.value_or(nullptr)); }>},
        {"HaveAuthority", Method<[](const MaybeMember& member, const std::string& right) {
             return Alliances().HaveAuthority(member.value_or(nullptr), right);
         }>},
        {"guildLvTmpl", Field<&AllianceManager::guildLvTmpl>},
        {"guildAuthorityTmpl", Field<&AllianceManager::guildAuthorityTmpl>},
        {"Authority", Field<[] {
             return script::Table::New({{"Apply", Authority::Apply},
                                        {"Change", Authority::Change},
                                        {"Invite", Authority::Invite},
                                        {"Kick", Authority::Kick},
                                        {"Mail", Authority::Mail},
                                        {"Note", Authority::Note},
                                        {"Updown", Authority::Updown}});
         }>},
        {"CREATE_PRICE", Field<CREATE_PRICE>},
        {"NAME_CHANGE_PRICE", Field<NAME_CHANGE_PRICE>},
        {"CheckInput",
         Method<[](const std::string& text, bool symbols, bool nonAscii, std::optional<int> most,
                   std::optional<int> least, const std::function<std::string(int)>& more) {
             return CheckInput(text, {symbols, nonAscii, most, least, more});
         }>},

        {"GetDevoteRewardTmpl", Method<&DevoteRewards>},
        {"GetMemberDataByDevote", Method<&AllianceManager::GetMemberDataByDevote>},
        {"GetLoanIncrement", Method<&AllianceManager::GetLoanIncrement>},
        {"GetLoanLimit", Method<&AllianceManager::GetLoanLimit>},
        {"GetRefundRate", Method<&AllianceManager::GetRefundRate>},
    };
    return &methods;
}
