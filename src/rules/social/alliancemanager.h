// Alliances: what their levels and ranks allow, their members and applicants. The alliances themselves are records.
#pragma once
#include <map>

#include "rules/economy/droptypes.h"
#include "rules/records/records.h"
#include "rules/social/loans.h"
#include "rules/tables/config.h"

RecordPtr OwnMember();  // the player's "guildmember"; null without an alliance
RecordPtr OwnAlliance();  // his "guild"

namespace AllianceRank {  // of a member's `authority`
enum : int64_t { Leader = 0, Member = 1, Officer = 2, ViceLeader = 3 };
}
namespace JoinStyle {  // of an alliance's `joinStyle`
enum : int64_t { Open = 0, Reviewed = 1, Closed = 2 };
}

// The places of a week's devotion ranking that earn the same chest.
struct DevoteBand {
    int64_t rank = 0, maxRank = 0;  // best and last place; maxRank 0: all that follow
    DropList drops;
    bool Holds(int64_t place) const { return rank <= place && (maxRank == 0 || place <= maxRank); }
    operator script::Value() const;
};

class AllianceManager final : public ManagerBase {
  public:
    static constexpr int CREATE_PRICE = 100, NAME_CHANGE_PRICE = 100;  // in the premium currency
    struct Authority {
        static constexpr const char *Apply = "Apply", *Change = "Change", *Invite = "Invite", *Kick = "Kick",
                                    *Mail = "Mail", *Note = "Note", *Updown = "UpDown";
    };
    void init() override;

    // Levels, ranks and rights.
    script::Table GetGuildTmpl(int64_t level) { return guildLvTmpl.Sub(level); }
    int64_t GetMaxMember(int64_t level) { return LevelValue(level, "member"); }
    int64_t GetMaxExp(int64_t level) { return LevelValue(level, "exp"); }
    std::string GetTitle(const RecordPtr& member);
    bool HaveAuthority(const RecordPtr& member, std::string_view right);
    bool HasRank(int64_t rank) const {
        return guildAuthorityTmpl.Has(rank);
    }  // one that members can be raised to
    const std::vector<DevoteBand>& GetDevoteRewardTmpl(int64_t level);  // the last places first
    const DevoteBand* GetDevoteRewardTmpl(int64_t level, int64_t place);  // null when the place earns nothing

    // Members and applicants.
    RecordList GetMemberDataByDevote(int64_t alliance);  // whoever did most this week first
    static RecordList Applications(int64_t alliance);  // oldest first

    int64_t GetLoanIncrement(int64_t amount) { return LoanStep(amount); }
    LoanRange GetLoanLimit(int64_t currency) { return LoanLimit(currency); }
    double GetRefundRate(int64_t currency, double amount) { return LoanRefund(currency, amount); }

    const script::Methods* ScriptMethods() const override;
    script::Table guildLvTmpl, guildAuthorityTmpl;

  private:
    int64_t LevelValue(int64_t level, const char* field);

    std::map<int64_t, std::vector<DevoteBand>> m_tDevoteRwdTmpl;
};

inline AllianceManager& Alliances() { return GetManager<AllianceManager>(); }

// The records that the alliance's feed is made of.
struct FeedTag {
    const char *tag, *time;
};
inline constexpr FeedTag allianceFeed[] = {
    {"guildtalk", "time"},         {"guildred", "time"},        {"guildbuildinghelp", "helpTime"},
    {"guildborrow", "borrowTime"}, {"guildraidinvite", "time"}, {"guildraiddefinvite", "time"}};
