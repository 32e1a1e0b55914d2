// A lord's name and profile.
#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "native/tags/session.h"
#include "record/alliance.h"
#include "row/own.h"
#include "row/player.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/playermgr.h"
#include "rules/hero/heroattributes.h"
#include "rules/hero/heromanager.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/inputcheck.h"

namespace dev {
namespace {

// Rows with a lord's name beside their id, which must be updated when the name changes. Other rows are
// updated by their own features.
constexpr struct {
    const char *tag, *player, *name;
} named[] = {{"warjoiner", "warPlayerId", "name"},
             {"wararmy", "armyPlayerId", "name"},
             {"warguidearmy", "armyPlayerId", "name"},
             {"warbattleteam", "armyPlayerId", "name"},
             {"battledevoterank", "warPlayerId", "name"},
             {"warcastellan", "armyPlayerId", "name"},
             {"warCountryServant", "warPlayerId", "playerName"},
             {"warCountryServantApply", "warPlayerId", "playerName"},
             {"guildapply", "applyPlayerId", "name"},
             {"talk", "talkPlayerId", "talkPlayerName"},
             {"guildtalk", "talkPlayerId", "talkPlayerName"},
             {"guildnote", "notePlayerId", "noteName"},
             {"guildraidinvite", "raidPlayerId", "raidPlayerName"},
             {"guildraiddefinvite", "defPlayerId", "defPlayerName"},
             {"guildborrow", "borrowPlayerId", "borrowPlayerName"},
             {"countryBorrow", "borrowPlayerId", "borrowPlayerName"},
             {"guildborrow", "lendPlayerId", "lendPlayerName"},
             {"countryBorrow", "lendPlayerId", "lendPlayerName"},
             {"holyActivity", "warPlayerId", "warPlayerName"},
             {"cityjeweltaken", "takenPlayerId", "takenPlayerName"},
             {"guildbuildinghelp", "helpPlayerId", "helpPlayerName"},
             {"countryBuildingHelp", "helpPlayerId", "helpPlayerName"}};

void Rename(Lord& lord, const std::string& name) {
    constexpr int64_t remembered = 90 * secondsPerDay;
    auto& player = lord.FindOrThrow<record::player>();
    auto& info = lord.FindOrThrow<row::dsplayerinfo>({.infoPlayerId = lord.playerId()});
    const std::string former = info.name().empty() ? DefaultName(lord) : info.name();
    if (former != name && former != DefaultName(lord))
        FindOrAdd<row::formername>(lord, {.name = former}).Set({.endTime = lord.Now() + remembered});
    lord.DeleteAll<row::formername>({.name = name});
    player.Set({.name = name});
    info.Set({.name = name});
    for (const auto& [tag, id, field] : named)
        for (Row* row : lord.All(tag, {{id, lord.playerId()}})) row->Set(field, name);
    for (const auto& [tag, field] : {std::pair{"warcity", "castellanName"}, {"warcountry", "signPlayerName"}})
        for (Row* row : lord.All(tag, {{field, former}})) row->Set(field, name);
}

const OnMessage name{MSG_TAG::Base_Name, [](Lord& lord, const TqrNetMsg& request) {
    const std::string name = request.ReadString();
    const bool isRename = request.ReadLLong() > 0;
    if (const std::string error = CheckInput(name, nameRule); !error.empty())
        return lord.Reply(request, error);
    const Lord* bearer = FindLordNamed(lord.realm(), name);
    if (name == "GM00" || (bearer && bearer != &lord)) return lord.Reply(request, "name is taken");
    auto& info = lord.FindOrThrow<row::dsplayerinfo>({.infoPlayerId = lord.playerId()});
    if (isRename) PayGold(lord, static_cast<int64_t>(PlayerMgr::RenamePrice()));
    if (isRename) info.Set({.useFree = 1});
    Rename(lord, name);
    lord.Reply(request, "");
}};
const RowTimer forgotten{&row::formername::endTime,
                         [](Lord& lord, row::formername& former) { lord.Delete(former); }};

const OnLogin counted{[](Lord& lord) { lord.FindOrThrow<record::player>().Add({.loginNum = 1}); }};

// Sends another lord's card, with the values that their own profile shows.
const OnMessage other{MSG_TAG::Base_ReqOtherPlayerInfo, [](Lord& lord, const TqrNetMsg& request) {
    Lord& other = lord.realm().FindOrThrow(request.ReadLLong());
    ScopedRecordSource scope(other);
    const auto& player = other.FindOrThrow<record::player>();
    const auto* guild = AllianceOf(other);
    TqrNetMsg reply(request.Tag());
    reply.Write("").Write(other.playerId()).Write(player.name()).Write(player.level()).Write(player.exp());
    reply.Write(static_cast<int64_t>(Soldiers().GetLordFightPower()));
    for (const char* attribute : heroAttributes)
        reply.Write(static_cast<int64_t>(Heroes().GetPlayerAttr(attribute)));
    reply.Write(guild ? guild->id() : 0);
    for (const char* field : {"name", "tinyName"}) reply.Write(guild ? guild->Text(field) : "");
    reply.Write(guild ? Alliances().GetTitle(GetRecord<record::guildmember>(MembershipOf(other)->id())) : "");
    for (const char* field : {"flag", "fColor", "fEmblem"}) reply.Write(guild ? guild->Int(field) : 0);
    lord.Send(reply);
}};

}  // namespace
}  // namespace dev
