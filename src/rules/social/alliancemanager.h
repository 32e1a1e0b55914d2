// Alliances: the rights of their levels and ranks, their members and applicants. The alliances themselves are
// "guild" records.
#pragma once
#include <map>

#include "config/names/alliance.h"
#include "record/names/alliance.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"
#include "rules/social/loans.h"
#include "rules/tables/config.h"

PtrTo<record::guildmember> OwnMembership();  // null without an alliance
PtrTo<record::guild> OwnAlliance();  // null without an alliance

namespace AllianceRank {  // values of a member's `authority`
enum : int64_t { Leader = 0, Member = 1, Officer = 2, ViceLeader = 3 };
}
namespace JoinStyle {  // values of an alliance's `joinStyle`
enum : int64_t { Open = 0, Reviewed = 1, Closed = 2 };
}

// Places in the weekly devotion ranking that earn the same chest.
struct DevotionRankRange {
    int64_t rank = 0, maxRank = 0;  // first and last place; `maxRank` 0: no last place
    DropList drops;
    bool Contains(int64_t place) const { return rank <= place && (maxRank == 0 || place <= maxRank); }
    operator script::Value() const;
};

class AllianceManager final : public ManagerBase {
  public:
    // In the premium currency.
    static constexpr int CREATE_PRICE = 100, NAME_CHANGE_PRICE = 100;
    struct Authority {
        static constexpr const char *Apply = "Apply", *Change = "Change", *Invite = "Invite", *Kick = "Kick",
                                    *Mail = "Mail", *Note = "Note", *Updown = "UpDown";
    };
    void init() override;

    // Levels, ranks and rights.
    config::alliancelevel GetGuildTmpl(int64_t level);
    int64_t GetMaxMember(int64_t level);
    int64_t GetMaxExp(int64_t level);
    std::string GetTitle(const PtrTo<record::guildmember>& member);
    bool HaveAuthority(const PtrTo<record::guildmember>& member, std::string_view right);
    // True for ranks that members can be promoted to.
    bool HasRank(int64_t rank) const { return guildAuthorityTmpl.Has(rank); }
    // Sorted from the last places to the first.
    const std::vector<DevotionRankRange>& GetDevoteRewardTmpl(int64_t level);
    const DevotionRankRange* GetDevoteRewardTmpl(int64_t level,
                                                 int64_t place);  // null if the place earns nothing

    // Members and applicants.
    // Highest devotion of this week first.
    PtrsTo<record::guildmember> GetMemberDataByDevote(int64_t alliance);
    static PtrsTo<record::guildapply> Applications(int64_t alliance);  // oldest first

    int64_t GetLoanIncrement(int64_t amount) { return LoanStep(amount); }
    LoanRange GetLoanLimit(int64_t currency) { return LoanLimit(currency); }
    double GetRefundRate(int64_t currency, double amount) { return HourlyLoanRefund(currency, amount); }

    const script::Methods* ScriptMethods() const override;
    ConfigTable<config::alliancelevel> guildLvTmpl;
    ConfigTable<config::alliancerank> guildAuthorityTmpl;

  private:
    std::map<int64_t, std::vector<DevotionRankRange>> m_tDevoteRwdTmpl;
};

inline AllianceManager& Alliances() { return GetManager<AllianceManager>(); }

// The records that make up the alliance's feed, with their time fields.
struct FeedTag {
    const char *tag, *time;
};
inline constexpr FeedTag allianceFeed[] = {
    {"guildtalk", "time"},         {"guildred", "time"},        {"guildbuildinghelp", "helpTime"},
    {"guildborrow", "borrowTime"}, {"guildraidinvite", "time"}, {"guildraiddefinvite", "time"}};
