// Feed entries in which a member of the alliance asks for another player's team, to defend a city or to take
// part in a raid.
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/views/alliance/communicate/offercard.h"
#include "app/views/base/features.h"
#include "config/city.h"
#include "message/raids.h"
#include "record/alliance.h"
#include "record/army.h"
#include "record/city.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/tables/localization.h"
#include "rules/world/raidreport.h"

using namespace engine;

namespace {

struct Inviter {
    int64_t id;
    const std::string &name, &title;
};
Inviter InviterOf(const record::guildraiddefinvite& defence) {
    return {defence.defPlayerId(), defence.defPlayerName(), defence.defPlayerTitle()};
}
Inviter InviterOf(const record::guildraidinvite& raid) {
    return {raid.raidPlayerId(), raid.raidPlayerName(), raid.raidPlayerTitle()};
}

template <class Invitation>
class UINodeAssist final : public OfferCard, public FeedCell {
    static constexpr bool isDefence = std::is_same_v<Invitation, record::guildraiddefinvite>;
    using Request = std::conditional_t<isDefence, request::Raid_AssistDefend, request::Raid_AssistDispatch>;

    void onUpdate(const FeedItem& item) override {
        const auto invitation = AsPtr<Invitation>(item.data);
        const Inviter inviter = InviterOf(*invitation);
        ShowIcon("other/hammer");
        ShowPerson(inviter.name, 0, inviter.title);
        if constexpr (!isDefence)
            SetLocalString(*lbInfo, invitation->targetPlayerGuildTinyName(), invitation->targetPlayerName());
        BindAction([invitation] { return RefusalReason(*invitation); },
                   [id = invitation->dataId()] { ChooseTeam(id); });
    }
    static const char* RefusalReason(const Invitation& invitation) {
        if (InviterOf(invitation).id == PlayerId()) return "不能协助自己";
        const auto own = PlayerRaidRecord();
        const script::Table embassy = City().GetEmbassyTmpl();
        // The "raid" record contains how often the player has assisted, the embassy's template the limit.
        const char* times = isDefence ? "assistDefenceTimes" : "assistDispatchTimes";
        if (!own || !embassy || own->Int(times) < embassy.Int(times)) return "";
        return isDefence ? "已经超过协防次数上限" : "已经超过助攻次数上限";
    }
    static void ChooseTeam(int64_t invitation) {
        const PtrsTo<record::team> teams = Teams().GetIdleTeams();
        if (teams.empty()) return FloatMsg("没有空闲的队伍", false);
        OpenFeature("raid.uiteamselect", script::ToScript(teams).first, [invitation](CallArgs chosen) {
            AskServer(Request{.playerId = PlayerId(),
                              .teamId = chosen[0].GetOrThrow<Record>().dataId(),
                              .invitationId = invitation});
        });
    }
};

const ViewClass defenceView{"alliance.communicate.uinodeassistdef",
                            {.layout = "ui/alliance/feed_assist_def.csb"},
                            Make<UINodeAssist<record::guildraiddefinvite>>};
const ViewClass raidView{"alliance.communicate.uinodeassistraid",
                         {.layout = "ui/alliance/feed_assist_raid.csb"},
                         Make<UINodeAssist<record::guildraidinvite>>};

}  // namespace
