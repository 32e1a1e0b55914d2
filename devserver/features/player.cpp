// A lord's name and profile.
#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "message/player.h"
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

const OnRequest name{[](Lord& lord, const request::Base_Name& request) {
    ThrowIfRefused(CheckInput(request.name, nameRule));
    const Lord* bearer = FindLordNamed(lord.realm(), request.name);
    Require(request.name != "GM00" && (!bearer || bearer == &lord), "name is taken");
    auto& info = lord.FindOrThrow<row::dsplayerinfo>({.infoPlayerId = lord.playerId()});
    if (request.isRename) PayGold(lord, PlayerMgr::RenamePrice());
    if (request.isRename) info.Set({.useFree = 1});
    Rename(lord, request.name);
}};
const RowTimer forgotten{&row::formername::endTime,
                         [](Lord& lord, row::formername& former) { lord.Delete(former); }};

const OnLogin counted{[](Lord& lord) { lord.FindOrThrow<record::player>().Add({.loginNum = 1}); }};

// Sends another lord's card, with the values that their own profile shows.
const OnRequest other{[](Lord& lord, const request::Base_ReqOtherPlayerInfo& request) {
    Lord& other = lord.realm().FindOrThrow(request.playerId);
    ScopedRecordSource scope(other);
    const auto& player = other.FindOrThrow<record::player>();
    const auto attribute = [](const char* name) {
        return static_cast<int64_t>(Heroes().GetPlayerAttr(name));
    };
    reply::Base_ReqOtherPlayerInfo info{.playerId = other.playerId(),
                                        .name = player.name(),
                                        .level = player.level(),
                                        .exp = player.exp(),
                                        .fightPower = static_cast<int64_t>(Soldiers().GetLordFightPower()),
                                        .attack = attribute("attack"),
                                        .defence = attribute("defence"),
                                        .magic = attribute("magic"),
                                        .soldiers = attribute("soldiers"),
                                        .guildId = 0,
                                        .guildName = "",
                                        .guildTinyName = "",
                                        .guildTitle = "",
                                        .guildFlag = 0,
                                        .guildFColor = 0,
                                        .guildFEmblem = 0};
    if (const auto* guild = AllianceOf(other)) {
        info.guildId = guild->id();
        info.guildName = guild->name();
        info.guildTinyName = guild->tinyName();
        info.guildTitle = Alliances().GetTitle(GetRecord<record::guildmember>(MembershipOf(other)->id()));
        info.guildFlag = guild->flag();
        info.guildFColor = guild->fColor();
        info.guildFEmblem = guild->fEmblem();
    }
    return info;
}};

}  // namespace
}  // namespace dev
