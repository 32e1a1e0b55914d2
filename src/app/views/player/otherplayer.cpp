#include "app/views/player/otherplayer.h"

#include "app/controls/askserver.h"
#include "app/views/base/features.h"
#include "native/tags/session.h"

namespace {

// Fields of the server's reply, in their order.
struct Field {
    const char* name;
    bool isText = false;
};
constexpr Field fields[] = {
    {"playerId"},         {"name", true}, {"level"},           {"exp"},
    {"fightPower"},       {"attack"},     {"defence"},         {"magic"},
    {"soldiers"},         {"guildId"},    {"guildName", true}, {"guildTinyName", true},
    {"guildTitle", true}, {"guildFlag"},  {"guildFColor"},     {"guildFEmblem"}};

}  // namespace

void OpenOtherPlayer(int64_t playerId) {
    AskServer(MSG_TAG::Base_ReqOtherPlayerInfo, {playerId}, [](const TqrNetMsg& reply) {
        script::Table info = script::Table::New({});
        for (const Field& field : fields)
            info.Set(field.name,
                     field.isText ? script::Value(reply.ReadString()) : script::Value(reply.ReadNumber()));
        OpenFeature("player.uiotherplayerprofile", info);
    });
}
