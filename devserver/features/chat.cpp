// The chats of everybody, of a war and of a country, and announcements.
#include "devserver/features/chat.h"

#include "config/alliance.h"
#include "config/country.h"
#include "devserver/economy.h"
#include "devserver/markup.h"
#include "message/social.h"
#include "record/social.h"
#include "row/player.h"
#include "rules/social/writtentext.h"
#include "rules/war/officemgr.h"

namespace dev {

void CheckSpoken(const std::string& text) {
    constexpr size_t longest = 200;  // characters
    Require(!text.empty(), "不能发送空消息");
    const auto isLead = [](char byte) { return (byte & 0xC0) != 0x80; };
    Require(std::count_if(text.begin(), text.end(), isLead) <= static_cast<std::ptrdiff_t>(longest),
            "消息太长");
}

std::string OfficeIcon(Lord& lord) {
    ScopedRecordSource scope(lord);
    return Offices().getPlayerOfficeTmpl(lord.playerId()).icon();
}

void Proclaim(Realm& realm, const std::string& text, Room room, int64_t seconds) {
    constexpr size_t kept = 10;  // players see all of them when they log in
    RealmView hearers(realm, {room});
    hearers.Add<record::notice>(
        room, {.startTime = realm.Now(), .endTime = realm.Now() + seconds, .content = text});
    DeleteAllButNewest(hearers, hearers.All<record::notice>(), kept);
}

namespace {

const RowTimer over{&record::notice::endTime,
                    [](RealmView& hearers, record::notice& notice) { hearers.Delete(notice); }};

// Returns the room of the lords who can read this chat channel.
Room ChannelRoom(Lord& lord, int64_t channel) {
    if (channel == TalkType::World) return {Room::All, 0};
    const Room::Kind kind = channel == TalkType::Region ? Room::Season : Room::Country;
    const auto id = lord.RoomOf(kind);
    Require((channel == TalkType::Region || channel == TalkType::Country) && id, "您还没有加入国家");
    return {kind, *id};
}

const OnRequest send{[](Lord& lord, const request::Talk_Send& request) {
    constexpr size_t kept = 100;
    CheckSpoken(request.text);
    const auto& speaker = lord.FindOrThrow<row::dsplayerinfo>();
    Require(!speaker.name().empty(), "进入白石城堡后开启聊天功能");
    Require(request.type != TalkType::World ||
                lord.FindOrThrow<record::player>().level() >= SingleConfig<config::chatrules>().limitLevel(),
            "领主等级不足");
    const Room room = ChannelRoom(lord, request.type);
    lord.Add<record::talk>(room, {.type = request.type,
                                  .time = lord.Now(),
                                  .talkPlayerId = lord.playerId(),
                                  .talkPlayerName = speaker.name(),
                                  .content = SanitizeText(lord, request.text),
                                  .talkParam = OfficeIcon(lord),
                                  .countryId = speaker.countryId(),
                                  .playerWarName = std::to_string(speaker.warCampaignId())});
    DeleteAllButNewest(lord, lord.All<record::talk>({.type = request.type}), kept);
}};

}  // namespace
}  // namespace dev
