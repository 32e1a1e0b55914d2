// Help from allies for a raid or against one. The alliance's feed asks them, and their teams stand behind the
// others until the raid is over.
#include "config/city.h"
#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "devserver/features/chat.h"
#include "devserver/features/feeds.h"
#include "devserver/features/raids.h"
#include "devserver/markup.h"
#include "message/raids.h"
#include "record/alliance.h"
#include "record/player.h"
#include "row/army.h"
#include "row/city.h"
#include "row/own.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

// The two kinds of help. In order: the invitation's tag, its field with the lord who needs help, the helper's
// daily count, the refusal when that count is used up, and the notice to the alliance.
struct Help {
    const char *invitation, *host, *count, *spent, *news;
};
constexpr Help defence{"guildraiddefinvite", "defPlayerId", "assistDefenceTimes", "已经超过协防次数上限",
                       "{name}派部队协助{host}守城"},
    attack{"guildraidinvite", "raidPlayerId", "assistDispatchTimes", "已经超过助攻次数上限",
           "{name}派部队加入{host}的掠夺"};

std::string NameOf(Lord& lord) { return lord.FindOrThrow<record::player>().name(); }

int64_t StartTime(const record::raidarmy& raid) {
    return raid.endTime() - LogicGlobalDef.Int("Raid_DispatchTime");
}

// The raid to which the invitation belongs, or null.
record::raidarmy* RaidForInvitation(Lord& host, const Help& help, const Row& invitation) {
    record::raidarmy::Fields own;
    (&help == &attack ? own.raidPlayerId : own.targetPlayerId) = host.playerId();
    for (auto* raid : host.All<record::raidarmy>(own))
        if (StartTime(*raid) == invitation.Int("time")) return raid;
    return nullptr;
}

void Assist(Lord& lord, int64_t teamId, int64_t invitationId, const Help& help) {
    auto& team = lord.FindOrThrow<record::team>({.dataId = teamId});
    const Row& invitation = lord.FindOrThrow(help.invitation, {{"dataId", invitationId}});
    Lord& host = lord.realm().FindOrThrow(invitation.Int(help.host));
    Require(&host != &lord, "不能协助自己");
    const script::Table embassy = City().GetEmbassyTmpl();
    row::raid& own = RaidStateOf(lord);
    Require(own.Int(help.count) < (embassy ? embassy.Int(help.count) : 0), help.spent);
    Require(IsIdle(team), "队伍正在忙碌中");
    const auto* raid = RaidForInvitation(host, help, invitation);
    Require(raid, "战斗已经结束");
    const int64_t army = &help == &attack ? raid->dsArmyId() : WallArmyOf(host);
    AddTeam(host, army, lord, team);
    TeamCopies(host, army).back()->Set({.raidEndTime = raid->endTime()});
    own.Add(help.count, 1);
    EarnAllianceDevotion(lord, "assist");
    Announce(*AllianceOf(lord), 0, help.news, {{"name", NameOf(lord)}, {"host", NameOf(host)}});
}

const OnRequest defend{[](Lord& lord, const request::Raid_AssistDefend& request) {
    Assist(lord, request.teamId, request.invitationId, defence);
}};
const OnRequest raid{[](Lord& lord, const request::Raid_AssistDispatch& request) {
    Assist(lord, request.teamId, request.invitationId, attack);
}};

// Deletes an invitation when its raid ends, even if the lords have left the alliance since.
void DeleteInvitation(RealmView& alliance, Row& invitation) { alliance.Delete(invitation); }
const RowTimer defended{defence.invitation, "time", "Raid_DispatchTime", DeleteInvitation},
    raided{attack.invitation, "time", "Raid_DispatchTime", DeleteInvitation};

// Resets the daily counts of help at midnight, since the client doesn't check from which day they are.
const DailyTimer midnight{0, 0, [](Lord& lord) {
    if (auto* raid = lord.FindOne<row::raid>())
        for (const Help& help : {defence, attack}) raid->Set(help.count, 0);
}};

}  // namespace

void CallAllies(Lord& raider, const record::raidtarget& target, Lord* castle) {
    if (const auto* alliance = AllianceOf(raider)) {
        const auto* other = castle ? AllianceOf(*castle) : nullptr;
        raider.Add<record::guildraidinvite>({.guildId = alliance->id(),
                                             .time = raider.Now(),
                                             .raidPlayerId = raider.playerId(),
                                             .raidPlayerName = NameOf(raider),
                                             .raidPlayerTitle = TitleOf(raider),
                                             .targetPlayerGuildTinyName = other ? other->tinyName() : "",
                                             .targetPlayerName = target.targetPlayerName()});
    }
    if (const auto* alliance = castle ? AllianceOf(*castle) : nullptr) {
        castle->Add<record::guildraiddefinvite>({.guildId = alliance->id(),
                                                 .time = raider.Now(),
                                                 .defPlayerId = castle->playerId(),
                                                 .defPlayerName = NameOf(*castle),
                                                 .defPlayerTitle = TitleOf(*castle)});
        if (castle->FindOne<row::played>()) return;  // lords that the server plays raid each other all day
        Proclaim(castle->realm(),
                 Markup("{name}的城堡遭到掠夺，快到联盟派部队协防！", {{"name", NameOf(*castle)}}),
                 {Room::Alliance, alliance->id()}, LogicGlobalDef.Int("Raid_DispatchTime"));
    }
}

void SendAlliesHome(Lord& castle, const record::raidarmy& raid) {
    for (row::dsArmyteam* post : TeamCopies(castle, WallArmyOf(castle)))
        if (post->armyPlayerId() != castle.playerId() && post->raidEndTime() <= raid.endTime())
            ReleaseTeam(castle, *post);
}

}  // namespace dev
