// Alliances: who is in them, what officers change, invitations and the guestbook.
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/social/alliancemanager.h"

namespace dev {
namespace {

Row& Own(Lord& lord) {
    return lord.Must("guildmember", {{"memPlayerId", lord.playerId()}});
}
Row& OwnGuild(Lord& lord) {
    return lord.Must("guild", {{"dataId", Own(lord).Int("guildId")}});
}

void Tell(Lord& lord, int64_t guild, int64_t kind, const std::string& text) {
    lord.Add("guildtalk",
                        {{"guildId", guild}, {"time", lord.Now()}, {"talkType", kind}, {"content", text}});
}

// Every reader sees it in his own language.
std::string About(const std::string& name, const std::string& text) { return "{name}" + text + "<rep val='name=" + name + "'/>"; }

void Enter(Lord& lord, Row& guild, int64_t player, const std::string& name, int64_t level,
           int64_t rank) {
    lord.Add("guildmember", {{"memPlayerId", player},
                                        {"guildId", guild.id()},
                                        {"name", name},
                                        {"level", level},
                                        {"authority", rank},
                                        {"joinTime", lord.Now()}});
    guild.Add("memberAmt", 1);
    constexpr int64_t joined = 2;
    Tell(lord, guild.id(), joined, About(name, "加入了联盟"));
}

void EnterSelf(Lord& lord, Row& guild, int64_t rank) {
    Need(!lord.One("guildmember", {{"memPlayerId", lord.playerId()}}), "你已经有联盟了");
    Row& player = lord.Must("player");
    Enter(lord, guild, lord.playerId(), player.Text("name"), player.Int("level"), rank);
}

// Times of the world's rows, on the first login; alliances stand in the player's country, but for the last
// one.
const OnLogin begin([](Lord& lord) {
    World& world = lord;
    if (!world.One("guildmember", {{"joinTime", 0}})) return;
    constexpr int64_t hour = 3600, day = 86400;
    for (Row* member : world.All("guildmember")) {
        member->Set("joinTime", lord.Now() - (member->id() > 8 ? 2 * hour : 30 * day));
        constexpr int64_t away[] = {0, 0, 0, 40, 300, 5 * hour, 0, 3 * day, 45 * day};
        member->Set("lastOnline", away[member->id() % 9] ? lord.Now() - away[member->id() % 9] : 0);
    }
    for (const char* tag : {"guildapply", "guildnote"}) {
        auto rows = world.All(tag);
        for (size_t i = 0; i < rows.size(); ++i)
            rows[i]->Set("time", lord.Now() - static_cast<int64_t>(rows.size() - i) * 7 * hour);
    }
});
const OnChange follow([](Lord& lord) {
    Row* info = lord.One("dsplayerinfo", {{"infoPlayerId", lord.playerId()}});
    if (!info) return;
    constexpr int64_t foreign = 6, countries = 6;
    for (Row* guild : lord.All("guild")) {
        int64_t own = info->Int("countryId");
        guild->Set("countryId", guild->id() == foreign ? own % countries + 1 : own);
    }
});

const On list{MSG_TAG::Guild_All, [](Lord& lord, const TqrNetMsg& request) { lord.Reply(request); }};
const On members{MSG_TAG::Guild_Request,
                 [](Lord& lord, const TqrNetMsg& request) { lord.Reply(request); }};

const On create{
    MSG_TAG::Guild_Create, [](Lord& lord, const TqrNetMsg& request) {
        World& world = lord;
        request.ReadLLong();  // the player
        std::string name = request.ReadString(), tinyName = request.ReadString(), text = request.ReadString();
        int64_t flag = request.ReadLLong(), color = request.ReadLLong(), emblem = request.ReadLLong(),
                token = request.ReadLLong();
        std::string nameError = world.One("guild", {{"name", name}}) ? "名称已被使用" : "",
                    tinyError = world.One("guild", {{"tinyName", tinyName}}) ? "简称已被使用" : "";
        if (name.find("GM") != std::string::npos) nameError = "keyWords:GM";
        if (!nameError.empty() || !tinyError.empty())
            return lord.Reply(request, "", nameError, tinyError, "");
        if (Row* free = world.One("guildfreecreate", {{"memPlayerId", lord.playerId()}}); free && token)
            world.Delete(*free);
        else
            PayGold(lord, AllianceManager::CREATE_PRICE);
        Row& guild = world.Add("guild", {{"name", name},
                                         {"tinyName", tinyName},
                                         {"presName", world.Must("player").Text("name")},
                                         {"level", 1},
                                         {"outDesc", text},
                                         {"flag", flag},
                                         {"fColor", color},
                                         {"fEmblem", emblem}});
        EnterSelf(lord, guild, AllianceRank::Leader);
        lord.Reply(request, "", "", "", "");
    }};

const On join{MSG_TAG::Guild_Join, [](Lord& lord, const TqrNetMsg& request) {
                  request.ReadLLong();  // the player
                  Row& guild = lord.Must("guild", {{"dataId", request.ReadLLong()}});
                  bool invited = !request.AtEnd();
                  Need(invited || guild.Int("joinStyle") != JoinStyle::Closed, "禁止申请");
                  Need(guild.Int("memberAmt") < Alliances().GetMaxMember(guild.Int("level")), "联盟人数已满");
                  if (invited || guild.Int("joinStyle") == JoinStyle::Open)
                      EnterSelf(lord, guild, AllianceRank::Member);
                  lord.Reply(request, "");
              }};

void Leave(Lord& lord, Row& member, const char* text, int64_t kind) {
    World& world = lord;
    Row& guild = world.Must("guild", {{"dataId", member.Int("guildId")}});
    Tell(lord, guild.id(), kind, About(member.Text("name"), text));
    guild.Add("memberAmt", -1);
    world.Delete(member);
    if (guild.Int("memberAmt") == 0) world.Delete(guild);
}

const On member{
    MSG_TAG::Guild_Member, [](Lord& lord, const TqrNetMsg& request) {
        enum { Remove = 1, Raise, Lower };
        Row& other = lord.Must("guildmember", {{"memPlayerId", request.ReadLLong()}});
        Row& own = Own(lord);
        int64_t operation = request.ReadLLong(), rank = other.Int("authority");
        if (operation == Remove && other.id() == own.id()) {
            Leave(lord, own, "离开了联盟", 5);
        } else {
            Need(other.Int("guildId") == own.Int("guildId") && rank != AllianceRank::Leader &&
                     (own.Int("authority") == AllianceRank::Leader || rank < own.Int("authority")),
                 "权限不足");
            if (operation == Remove) {
                Leave(lord, other, "被请出了联盟", 1);
            } else if (operation == Raise && rank == AllianceRank::ViceLeader) {
                own.Set("authority", rank);
                other.Set("authority", AllianceRank::Leader);
                OwnGuild(lord).Set("presName", other.Text("name"));
            } else {
                other.Set("authority",
                          operation == Raise ? rank + 1 : std::max(AllianceRank::Member + 0L, rank - 1));
            }
        }
        lord.Reply(request, "");
    }};

const On change{
    MSG_TAG::Guild_Change, [](Lord& lord, const TqrNetMsg& request) {
        constexpr const char* texts[] = {"name", "tinyName", "outDesc", "inDesc"};
        Row& guild = OwnGuild(lord);
        std::vector<std::pair<int64_t, std::string>> errors;
        int count = request.ReadCount();
        for (int i = 0; i < count; ++i) {
            int64_t key = request.ReadLLong();
            if (key < 4) {
                std::string text = request.ReadString();
                Row* other = key < 2 ? lord.One("guild", {{texts[key], text}}) : nullptr;
                if (other && other->id() != guild.id())
                    errors.emplace_back(key, key == 0 ? "名称已被使用" : "简称已被使用");
                else
                    guild.Set(texts[key], text);
            } else if (key == 4) {
                for (const char* field : {"flag", "fColor", "fEmblem"}) guild.Set(field, request.ReadLLong());
            } else {
                for (const char* field : {"joinStyle", "joinMinLv"}) guild.Set(field, request.ReadLLong());
            }
        }
        TqrNetMsg reply(request.ReadType());
        reply.Write(static_cast<int64_t>(errors.size()));
        for (const auto& [key, error] : errors) reply.Write(key).Write(error);
        lord.Send(reply);
    }};

const On applications{MSG_TAG::Guild_ApplyShow,
                      [](Lord& lord, const TqrNetMsg& request) { lord.Reply(request, ""); }};
const On decide{MSG_TAG::Guild_ApplyOpt, [](Lord& lord, const TqrNetMsg& request) {
                    constexpr int64_t accept = 1;
                    Row& apply = lord.Must("guildapply", {{"applyPlayerId", request.ReadLLong()}});
                    if (request.ReadLLong() == accept)
                        Enter(lord, OwnGuild(lord), apply.Int("applyPlayerId"), apply.Text("name"),
                              apply.Int("level"), AllianceRank::Member);
                    lord.Delete(apply);
                    lord.Reply(request, "");
                }};
const On skip{MSG_TAG::Guild_ApplySkip, [](Lord& lord, const TqrNetMsg& request) {
                  for (Row* apply : lord.All("guildapply", {{"guildId", OwnGuild(lord).id()}}))
                      lord.Delete(*apply);
                  lord.Reply(request, "");
              }};

// Eighteen players without an alliance, eight to a page. The client forgets them when it opens the list anew.
const On recommend{MSG_TAG::Guild_MemRecommondReq, [](Lord& lord, const TqrNetMsg& request) {
                       constexpr int64_t page = 8, total = 18;
                       int64_t last = request.ReadLLong(), sent = 0;
                       for (int64_t id = (last ? last : total + 1) - 1; id > 0 && sent < page; --id, ++sent) {
                           if (Row* old = lord.Find("guildmemrecommond", id))
                               lord.Delete(*old);
                           lord.Add("guildmemrecommond", {{"dataId", id},
                                                                     {"infoPlayerId", 2300 + id},
                                                                     {"name", "游侠" + std::to_string(id)},
                                                                     {"level", 4 + id},
                                                                     {"fightPower", 900 * id}});
                       }
                       lord.Reply(request, 0, 0, sent);
                   }};
const On invite{MSG_TAG::Guild_MemInvite, [](Lord& lord, const TqrNetMsg& request) {
                    request.ReadLLong();  // the player, when he comes from the list
                    lord.Reply(request,
                                  lord.One("guildmemrecommond", {{"name", request.ReadString()}})
                                      ? ""
                                      : "玩家不存在");
                }};

const On chest{MSG_TAG::Guild_TakeDevoteChest, [](Lord& lord, const TqrNetMsg& request) {
                   Row& own = Own(lord);
                   int64_t won = own.Int("chest");
                   const DevoteBand* band =
                       won ? Alliances().GetDevoteRewardTmpl(won >> 16 & 0xff, won & 0xffff) : nullptr;
                   Need(band, "没有可领取的奖励");
                   Give(lord, band->drops);
                   own.Set("chest", 0);
                   lord.Reply(request, "");
               }};

const On notes{MSG_TAG::Guild_NoteShow,
               [](Lord& lord, const TqrNetMsg& request) { lord.Reply(request); }};
const On writeNote{MSG_TAG::Guild_NoteWrite, [](Lord& lord, const TqrNetMsg& request) {
                       World& world = lord;
                       request.ReadLLong();  // the player
                       int64_t place = request.ReadLLong();
                       Row& note = world.Add("guildnote", {{"guildId", place},
                                                           {"noteName", world.Must("player").Text("name")},
                                                           {"note", request.ReadString()},
                                                           {"time", lord.Now()}});
                       if (Row* own = world.One("guildmember", {{"memPlayerId", lord.playerId()}})) {
                           Row& guild = world.Must("guild", {{"dataId", own->Int("guildId")}});
                           note.Set("noteGuildId", guild.id());
                           note.Set("nodeGuildTinyName", guild.Text("tinyName"));
                           note.Set("nodeGuildFlag", guild.Int("flag"));
                           note.Set("nodeGuildFColor", guild.Int("fColor"));
                           note.Set("nodeGuildFEmblem", guild.Int("fEmblem"));
                       }
                       lord.Reply(request, "");
                   }};
const On deleteNote{
    MSG_TAG::Guild_NoteDelete, [](Lord& lord, const TqrNetMsg& request) {
        lord.Delete(lord.Must("guildnote", {{"dataId", request.ReadLLong()}}));
        lord.Reply(request, "");
    }};

}  // namespace
}  // namespace dev
