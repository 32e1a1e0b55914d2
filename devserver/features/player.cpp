// The lord's own matters.
#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "native/tags/session.h"
#include "rules/army/soldiermanager.h"
#include "rules/hero/heromanager.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

const On name{MSG_TAG::Base_Name, [](Lord& lord, const TqrNetMsg& request) {
                  std::string name = request.ReadString();
                  bool isRename = request.ReadLLong() > 0;
                  World& world = lord;
                  Row& info = world.Must("dsplayerinfo", {{"infoPlayerId", lord.playerId()}});
                  const auto isHis = [&](Lord* other) {
                      return other != &lord && (other->One("player", {{"name", name}}) || FirstName(*other) == name);
                  };
                  if (name == "GM00" || std::ranges::any_of(lord.realm().Lords(), isHis)) return lord.Reply(request, "name is taken");
                  if (isRename && info.Int("useFree") > 0) PayGold(lord, LogicGlobalDef.Int("Base_ChangeName_Gold"));
                  if (isRename) info.Set("useFree", 1);
                  info.Set("name", name);
                  world.Must("player", {{"dataId", lord.playerId()}}).Set("name", name);
                  lord.Reply(request, "");
              }};

// Worlds in which nobody had a name of his own before he chose one.
const OnOpening nameless{[](Realm& realm) {
    for (Lord* lord : realm.Lords())
        for (const char* profile : {"player", "dsplayerinfo"})
            if (Row& row = lord->Must(profile); row.Text("name") == "领主") row.Set("name", FirstName(*lord));
}};

const OnLogin counted{[](Lord& lord) { lord.Must("player").Add("loginNum", 1); }};

// Another lord's card, as his own profile shows him.
const On other{MSG_TAG::Base_ReqOtherPlayerInfo, [](Lord& lord, const TqrNetMsg& request) {
                   Lord& other = lord.realm().Must(request.ReadLLong());
                   ReadsFrom his(other);
                   const Row &player = other.Must("player"), *guild = AllianceOf(other);
                   TqrNetMsg reply(request.ReadType());
                   reply.Write("").Write(other.playerId()).Write(player.Text("name")).Write(player.Int("level")).Write(player.Int("exp"));
                   reply.Write(static_cast<int64_t>(Soldiers().GetLordFightPower()));
                   for (const char* attribute : {"attack", "defence", "magic", "soldiers"})
                       reply.Write(static_cast<int64_t>(Heroes().GetPlayerAttr(attribute)));
                   reply.Write(guild ? guild->id() : 0);
                   for (const char* field : {"name", "tinyName"}) reply.Write(guild ? guild->Text(field) : "");
                   reply.Write(guild ? Alliances().GetTitle(GetRecord("guildmember", MembershipOf(other)->id())) : "");
                   for (const char* field : {"flag", "fColor", "fEmblem"}) reply.Write(guild ? guild->Int(field) : 0);
                   lord.Send(reply);
               }};

}  // namespace
}  // namespace dev
