#include "app/controls/askserver.h"

#include "app/controls/feedback.h"
#include "app/controls/recordwait.h"
#include "app/controls/usedup.h"
#include "engine/node.h"
#include "native/tags/refusals.h"

namespace {

Agreed AwaitExpectedChanges(Agreed agreed) {
    const std::function<bool()> isHeard = ExpectedChangeCheck();
    if (!isHeard) return agreed;
    return [agreed = std::move(agreed), isHeard](const TqrNetMsg& reply) {
        if (agreed) agreed(reply);
        // A reply of this type may contain a refusal that only `agreed` reads. No records would change then,
        // so the player doesn't wait after such a reply.
        const bool mayRefuse = RefusalOf(reply.ReadType()) == Refusal::ReportOfField;
        if (!mayRefuse) AwaitRecords(isHeard, nullptr, Meanwhile::PlayerWaits);
    };
}

MessageDelegate::Reply MakeReplyHandler(Agreed agreed, Failed failed) {
    return [agreed = std::move(agreed), failed](const TqrNetMsg& reply) {
        if (std::string refusal = reply.ReadRefusal(); !refusal.empty()) {
            FloatMsg(refusal, false);
            if (failed) failed(NoReply::Refused);
        } else if (agreed) {
            agreed(reply);
        }
    };
}

// Converts a `Failed` to its base class, a std::function. Passed directly, it would be wrapped in a new
// std::function, and an empty callback would no longer look empty.
const MessageDelegate::Failed& Plain(const Failed& failed) { return failed; }

}  // namespace

void AskServer(const engine::Node& owner, int tag, const MessageDelegate::Values& values, Agreed agreed,
               Failed failed) {
    if (agreed) agreed = owner.Tied(std::move(agreed));
    if (failed) failed = owner.Tied(std::move(failed));
    AskServer(tag, values, std::move(agreed), std::move(failed));
}

void AskServer(int tag, const MessageDelegate::Values& values, Agreed agreed, Failed failed) {
    MsgDelegate.SendSimpleWaitingMsg(
        tag, values, true, MakeReplyHandler(AwaitExpectedChanges(std::move(agreed)), failed), Plain(failed));
}

void AskServer(const TqrNetMsg& request, Agreed agreed, Failed failed) {
    MsgDelegate.SendMsg(request, true, MakeReplyHandler(AwaitExpectedChanges(std::move(agreed)), failed),
                        Plain(failed));
}

void AskQuietly(int tag, const MessageDelegate::Values& values, Agreed agreed, Failed failed) {
    MsgDelegate.SendSimpleWaitingMsg(tag, values, false, MakeReplyHandler(std::move(agreed), failed),
                                     Plain(failed));
}
