// The lord's own matters.
#include "app/controls/common/logicglobaldef.h"
#include "app/controls/message/msgtag.h"
#include "devserver/economy.h"

namespace dev {
namespace {

const On name{MSG_TAG::Base_Name, [](Session& session, const TqrNetMsg& request) {
                  std::string name = request.ReadString();
                  bool isRename = request.ReadLLong() > 0;
                  World& world = session.world();
                  Row& info = world.Must("dsplayerinfo", {{"infoPlayerId", session.playerId()}});
                  if (name == "GM00") return session.Reply(request, "name is taken");
                  if (isRename && info.Int("useFree") > 0) PayGold(session, LogicGlobalDef.Int("Base_ChangeName_Gold"));
                  if (isRename) info.Set("useFree", 1);
                  info.Set("name", name);
                  world.Must("player", {{"dataId", session.playerId()}}).Set("name", name);
                  session.Reply(request, "");
              }};

}  // namespace
}  // namespace dev
