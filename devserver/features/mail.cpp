// Mails: seen, taken, deleted, written. The player has all of them from the login on, so that no page holds more.
#include "devserver/economy.h"
#include "native/msgtag.h"

namespace dev {
namespace {

enum StatusBit : int64_t { Taken = 1, Deleted = 4 };

DropList Attachments(World& world, const char* tag, int64_t mailId) {
    DropList drops;
    for (Row* item : world.All(tag, {{"mailId", mailId}})) drops.emplace_back(item->Int("type"), item->Int("param"), item->Number("value"));
    return drops;
}

void Remove(World& world, Row& mail) {
    for (Row* item : world.All("mailitem", {{"mailId", mail.id()}})) world.Delete(*item);
    for (Row* piece : world.All("mailexitemparam", {{"mailId", mail.id()}})) world.Delete(*piece);
    world.Delete(mail);
}

Row& ServerMailStatus(Lord& lord, int64_t mailId) {
    World& world = lord;
    world.Must("dsmail", {{"dataId", mailId}});
    Fields fields{{"mailId", mailId}, {"mailPlayerId", lord.playerId()}};
    Row* status = world.One("dsmailstatus", fields);
    return status ? *status : world.Add("dsmailstatus", fields);
}

const On request{MSG_TAG::Mail_Request, [](Lord& lord, const TqrNetMsg& request) {
                     lord.Reply(request, request.ReadLLong(), int64_t{0}, int64_t{0}, int64_t{0});
                 }};

const On serverMails{MSG_TAG::Mail_DsRequest, [](Lord& lord, const TqrNetMsg& request) {
                         lord.Reply(request, request.ReadLLong(), int64_t{0}, int64_t{0}, int64_t{0});
                     }};

const On detail{MSG_TAG::Mail_Detail, [](Lord& lord, const TqrNetMsg& request) { lord.Reply(request, ""); }};

const On read{MSG_TAG::Mail_Read, [](Lord& lord, const TqrNetMsg& request) {
                  if (Row* seen = lord.One("playermail", {{"type", request.ReadLLong()}})) seen->Set("lastMailId", seen->Int("curMailId"));
                  lord.Sync();
              }};

const On take{MSG_TAG::Mail_Take, [](Lord& lord, const TqrNetMsg& request) {
                  Row& mail = lord.Must("mail", {{"dataId", request.ReadLLong()}});
                  Need(mail.Int("status") == 0, "已经领取附件");
                  mail.Set("status", Taken);
                  Give(lord, Attachments(lord, "mailitem", mail.id()));
                  lord.Reply(request, "");
              }};

const On takeServerMail{MSG_TAG::Mail_DsTake, [](Lord& lord, const TqrNetMsg& request) {
                            int64_t id = request.ReadLLong();
                            Row& status = ServerMailStatus(lord, id);
                            Need(status.Int("status") == 0, "已经领取附件");
                            status.Set("status", Taken);
                            Give(lord, Attachments(lord, "dsmailitem", id));
                            lord.Reply(request, "");
                        }};

const On remove{MSG_TAG::Mail_Delete, [](Lord& lord, const TqrNetMsg& request) {
                    int64_t kind = request.ReadLLong(), id = request.ReadLLong();  // 0: all of the kind
                    for (Row* mail : lord.All("mail"))
                        if ((mail->Int("type") & 0xff) == kind && (id == 0 || mail->id() == id)) Remove(lord, *mail);
                    lord.Reply(request, "");
                }};

const On removeServerMail{MSG_TAG::Mail_DsDelete, [](Lord& lord, const TqrNetMsg& request) {
                              Row& status = ServerMailStatus(lord, request.ReadLLong());
                              status.Set("status", status.Int("status") | Deleted);
                              lord.Reply(request, "");
                          }};

// There is one player: only letters to himself arrive.
const On write{MSG_TAG::Mail_Write, [](Lord& lord, const TqrNetMsg& request) {
                   request.ReadLLong();  // the sender is who is logged in
                   World& world = lord;
                   std::string name = world.Must("player", {{"dataId", lord.playerId()}}).Text("name");
                   if (request.ReadLLong() != 1) return lord.Reply(request, "您没有加入联盟", "");
                   if (request.ReadString() != name) return lord.Reply(request, "玩家不存在", "");
                   constexpr int64_t letter = 4;
                   Row& mail = world.Add("mail", {{"type", letter}, {"time", lord.Now()}, {"name", name}, {"desc", request.ReadString()}, {"param", name}});
                   world.Must("playermail", {{"type", letter}}).Set("curMailId", mail.id());
                   lord.Reply(request, "", "");
               }};

}  // namespace
}  // namespace dev
