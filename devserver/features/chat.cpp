// The chat: what the player says comes back to him as a line like any other.
#include "devserver/economy.h"
#include "native/msgtag.h"

namespace dev {
namespace {

const On send{MSG_TAG::Talk_Send, [](Lord& lord, const TqrNetMsg& request) {
                  int64_t type = request.ReadLLong();
                  std::string param = request.ReadString(), text = request.ReadString();
                  Need(!text.empty(), "不能发送空消息");
                  World& world = lord;
                  const Row& speaker = world.Must("dsplayerinfo", {{"infoPlayerId", lord.playerId()}});
                  world.Add("talk", {{"type", type},
                                     {"time", lord.Now()},
                                     {"talkPlayerId", lord.playerId()},
                                     {"talkPlayerName", speaker.Text("name")},
                                     {"content", text},
                                     {"talkParam", param},
                                     {"countryId", speaker.Int("countryId")},
                                     {"playerWarName", std::to_string(speaker.Int("warCampaignId"))}});
                  lord.Reply(request, "");
              }};

}  // namespace
}  // namespace dev
