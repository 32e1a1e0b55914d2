// Alliances: what their levels and ranks allow, their members and applicants, and whether there is news of
// them. The alliances themselves are records.
#pragma once
#include <functional>
#include <map>

#include "app/models/alliance/loans.h"
#include "app/models/drop/droptypes.h"
#include "app/models/support/config.h"
#include "app/models/support/records.h"

RecordPtr OwnMember();    // the player's "guildmember"; null without an alliance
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
};

class AllianceManager final : public ManagerBase {
  public:
    static constexpr int CREATE_PRICE = 100, NAME_CHANGE_PRICE = 100;  // in the premium currency
    static constexpr const char* DOTCHANGE = "allianDotChange";        // the event when something was seen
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
    bool HaveAuthority(const RecordPtr& member, const char* right);
    bool HasRank(int64_t rank) const {
        return guildAuthorityTmpl.Has(rank);
    }                                                                     // one that members can be raised to
    const std::vector<DevoteBand>& GetDevoteRewardTmpl(int64_t level);    // the last places first
    const DevoteBand* GetDevoteRewardTmpl(int64_t level, int64_t place);  // null when the place earns nothing

    // Requests. `done` may run before the call returns.
    using Done = std::function<void()>;
    using DoneWith = std::function<void(const RecordList& records)>;
    void ReqAllAllianceData(Done done);
    void haveAllianceToJoin(std::function<void(bool found)> done);
    void haveFreeCreate(std::function<void(bool free, int64_t token)> done);
    void ReqAllianceMemberData(int64_t alliance, DoneWith done);
    void ReqAllianceApplyData(int64_t alliance, DoneWith done);  // oldest first
    RecordList GetMemberDataByDevote(int64_t alliance);          // whoever did most this week first
    static RecordList Applications(int64_t alliance);

    int64_t GetLoanIncrement(int64_t amount) { return LoanStep(amount); }
    LoanRange GetLoanLimit(int64_t currency) { return LoanLimit(currency); }
    double GetRefundRate(int64_t currency, double amount) { return LoanRefund(currency, amount); }

    // Red dots, and what puts them out.
    bool IsHaveNewCommunicate();
    void WatchNewCommunicate();
    bool IsHaveDevoteReward();
    bool IsHaveApply();
    void WatchApply();
    bool IsHaveNews() { return IsHaveApply() || IsHaveDevoteReward() || IsHaveNewCommunicate(); }

    const script::Methods* ScriptMethods() const override;
    script::Table guildLvTmpl, guildAuthorityTmpl;

  private:
    int64_t LevelValue(int64_t level, const char* field);

    std::map<int64_t, std::vector<DevoteBand>> m_tDevoteRwdTmpl;
    std::optional<int64_t> lastAllianceAll;
};

inline AllianceManager& Alliances() { return GetManager<AllianceManager>(); }

// The records that the alliance's feed is made of.
struct FeedTag {
    const char *tag, *time;
};
inline constexpr FeedTag allianceFeed[] = {
    {"guildtalk", "time"},         {"guildred", "time"},        {"guildbuildinghelp", "helpTime"},
    {"guildborrow", "borrowTime"}, {"guildraidinvite", "time"}, {"guildraiddefinvite", "time"}};
