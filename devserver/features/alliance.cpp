// Alliances: founding, joining, ranks, weekly rewards, guestbook and chat.
#include "devserver/features/alliance.h"
#include "config/alliance.h"
#include "devserver/server.h"

#include "base/format.h"
#include "devserver/economy.h"
#include "devserver/features/alliancecities.h"
#include "devserver/features/chat.h"
#include "devserver/features/mail.h"
#include "devserver/markup.h"
#include "message/alliance.h"
#include "message/social.h"
#include "native/tags/people.h"
#include "record/mail.h"
#include "row/alliance.h"
#include "row/own.h"
#include "row/player.h"
#include "rules/clock/servertime.h"
#include "rules/city/citymgr.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/inputcheck.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {

record::guildmember* MembershipOf(Lord& lord) {
    return lord.FindOne<record::guildmember>({.memPlayerId = lord.playerId()});
}

bool AreAllies(Lord& lord, Lord& other) {
    const record::guildmember *own = MembershipOf(lord), *theirs = MembershipOf(other);
    return own && theirs && own->guildId() == theirs->guildId();
}

record::guild* AllianceOf(Lord& lord) {
    auto* member = MembershipOf(lord);
    return member ? lord.Find<record::guild>(member->guildId()) : nullptr;
}

namespace {

Room AllianceRoom(int64_t guild) { return {Room::Alliance, guild}; }

record::guildmember& RequireMembership(Lord& lord) {
    auto* member = MembershipOf(lord);
    Require(member, "您没有加入联盟");
    return *member;
}
record::guild& RequireAlliance(Lord& lord) {
    return lord.FindOrThrow<record::guild>({.dataId = RequireMembership(lord).guildId()});
}

void RequireRight(Lord& lord, const char* right) {
    Require(Alliances().HaveAuthority(GetRecord<record::guildmember>(RequireMembership(lord).id()), right),
            "权限不足");
}

std::string NameOf(Lord& lord) { return lord.FindOrThrow<record::player>().name(); }
int64_t CountryOf(Lord& lord) { return lord.FindOrThrow<row::dsplayerinfo>().countryId(); }

void DeleteApplications(Realm& realm, int64_t player) {
    RealmView(realm, {{Room::All, 0}}).DeleteAll<record::guildapply>({.applyPlayerId = player});
}

void RequireFreePlace(const record::guild& guild) {
    Require(guild.memberAmt() < Alliances().GetMaxMember(guild.level()), "联盟人数已满");
}

}  // namespace

bool HasEmbassy(Lord& lord) { return LevelOfFunc(lord, CityMgr::BuildingFunc_Embassy) > 0; }

void Announce(record::guild& guild, int64_t kind, const std::string& text,
              const std::vector<PlaceholderValue>& places, int64_t season) {
    RealmView inside(RealmOf(guild), {AllianceRoom(guild.id())});
    inside.Add<row::guildtalk>({.guildId = guild.id(),
                                .time = inside.Now(),
                                .talkType = kind,
                                .content = Markup(text, places),
                                .season = season});
}

void AddMember(Lord& lord, record::guild& guild, int64_t rank) {
    Require(!MembershipOf(lord), "你已经有联盟了");
    lord.Add<record::guildmember>({.memPlayerId = lord.playerId(),
                                   .guildId = guild.id(),
                                   .name = NameOf(lord),
                                   .level = lord.FindOrThrow<record::player>().level(),
                                   .authority = rank,
                                   .joinTime = lord.Now(),
                                   .lastOnline = lord.IsOnline() ? 0 : lord.Now()});
    guild.Add({.memberAmt = 1});
    lord.Enter(AllianceRoom(guild.id()));
    DeleteApplications(lord.realm(), lord.playerId());
    for (auto* mail : lord.All<record::mail>())
        if (MailKindOf(*mail) == MailKind::Letter && LetterKindOf(*mail) == LetterKind::Invitation)
            RemoveMail(lord, *mail);
}

void EarnAllianceDevotion(Lord& lord, const char* deed) {
    auto* member = MembershipOf(lord);
    if (!member) return;
    const int64_t amount = LogicGlobalDef.List("Guild_Devote").Int(deed);
    member->Add({.weekDevote = amount});
    auto& guild = RequireAlliance(lord);
    int64_t level = guild.level(), exp = guild.exp() + amount;
    for (int64_t most; Alliances().GetGuildTmpl(level + 1) && exp >= (most = Alliances().GetMaxExp(level));
         ++level)
        exp -= most;
    guild.Set({.level = level, .exp = exp});
}

namespace {

const SendFilter newsOfSeason{[](Lord& lord, const row::guildtalk& line) {
    const int64_t season = line.season();
    return !season || lord.RoomOf(Room::Season) == season;
}};

// Sends a mail in the name of the alliance.
void SendLetter(Lord& officer, Lord& other, const record::guild& guild, const char* text) {
    const std::string name = guild.name();
    Send(other, {.kind = MailKind::Letter,
                 .name = Markup("{name}的来信", {{"name", name}}),
                 .text = Markup(text, {{"name", name}}),
                 .param = NameOf(officer),
                 .sort = LetterKind::Personal});
}

// Keeps the lord's entry in the member list up to date. If the lord leads the alliance, also updates the
// leader's name and country in the alliance's row.
const OnChange follow{{"player", "dsplayerinfo", "guildmember"}, [](Lord& lord) {
    auto* member = MembershipOf(lord);
    if (!member) return;
    auto& player = lord.FindOrThrow<record::player>();
    member->Set({.name = player.name(), .level = player.level()});
    if (member->authority() != AllianceRank::Leader) return;
    auto& guild = RequireAlliance(lord);
    guild.Set({.presName = player.name(), .countryId = CountryOf(lord)});
}};
const OnLogin come{[](Lord& lord) {
    if (auto* member = MembershipOf(lord)) member->Set({.lastOnline = 0});
}};
const OnLogout go{[](Lord& lord) {
    if (auto* member = MembershipOf(lord); member && member->lastOnline() == 0)
        member->Set({.lastOnline = lord.Now()});
}};

// ---- founding

// All players already have the records of all alliances and members.
const OnRequest list{[](Lord&, const request::Guild_All&) {}};

// Founding the first alliances is free. While any of these are left, reserves one for a
// lord who opens the form.
void ReserveFreeFounding(Lord& lord) {
    constexpr int64_t held = 300;
    auto taken = static_cast<int64_t>(lord.All<record::guild>().size());
    for (Lord* other : lord.realm().Lords())
        if (auto* row = other != &lord ? other->FindOne<record::guildfreecreate>() : nullptr)
            taken += row->token() > lord.Now();
    if (taken < LogicGlobalDef.Int("Guild_FreeCreateAmount"))
        FindOrAdd<record::guildfreecreate>(lord, {.memPlayerId = lord.playerId()})
            .Set({.token = lord.Now() + held});
    else
        lord.DeleteAll<record::guildfreecreate>();
}
const OnRequest members{[](Lord& lord, const request::Guild_Request& request) {
    if (request.guildId == 0) ReserveFreeFounding(lord);
}};

struct NameRule {
    const char *field, *taken;
    InputRule form;
};
const NameRule nameRules[] = {
    {"name", "名称已被使用", nameRule},
    {"tinyName", "简称已被使用", {.nonAscii = false, .most = 3, .least = 3}},
};

// Returns why an alliance can't take this name, or "" if it can.
std::string NameError(RealmView& world, const NameRule& rule, const std::string& name) {
    if (std::string error = CheckInput(name, rule.form); !error.empty()) return error;
    if (name.find("GM") != std::string::npos) return "keyWords:GM";
    return world.FindOne(record::guild::recordTag, {{rule.field, name}}) ? rule.taken : "";
}

void CheckText(const std::string& text) {
    constexpr int longest = 96;
    ThrowIfRefused(CheckInput(text, {.symbols = true, .most = longest}));
}

const OnRequest create{[](Lord& lord, const request::Guild_Create& request) {
    Require(!MembershipOf(lord), "你已经有联盟了");
    CheckText(request.outDesc);
    reply::Guild_Create result{.guildName = "",
                               .nameRefusal = NameError(lord, nameRules[0], request.name),
                               .tinyNameRefusal = NameError(lord, nameRules[1], request.tinyName),
                               .refusal = ""};
    if (!result.nameRefusal.empty() || !result.tinyNameRefusal.empty()) return result;
    auto* free = lord.FindOne<record::guildfreecreate>();
    if (!free || free->token() < lord.Now()) PayGold(lord, AllianceManager::CREATE_PRICE);
    lord.DeleteAll<record::guildfreecreate>();
    auto& guild = lord.Add<record::guild>({.name = request.name,
                                           .tinyName = request.tinyName,
                                           .presName = NameOf(lord),
                                           .level = 1,
                                           .countryId = CountryOf(lord),
                                           .flag = request.flag,
                                           .fColor = request.fColor,
                                           .fEmblem = request.fEmblem,
                                           .outDesc = SanitizeText(lord, request.outDesc)});
    AddMember(lord, guild, AllianceRank::Leader);
    result.guildName = request.name;
    return result;
}};

// ---- joining

// An application is only sent to the alliance's members and to the applicant.
const SendFilter applied{[](Lord& lord, const record::guildapply& apply) {
    const auto* member = MembershipOf(lord);
    return apply.applyPlayerId() == lord.playerId() || (member && member->guildId() == apply.guildId());
}};

void Apply(Lord& lord, record::guild& guild) {
    Require(!lord.FindOne<record::guildapply>({.guildId = guild.id(), .applyPlayerId = lord.playerId()}),
            "已经申请");
    lord.Add<record::guildapply>({.guildId = guild.id(),
                                  .applyPlayerId = lord.playerId(),
                                  .name = NameOf(lord),
                                  .level = lord.FindOrThrow<record::player>().level(),
                                  .fightpower = lord.FindOrThrow<row::dsplayerinfo>().teamFightPowerHistroy(),
                                  .time = lord.Now()});
    guild.Set({.lastApplyTime = lord.Now()});
}

// Returns the lord's mail with this id if it is an invitation to this alliance, or null.
record::mail* InvitationTo(Lord& lord, int64_t guild, int64_t mailId) {
    auto* mail = mailId ? lord.Find<record::mail>(mailId) : nullptr;
    return mail && LetterKindOf(*mail) == LetterKind::Invitation && std::atoll(mail->param().c_str()) == guild
               ? mail
               : nullptr;
}

const OnRequest join{[](Lord& lord, const request::Guild_Join& request) {
    Require(!MembershipOf(lord), "你已经有联盟了");
    auto* guild = lord.Find<record::guild>(request.guildId);
    Require(guild, "联盟不存在");
    auto* letter = InvitationTo(lord, guild->id(), request.mailId.value_or(0));
    Require(letter || guild->joinStyle() != JoinStyle::Closed, "禁止申请");
    Require(letter || lord.FindOrThrow<record::player>().level() >= guild->joinMinLv(), "等级不足");
    RequireFreePlace(*guild);
    const int64_t country = CountryOf(lord), theirs = guild->countryId();
    Require(country || !theirs || !IsNewToWar(lord), "请先选择这个联盟的国家");
    // The lord has no country yet: the next season places them in the allies' country.
    const bool comesToThem = letter && !country;
    Require(comesToThem || country == theirs, "不是相同国家联盟");
    if (letter || guild->joinStyle() == JoinStyle::Open) {
        AddMember(lord, *guild, AllianceRank::Member);
        Announce(*guild, LogicGlobalDef.Int(letter ? "Guild_TalkInviteJoin" : "Guild_TalkJoin"),
                 "{name}加入了联盟", {{"name", NameOf(lord)}});
    } else {
        Apply(lord, *guild);
    }
}};

const OnRequest applications{[](Lord& lord, const request::Guild_ApplyShow&) {
    RequireRight(lord, AllianceManager::Authority::Apply);
    // The client has dropped the applications that it showed before.
    lord.SendToClient(lord.All<record::guildapply>({.guildId = RequireMembership(lord).guildId()}));
}};
const OnRequest decide{[](Lord& lord, const request::Guild_ApplyOpt& request) {
    constexpr int64_t accept = 1;
    const reply::Guild_ApplyOpt done{.refusal = ""};
    RequireRight(lord, AllianceManager::Authority::Apply);
    auto* apply = lord.FindOne<record::guildapply>(
        {.guildId = RequireMembership(lord).guildId(), .applyPlayerId = request.playerId});
    if (!apply) return done;  // another officer has already decided
    auto& guild = RequireAlliance(lord);
    Lord& other = lord.realm().FindOrThrow(request.playerId);
    if (request.decision != accept) {
        lord.Delete(*apply);
        SendLetter(lord, other, guild, "联盟{name}没有接受您的申请。");
        return done;
    }
    if (const int64_t country = CountryOf(other), theirs = guild.countryId();
        country && theirs && country != theirs) {
        lord.Delete(*apply);  // since the application, the player has joined a season in another country
        return reply::Guild_ApplyOpt{.refusal = "该玩家不是本国领主"};
    }
    RequireFreePlace(guild);
    AddMember(other, guild, AllianceRank::Member);
    Announce(guild, LogicGlobalDef.Int("Guild_TalkApproveJoin"), "{name}加入了联盟",
             {{"name", NameOf(other)}});
    SendLetter(lord, other, guild, "欢迎加入联盟{name}！");
    return done;
}};
const OnRequest skip{[](Lord& lord, const request::Guild_ApplySkip&) {
    RequireRight(lord, AllianceManager::Authority::Apply);
    lord.DeleteAll<record::guildapply>({.guildId = RequireMembership(lord).guildId()});
}};

// Sends a page of lords of the country who have no alliance, the highest level first. The client deletes
// these rows when it opens the list again.
const OnRequest recommend{[](Lord& lord, const request::Guild_MemRecommondReq& request) {
    constexpr size_t page = 8;
    std::map<int64_t, Lord*, std::greater<>> free;
    for (Lord* other : lord.realm().Lords()) {
        int64_t id = other->FindOrThrow<record::player>().level() << 32 | other->playerId();
        if ((request.lastId == 0 || id < request.lastId) && other != &lord && !NameOf(*other).empty() &&
            !MembershipOf(*other) && CountryOf(*other) == CountryOf(lord))
            free[id] = other;
    }
    int64_t sent = 0;
    for (auto [id, other] : free) {
        if (sent == page) break;
        ++sent;
        lord.SendToClient<record::guildmemrecommond>(
            {.dataId = id,
             .infoPlayerId = other->playerId(),
             .name = NameOf(*other),
             .level = other->FindOrThrow<record::player>().level(),
             .fightPower = other->FindOrThrow<row::dsplayerinfo>().teamFightPowerHistroy()});
    }
    return reply::Guild_MemRecommondReq{.unused1 = 0, .unused2 = 0, .amount = sent};
}};
const OnRequest invite{[](Lord& lord, const request::Guild_MemInvite& request) {
    RequireRight(lord, AllianceManager::Authority::Invite);
    Lord& other = request.playerId ? lord.realm().FindOrThrow(request.playerId)
                                   : RequireLordNamed(lord.realm(), request.name);
    Require(!MembershipOf(other), "对方已经有联盟了");
    auto& guild = RequireAlliance(lord);
    const int64_t country = CountryOf(other);  // 0: the lord can still join the alliance's country
    Require(!country || country == guild.countryId(), "该玩家不是本国领主");
    const char* text = IsNewToWar(other) && guild.countryId()
                           ? "邀请您加入联盟{name}，它为国家{country}而战。请先在国战中选择这个国家"
                       : HasEmbassy(other) ? "邀请您加入联盟{name}"
                                           : "邀请您加入联盟{name}，建造大使馆后就能看到联盟";
    const std::string home = War().GetHomePlaceName(guild.countryId());
    auto& letter = Send(other, {.kind = MailKind::Letter,
                                .name = Markup("{name}的来信", {{"name", NameOf(lord)}}),
                                .text = Markup(text, {{"name", guild.name()}, {"country", home}}),
                                .sort = LetterKind::Invitation});
    letter.Set({.param = base::Format("%d,%d", guild.id(), letter.id())});
}};

// ---- ranks

void GiveChest(Lord& lord, record::guildmember& member, bool byMail) {
    const int64_t won = member.chest();
    const DevotionRankRange* band = won ? Alliances().GetDevoteRewardTmpl(won >> 16, won & 0xffff) : nullptr;
    member.Set({.chest = 0});
    if (!band) return;
    if (byMail)
        MailUnclaimedRewards(lord, "联盟贡献奖励", {band->drops});
    else
        Give(lord, band->drops);
}

void LeaveAlliance(Lord& lord, const char* text, const char* kind) {
    auto& member = RequireMembership(lord);
    auto& guild = RequireAlliance(lord);
    GiveChest(lord, member, true);
    LeaveCities(lord, guild.id(), guild.memberAmt() <= 1);
    lord.Delete(member);
    lord.Leave(AllianceRoom(guild.id()));
    guild.Add({.memberAmt = -1});
    if (guild.memberAmt() > 0)
        return Announce(guild, LogicGlobalDef.Int(kind), text, {{"name", NameOf(lord)}});
    lord.Clear(AllianceRoom(guild.id()));
    for (const char* tag : {"guildnote", "guildapply"}) lord.DeleteAll(tag, {{"guildId", guild.id()}});
    lord.Delete(guild);
}

void HandOverLeadership(record::guild& guild, record::guildmember& leader, record::guildmember& other) {
    leader.Set({.authority = AllianceRank::ViceLeader});
    other.Set({.authority = AllianceRank::Leader});
    guild.Set({.presName = other.name()});
    Announce(guild, LogicGlobalDef.Int("Guild_TalkBePresident"), "{name}成为了盟主",
             {{"name", other.name()}});
}

void ChangeRank(Lord& lord, record::guildmember& other, bool up) {
    auto& guild = RequireAlliance(lord);
    const int64_t rank = other.authority();
    if (up && rank == AllianceRank::ViceLeader)
        return HandOverLeadership(guild, RequireMembership(lord), other);
    const int64_t next = rank + (up ? 1 : -1);
    Require(next >= AllianceRank::Member, "权限不足");
    const int64_t places = Alliances().guildAuthorityTmpl.Sub(next).amount();
    const auto taken = lord.All<record::guildmember>({.guildId = guild.id(), .authority = next}).size();
    Require(places == 0 || static_cast<int64_t>(taken) < places, "该职位人数已满");
    other.Set({.authority = next});
    Announce(guild, LogicGlobalDef.Int(up ? "Guild_TalkUp" : "Guild_TalkDown"),
             up ? "{name}升职了" : "{name}降职了", {{"name", other.name()}});
}

const OnRequest member{[](Lord& lord, const request::Guild_Member& request) {
    enum { Remove = 1, Raise, Lower };
    const int64_t player = request.playerId, operation = request.operation;
    auto& own = RequireMembership(lord);
    auto& other = lord.FindOrThrow<record::guildmember>({.memPlayerId = player, .guildId = own.guildId()});
    const int64_t rank = other.authority(), ownRank = own.authority();
    if (operation == Remove && player == lord.playerId()) {
        Require(ownRank != AllianceRank::Leader || RequireAlliance(lord).memberAmt() == 1,
                "帮派还有其他成员，不能解散");
        LeaveAlliance(lord, "{name}离开了联盟", "Guild_TalkLeave");
        return;
    }
    RequireRight(lord,
                 operation == Remove ? AllianceManager::Authority::Kick : AllianceManager::Authority::Updown);
    Require(rank != AllianceRank::Leader && (ownRank == AllianceRank::Leader || rank < ownRank), "权限不足");
    if (operation == Remove) {
        SendLetter(lord, lord.realm().FindOrThrow(player), RequireAlliance(lord), "您被请出了联盟{name}。");
        LeaveAlliance(lord.realm().FindOrThrow(player), "{name}被请出了联盟", "Guild_TalkKick");
    } else {
        ChangeRank(lord, other, operation == Raise);
    }
}};

// The request lists settings, each followed by its new values. If the name and the short name both change,
// they cost gold only once, and neither changes if one of them is refused.
const OnMessage change{MSG_TAG::Guild_Change, [](Lord& lord, const TqrNetMsg& request) {
    enum : int64_t { Name, TinyName, OutsideText, InsideText, Flag, JoinRule };
    RequireRight(lord, AllianceManager::Authority::Change);
    auto& guild = RequireAlliance(lord);
    std::map<int64_t, std::string> names;
    for (int count = request.ReadCount(); count > 0; --count) {
        const int64_t key = request.ReadLLong();
        switch (key) {
            case Name:
            case TinyName: names[key] = request.ReadString(); break;
            case OutsideText:
            case InsideText: {
                const std::string text = request.ReadString(),
                                  field = key == OutsideText ? "outDesc" : "inDesc";
                CheckText(text);
                guild.Set(field, SanitizeText(lord, text));
                break;
            }
            case Flag:
                for (const char* field : {"flag", "fColor", "fEmblem"}) guild.Set(field, request.ReadLLong());
                break;
            case JoinRule:
                for (const char* field : {"joinStyle", "joinMinLv"}) guild.Set(field, request.ReadLLong());
                break;
            default:
                throw NetMsgError(
                    base::Format("message %d contains the unknown setting %d", request.Tag(), key));
        }
    }
    std::erase_if(
        names, [&guild](const auto& sent) { return guild.Text(nameRules[sent.first].field) == sent.second; });
    std::map<int64_t, std::string> errors;
    for (const auto& [key, name] : names)
        if (std::string error = NameError(lord, nameRules[key], name); !error.empty())
            errors[key] = std::move(error);
    TqrNetMsg reply(request.Tag());
    reply.Write(static_cast<int64_t>(errors.size()));
    for (const auto& [key, error] : errors) reply.Write(key).Write(error);
    if (errors.empty() && !names.empty()) {
        for (const auto& [key, name] : names) guild.Set(nameRules[key].field, name);
        PayGold(lord, AllianceManager::NAME_CHANGE_PRICE);
    }
    lord.Send(reply);
}};

// ---- the week's devotion

const DailyTimer cities{0, 0, RenewAllianceCities};  // must run before "weekDevote" is reset below
const DailyTimer midnight{0, 0, [](Realm& realm) {
    RealmView everybody(realm, {{Room::All, 0}});
    for (auto* guild : everybody.All<record::guild>()) {
        int64_t place = 0;
        for (const auto& record : Alliances().GetMemberDataByDevote(guild->id())) {
            auto& member = *everybody.Find<record::guildmember>(record->dataId());
            Lord& lord = realm.FindOrThrow(member.memPlayerId());
            ++place;
            // Lords played by the server don't open mails.
            if (member.weekDevote() == 0 || lord.FindOne<row::played>()) continue;
            GiveChest(lord, member, true);  // the previous chest, if it wasn't taken
            member.Set({.chest = place | guild->level() << 16});
        }
    }
    if (ServerDate().weekday != 1) return;
    for (auto* member : everybody.All<record::guildmember>()) {
        member->Add({.devote = member->weekDevote()});
        member->Set({.weekDevote = 0});
    }
}};

const OnRequest chest{[](Lord& lord, const request::Guild_TakeDevoteChest&) {
    Require(RequireMembership(lord).chest() != 0, "没有可领取的奖励");
    GiveChest(lord, RequireMembership(lord), false);
}};

// ---- the guestbook

// All players already have the records of all guestbooks.
const OnRequest notes{[](Lord&, const request::Guild_NoteShow&) {}};
const OnRequest writeNote{[](Lord& lord, const request::Guild_NoteWrite& request) {
    constexpr size_t kept = 50;
    Require(lord.Find<record::guild>(request.guildId), "联盟不存在");
    Require(!request.text.empty(), "不能发送空消息");
    CheckText(request.text);
    auto& note = lord.Add<row::guildnote>({.guildId = request.guildId,
                                           .noteName = NameOf(lord),
                                           .note = SanitizeText(lord, request.text),
                                           .time = lord.Now(),
                                           .notePlayerId = lord.playerId()});
    if (auto* guild = AllianceOf(lord)) {
        note.Set({.noteGuildId = guild->id(),
                  .nodeGuildTinyName = guild->tinyName(),
                  .nodeGuildFlag = guild->flag(),
                  .nodeGuildFColor = guild->fColor(),
                  .nodeGuildFEmblem = guild->fEmblem()});
    }
    DeleteAllButNewest(lord, lord.All<row::guildnote>({.guildId = request.guildId}), kept);
}};
const OnRequest deleteNote{[](Lord& lord, const request::Guild_NoteDelete& request) {
    RequireRight(lord, AllianceManager::Authority::Note);
    if (auto* note = lord.Find<row::guildnote>(request.guildnoteId)) {
        Require(note->guildId() == RequireMembership(lord).guildId(), "权限不足");
        lord.Delete(*note);
    }
}};

// ---- chat

const OnRequest talk{[](Lord& lord, const request::Guild_TalkCreate& request) {
    constexpr size_t kept = 200;
    CheckSpoken(request.text);
    lord.Add<row::guildtalk>({.guildId = RequireMembership(lord).guildId(),
                              .time = lord.Now(),
                              .type = 1,
                              .talkPlayerId = lord.playerId(),
                              .talkPlayerName = NameOf(lord),
                              .talkParam = OfficeIcon(lord),
                              .content = SanitizeText(lord, request.text)});
    DeleteAllButNewest(lord, lord.All<row::guildtalk>(), kept);
}};
// The request for older chat lines. The reply is empty, since members already have all stored lines.
const OnRequest olderTalk{[](Lord&, const request::Guild_TalkRequest&) {
    return reply::Guild_TalkRequest{.unused1 = 0, .unused2 = 0, .amount = 0};
}};

}  // namespace
}  // namespace dev
