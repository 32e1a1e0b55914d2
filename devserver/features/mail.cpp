// Mails: sending, reading, taking gifts, deleting. A lord has all stored mails from the login on, so
// there are no further pages.
#include "devserver/features/mail.h"
#include "devserver/server.h"

#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "devserver/markup.h"
#include "message/mail.h"
#include "native/tags/people.h"
#include "record/alliance.h"
#include "record/mail.h"
#include "record/player.h"
#include "row/own.h"
#include "rules/economy/dropmanager.h"
#include "rules/social/alliancemanager.h"

namespace dev {

void RemoveMail(Lord& lord, record::mail& mail) {
    for (const char* part : {"mailitem", "mailexitemparam"}) lord.DeleteAll(part, {{"mailId", mail.id()}});
    if (IsSummary(mail))
        for (auto* fight : lord.All<record::maildetail>({.exTag = mail.exTag()})) {
            lord.DeleteAll<record::maildetailexparam>({.mailDetailId = fight->id()});
            lord.Delete(*fight);
        }
    const int64_t kind = MailKindOf(mail);
    lord.Delete(mail);
    auto* seen = lord.FindOne<record::playermail>({.type = kind});
    if (seen && std::ranges::none_of(lord.All<record::mail>(), [&](const record::mail* other) {
        return MailKindOf(*other) == kind && other->id() > seen->lastMailId();
    }))
        seen->Set({.lastMailId = seen->curMailId()});  // no new mail is left
}

namespace {

enum StatusBit : int64_t { Taken = 1, Deleted = 4 };

bool HoldsGifts(Lord& lord, const record::mail& mail) {
    ScopedRecordSource scope(lord);
    return AttachmentStateOf(mail) == AttachmentState::Waiting;
}

// Deletes mails of this kind that are older than a month, and the oldest ones if more than 100 are left.
// Mails with gifts are kept until the gifts are taken, except for lords played by the server, who open none.
void DeleteOldMails(Lord& lord, int64_t kind) {
    constexpr size_t kept = 100;
    constexpr int64_t month = 30 * secondsPerDay;
    const bool isPlayed = lord.FindOne<row::played>();
    std::vector<record::mail*> free;
    for (auto* mail : lord.All<record::mail>()) {
        if (MailKindOf(*mail) != kind || (!isPlayed && HoldsGifts(lord, *mail))) continue;
        if (mail->time() + month < lord.Now())
            RemoveMail(lord, *mail);
        else
            free.push_back(mail);
    }
    for (size_t i = 0; i + kept < free.size(); ++i) RemoveMail(lord, *free[i]);
}

}  // namespace

record::mail& Send(Lord& lord, const Mail& mail) {
    // Marks a summary, whose items are only listed: the lord already has them.
    constexpr int64_t onlyShown = 1 << 16;
    auto& row =
        lord.Add<record::mail>({.type = mail.kind | mail.sort << 8 | (mail.fights.empty() ? 0 : onlyShown),
                                .status = mail.status,
                                .time = lord.Now(),
                                .name = mail.name,
                                .desc = mail.text,
                                .icon = mail.kind,
                                .param = mail.param,
                                .exTag = mail.fights});
    for (const Drop& gift : DropManager::MergeDropAry({mail.gifts}))
        lord.Add<record::mailitem>({.mailId = row.id(),
                                    .type = gift.type,
                                    .param = gift.param,
                                    .value = static_cast<int64_t>(gift.amount)});
    if (!mail.battle.empty()) lord.Add<record::mailexitemparam>({.mailId = row.id(), .val = mail.battle});
    FindOrAdd<record::playermail>(lord, {.type = mail.kind}).Set({.curMailId = row.id()});
    DeleteOldMails(lord, mail.kind);
    return row;
}

void MailUnclaimedRewards(Lord& lord, const std::string& event, const std::vector<DropList>& rewards) {
    if (rewards.empty()) return;
    Send(lord, {.name = Markup(event),
                .text = Markup("您已达成但尚未领取的目标奖励。"),
                .gifts = DropManager::MergeDropAry(rewards)});
}

namespace {

DropList Attachments(Lord& lord, const char* tag, int64_t mailId) {
    DropList drops;
    for (Row* item : lord.All(tag, {{"mailId", mailId}}))
        drops.emplace_back(item->Int("type"), item->Int("param"), item->Number("value"));
    return drops;
}

record::dsmailstatus& ServerMailStatus(Lord& lord, int64_t mailId) {
    lord.FindOrThrow<record::dsmail>({.dataId = mailId});
    return FindOrAdd<record::dsmailstatus>(lord, {.mailId = mailId, .mailPlayerId = lord.playerId()});
}

// The client asks for older mails than those that it has. The replies are empty, since it
// already has all of them.
const OnRequest olderMails{[](Lord&, const request::Mail_Request& request) {
    return reply::Mail_Request{.kind = request.kind, .unused1 = 0, .unused2 = 0, .amount = 0};
}};
const OnRequest serverMails{[](Lord&, const request::Mail_DsRequest& request) {
    return reply::Mail_DsRequest{.kind = request.kind, .unused1 = 0, .unused2 = 0, .amount = 0};
}};

const OnRequest read{[](Lord& lord, const request::Mail_Read& request) {
    if (auto* seen = lord.FindOne<record::playermail>({.type = request.kind}))
        seen->Set({.lastMailId = seen->curMailId()});
}};

const OnRequest takeMail{[](Lord& lord, const request::Mail_Take& request) {
    auto& mail = lord.FindOrThrow<record::mail>({.dataId = request.mailId});
    Require(HoldsGifts(lord, mail), "已经领取附件");
    mail.Set({.status = Taken});
    Give(lord, Attachments(lord, "mailitem", mail.id()));
}};
const OnRequest takeServerMail{[](Lord& lord, const request::Mail_DsTake& request) {
    auto& status = ServerMailStatus(lord, request.dsmailId);
    Require(status.status() == 0, "已经领取附件");
    status.Set({.status = Taken});
    Give(lord, Attachments(lord, "dsmailitem", request.dsmailId));
}};

const OnRequest remove{[](Lord& lord, const request::Mail_Delete& request) {
    for (auto* mail : lord.All<record::mail>())
        if (MailKindOf(*mail) == request.kind && (request.mailId == 0 || mail->id() == request.mailId) &&
            !HoldsGifts(lord, *mail))
            RemoveMail(lord, *mail);
}};
const OnRequest removeServerMail{[](Lord& lord, const request::Mail_DsDelete& request) {
    auto& status = ServerMailStatus(lord, request.dsmailId);
    Require(status.status() != 0 || Attachments(lord, "dsmailitem", request.dsmailId).empty(),
            "请先领取附件");
    status.Set({.status = status.status() | Deleted});
}};

// ---- letters

void SendLetter(Lord& from, Lord& to, const std::string& text) {
    const std::string name = from.FindOrThrow<record::player>().name();
    Send(to, {.kind = MailKind::Letter,
              .name = Markup("{name}的来信", {{"name", name}}),
              .text = SanitizeText(from, text),
              .param = name,
              .sort = LetterKind::Personal});
}

void WriteToAlliance(Lord& lord, int64_t audience, const std::string& text) {
    enum : int64_t { All = 1, Elite = 3, Officers };
    constexpr int64_t eliteDevotion = 998;
    const auto* own = MembershipOf(lord);
    Require(own, "您没有加入联盟");
    Require(Alliances().HaveAuthority(GetRecord<record::guildmember>(own->id()),
                                      AllianceManager::Authority::Mail),
            "权限不足");
    for (auto* member : lord.All<record::guildmember>({.guildId = own->guildId()})) {
        const bool office = member->authority() != AllianceRank::Member;
        if (member->id() != own->id() &&
            (audience == All || office || (audience == Elite && member->weekDevote() > eliteDevotion)))
            SendLetter(lord, lord.realm().FindOrThrow(member->memPlayerId()), text);
    }
}

const OnMessage write{MSG_TAG::Mail_Write, [](Lord& lord, const TqrNetMsg& request) {
    constexpr int64_t toOne = 1;
    constexpr size_t longest = 1500;  // bytes: 500 Chinese characters
    request.ReadLLong();  // the sender's id, known from the login
    const bool personal = request.ReadLLong() == toOne;
    const std::string name = personal ? request.ReadString() : "";
    const int64_t audience = personal ? 0 : request.ReadLLong();
    const std::string text = request.ReadString();
    Require(!text.empty(), "邮件内容不能为空");
    Require(text.size() <= longest, "消息太长");
    if (personal)
        SendLetter(lord, RequireLordNamed(lord.realm(), name), text);
    else
        WriteToAlliance(lord, audience, text);
    lord.Reply(request, "", "");
}};

}  // namespace
TqrNetMsg LetterTo(const std::string& name, const std::string& text) {
    constexpr int toOne = 1;
    return TqrNetMsg(MSG_TAG::Mail_Write).Write(0).Write(toOne).Write(name).Write(text);
}

}  // namespace dev
