// Feed entries in which a member of the alliance asks for another player's team, to defend a city or to take
// part in a raid.
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/views/alliance/communicate/offercard.h"
#include "app/views/base/features.h"
#include "native/tags/lands.h"
#include "record/army.h"
#include "record/city.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/tables/localization.h"
#include "rules/world/raidreport.h"

using namespace engine;

namespace {

struct Assist {
    const char *player, *name, *title;  // fields of the invitation record
    // `times` names two fields. In the "raid" record this field contains how often the player has assisted,
    // in the embassy template it contains the limit.
    const char *times, *refusal;
    int message;
};
constexpr Assist defence{"defPlayerId",        "defPlayerName",        "defPlayerTitle",
                         "assistDefenceTimes", "已经超过协防次数上限", MSG_TAG::Raid_AssistDefend};
constexpr Assist raid{"raidPlayerId",        "raidPlayerName",       "raidPlayerTitle",
                      "assistDispatchTimes", "已经超过助攻次数上限", MSG_TAG::Raid_AssistDispatch};

template <const Assist& kind>
class UINodeAssist final : public OfferCard, public FeedCell {
    void onUpdate(const FeedItem& item) override {
        const RecordPtr invitation = item.data;
        ShowIcon("other/hammer");
        ShowPerson(invitation->Text(kind.name), 0, invitation->Text(kind.title));
        if (kind.message == MSG_TAG::Raid_AssistDispatch)
            SetLocalString(*lbInfo, invitation->Text("targetPlayerGuildTinyName"),
                           invitation->Text("targetPlayerName"));
        BindAction([invitation] { return RefusalReason(*invitation); },
                   [invitation] { ChooseTeam(invitation); });
    }
    static const char* RefusalReason(const Record& invitation) {
        if (invitation.Int(kind.player) == PlayerId()) return "不能协助自己";
        const auto own = PlayerRaidRecord();
        const script::Table embassy = City().GetEmbassyTmpl();
        return own && embassy && own->Int(kind.times) >= embassy.Int(kind.times) ? kind.refusal : "";
    }
    static void ChooseTeam(const RecordPtr& invitation) {
        const PtrsTo<record::team> teams = Teams().GetIdleTeams();
        if (teams.empty()) return FloatMsg("没有空闲的队伍", false);
        OpenFeature("raid.uiteamselect", script::ToScript(teams).first, [invitation](CallArgs chosen) {
            AskServer(kind.message,
                      {PlayerId(), chosen[0].GetOrThrow<Record>().dataId(), invitation->dataId()});
        });
    }
};

const ViewClass defenceView{"alliance.communicate.uinodeassistdef",
                            {.layout = "ui/alliance/feed_assist_def.csb"},
                            Make<UINodeAssist<defence>>};
const ViewClass raidView{"alliance.communicate.uinodeassistraid",
                         {.layout = "ui/alliance/feed_assist_raid.csb"},
                         Make<UINodeAssist<raid>>};

}  // namespace
