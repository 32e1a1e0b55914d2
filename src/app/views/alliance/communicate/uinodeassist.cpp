// Feed entries in which a member of the alliance asks for another player's team, to defend a city or to take
// part in a raid.
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/views/alliance/communicate/offercard.h"
#include "app/views/base/features.h"
#include "native/tags/lands.h"
#include "record/alliance.h"
#include "record/army.h"
#include "record/city.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/tables/localization.h"
#include "rules/world/raidreport.h"

using namespace engine;

namespace {

template <class Invitation>
struct Assist {
    int64_t (Invitation::*player)() const;
    const std::string& (Invitation::*name)() const;
    const std::string& (Invitation::*title)() const;
    int64_t (record::raid::*times)() const;  // how often the player has assisted
    const char *limit, *refusal;  // `limit` names the column of the embassy's template with the most times
    int message;
};
constexpr Assist<record::guildraiddefinvite> defence{&record::guildraiddefinvite::defPlayerId,
                                                     &record::guildraiddefinvite::defPlayerName,
                                                     &record::guildraiddefinvite::defPlayerTitle,
                                                     &record::raid::assistDefenceTimes,
                                                     "assistDefenceTimes",
                                                     "已经超过协防次数上限",
                                                     MSG_TAG::Raid_AssistDefend};
constexpr Assist<record::guildraidinvite> raid{&record::guildraidinvite::raidPlayerId,
                                               &record::guildraidinvite::raidPlayerName,
                                               &record::guildraidinvite::raidPlayerTitle,
                                               &record::raid::assistDispatchTimes,
                                               "assistDispatchTimes",
                                               "已经超过助攻次数上限",
                                               MSG_TAG::Raid_AssistDispatch};

template <class Invitation, const Assist<Invitation>& kind>
class UINodeAssist final : public OfferCard, public FeedCell {
    void onUpdate(const FeedItem& item) override {
        const auto invitation = AsPtr<Invitation>(item.data);
        ShowIcon("other/hammer");
        ShowPerson(((*invitation).*kind.name)(), 0, ((*invitation).*kind.title)());
        if constexpr (requires { invitation->targetPlayerName(); })
            SetLocalString(*lbInfo, invitation->targetPlayerGuildTinyName(), invitation->targetPlayerName());
        BindAction([invitation] { return RefusalReason(*invitation); },
                   [id = invitation->dataId()] { ChooseTeam(id); });
    }
    static const char* RefusalReason(const Invitation& invitation) {
        if ((invitation.*kind.player)() == PlayerId()) return "不能协助自己";
        const auto own = PlayerRaidRecord();
        const script::Table embassy = City().GetEmbassyTmpl();
        return own && embassy && ((*own).*kind.times)() >= embassy.Int(kind.limit) ? kind.refusal : "";
    }
    static void ChooseTeam(int64_t invitation) {
        const PtrsTo<record::team> teams = Teams().GetIdleTeams();
        if (teams.empty()) return FloatMsg("没有空闲的队伍", false);
        OpenFeature("raid.uiteamselect", script::ToScript(teams).first, [invitation](CallArgs chosen) {
            AskServer(kind.message, {PlayerId(), chosen[0].GetOrThrow<Record>().dataId(), invitation});
        });
    }
};

const ViewClass defenceView{"alliance.communicate.uinodeassistdef",
                            {.layout = "ui/alliance/feed_assist_def.csb"},
                            Make<UINodeAssist<record::guildraiddefinvite, defence>>};
const ViewClass raidView{"alliance.communicate.uinodeassistraid",
                         {.layout = "ui/alliance/feed_assist_raid.csb"},
                         Make<UINodeAssist<record::guildraidinvite, raid>>};

}  // namespace
