#include "app/views/player/otherplayer.h"

#include "app/controls/askserver.h"
#include "app/views/base/features.h"
#include "message/player.h"

void OpenOtherPlayer(int64_t playerId) {
    AskServer(request::Base_ReqOtherPlayerInfo{.playerId = playerId},
              [](const reply::Base_ReqOtherPlayerInfo& info) {
                  OpenFeature("player.uiotherplayerprofile",
                              script::Table::New({{"playerId", info.playerId},
                                                  {"name", info.name},
                                                  {"level", info.level},
                                                  {"exp", info.exp},
                                                  {"fightPower", info.fightPower},
                                                  {"attack", info.attack},
                                                  {"defence", info.defence},
                                                  {"magic", info.magic},
                                                  {"soldiers", info.soldiers},
                                                  {"guildId", info.guildId},
                                                  {"guildName", info.guildName},
                                                  {"guildTinyName", info.guildTinyName},
                                                  {"guildTitle", info.guildTitle},
                                                  {"guildFlag", info.guildFlag},
                                                  {"guildFColor", info.guildFColor},
                                                  {"guildFEmblem", info.guildFEmblem}}));
              });
}
