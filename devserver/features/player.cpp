// The lord's own matters.
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

const On name{MSG_TAG::Base_Name, [](Lord& lord, const TqrNetMsg& request) {
                  std::string name = request.ReadString();
                  bool isRename = request.ReadLLong() > 0;
                  World& world = lord;
                  Row& info = world.Must("dsplayerinfo", {{"infoPlayerId", lord.playerId()}});
                  if (name == "GM00") return lord.Reply(request, "name is taken");
                  if (isRename && info.Int("useFree") > 0) PayGold(lord, LogicGlobalDef.Int("Base_ChangeName_Gold"));
                  if (isRename) info.Set("useFree", 1);
                  info.Set("name", name);
                  world.Must("player", {{"dataId", lord.playerId()}}).Set("name", name);
                  lord.Reply(request, "");
              }};

// Of other players the server knows what their alliance knows.
const On other{MSG_TAG::Base_ReqOtherPlayerInfo, [](Lord& lord, const TqrNetMsg& request) {
                   World& world = lord;
                   int64_t id = request.ReadLLong();
                   Row* member = world.One("guildmember", {{"memPlayerId", id}});
                   Row* guild = member ? world.Find("guild", member->Int("guildId")) : nullptr;
                   int64_t level = member ? member->Int("level") : 10;
                   std::string name = member ? member->Text("name") : "领主" + std::to_string(id), none;
                   lord.Reply(request, "", id, name, level, 40 * level, 950 * level, 12 * level, 10 * level, 5 * level, 60 * level,
                                 guild ? guild->id() : 0, guild ? guild->Text("name") : none, guild ? guild->Text("tinyName") : none,
                                 member ? Alliances().GetTitle(GetRecord("guildmember", member->id())) : none, guild ? guild->Int("flag") : 0,
                                 guild ? guild->Int("fColor") : 0, guild ? guild->Int("fEmblem") : 0);
               }};

}  // namespace
}  // namespace dev
