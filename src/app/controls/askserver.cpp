#include "app/controls/askserver.h"

#include "app/controls/feedback.h"
#include "app/controls/recordwait.h"
#include "app/controls/usedup.h"
#include "engine/node.h"
#include "native/tags/refusals.h"

namespace {

AcceptedCallback AwaitExpectedChanges(AcceptedCallback agreed) {
    const std::function<bool()> haveChanged = MakeExpectedChangeCheck();
    if (!haveChanged) return agreed;
    return [agreed = std::move(agreed), haveChanged](const TqrNetMsg& reply) {
        if (agreed) agreed(reply);
        // Replies of some types may contain a refusal that only `agreed` reads. A refused request changes no
        // records, so the player doesn't wait for changes after a reply of such a type.
        const bool mayRefuse = RefusalOf(reply.Tag()) == Refusal::ReportOfField;
        if (!mayRefuse) AwaitRecords(haveChanged, nullptr, WaitMode::PlayerWaits);
    };
}

MessageDelegate::Reply MakeReplyHandler(AcceptedCallback agreed, Failed failed) {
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
const MessageDelegate::Failed& AsPlainFunction(const Failed& failed) { return failed; }

}  // namespace

void AskServer(const engine::Node& owner, int tag, const MessageDelegate::Values& values,
               AcceptedCallback agreed, Failed failed) {
    if (agreed) agreed = owner.WeakCallback(std::move(agreed));
    if (failed) failed = owner.WeakCallback(std::move(failed));
    AskServer(tag, values, std::move(agreed), std::move(failed));
}

void AskServer(int tag, const MessageDelegate::Values& values, AcceptedCallback agreed, Failed failed) {
    MsgDelegate.SendSimpleWaitingMsg(tag, values, true,
                                     MakeReplyHandler(AwaitExpectedChanges(std::move(agreed)), failed),
                                     AsPlainFunction(failed));
}

void AskServer(const TqrNetMsg& request, AcceptedCallback agreed, Failed failed) {
    MsgDelegate.SendMsg(request, true, MakeReplyHandler(AwaitExpectedChanges(std::move(agreed)), failed),
                        AsPlainFunction(failed));
}

void AskServerInBackground(int tag, const MessageDelegate::Values& values, AcceptedCallback agreed,
                           Failed failed) {
    MsgDelegate.SendSimpleWaitingMsg(tag, values, false, MakeReplyHandler(std::move(agreed), failed),
                                     AsPlainFunction(failed));
}
