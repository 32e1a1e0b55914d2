#include "app/controls/askserver.h"

#include "app/controls/feedback.h"
#include "app/controls/recordwait.h"
#include "app/controls/usedup.h"
#include "engine/node.h"
#include "native/tags/refusals.h"

namespace {

Kept<AcceptedCallback> AwaitExpectedChanges(Kept<AcceptedCallback> agreed) {
    const Kept<bool()> haveChanged = MakeExpectedChangeCheck();
    if (!haveChanged) return agreed;
    return [agreed = std::move(agreed), haveChanged](const TqrNetMsg& reply) {
        if (agreed) agreed(reply);
        // Replies of some types may contain a refusal that only `agreed` reads. A refused request changes no
        // records, so the player doesn't wait for changes after a reply of such a type.
        const bool mayRefuse = RefusalOf(reply.Tag()) == Refusal::ReportOfField;
        if (!mayRefuse) AwaitRecords(haveChanged, nullptr, WaitMode::PlayerWaits);
    };
}

MessageDelegate::Reply MakeReplyHandler(Kept<AcceptedCallback> agreed, Kept<Failed> failed) {
    return [agreed = std::move(agreed), failed](const TqrNetMsg& reply) {
        // Some replies begin with other texts, which `agreed` reads.
        const Refusal form = RefusalOf(reply.Tag());
        const bool mayBegin = form == Refusal::FirstText || form == Refusal::Notice;
        if (std::string refusal = mayBegin ? reply.ReadRefusal() : ""; !refusal.empty()) {
            FloatMsg(refusal, false);
            if (failed) failed(NoReply::Refused);
        } else if (agreed) {
            agreed(reply);
        }
    };
}

}  // namespace

void AskServer(const engine::Node& owner, const TqrNetMsg& request, AcceptedCallback agreed, Failed failed) {
    AskServer(request, agreed ? owner.WeakCallback(std::move(agreed)) : Kept<AcceptedCallback>(),
              failed ? owner.WeakCallback(std::move(failed)) : Kept<Failed>());
}

void AskServer(const TqrNetMsg& request, Kept<AcceptedCallback> agreed, Kept<Failed> failed) {
    MsgDelegate.SendMsg(request, true, MakeReplyHandler(AwaitExpectedChanges(std::move(agreed)), failed),
                        failed);
}

void AskServerInBackground(const TqrNetMsg& request, Kept<AcceptedCallback> agreed, Kept<Failed> failed) {
    MsgDelegate.SendMsg(request, false, MakeReplyHandler(std::move(agreed), failed), failed);
}

void AskServerQuietly(const engine::Node& owner, const TqrNetMsg& request, AcceptedCallback agreed,
                      std::function<void(const std::string&)> refused) {
    MsgDelegate.SendMsg(request, true, owner.WeakCallback([=](const TqrNetMsg& reply) {
        const std::string refusal = reply.ReadRefusal();
        refusal.empty() ? agreed(reply) : refused(refusal);
    }));
}

void AskServer(const engine::Node& owner, int tag, const MessageDelegate::Values& values,
               AcceptedCallback agreed, Failed failed) {
    AskServer(owner, MessageDelegate::BuildMessage(tag, values), std::move(agreed), std::move(failed));
}
void AskServer(int tag, const MessageDelegate::Values& values, Kept<AcceptedCallback> agreed,
               Kept<Failed> failed) {
    AskServer(MessageDelegate::BuildMessage(tag, values), std::move(agreed), std::move(failed));
}
void AskServerInBackground(int tag, const MessageDelegate::Values& values, Kept<AcceptedCallback> agreed,
                           Kept<Failed> failed) {
    AskServerInBackground(MessageDelegate::BuildMessage(tag, values), std::move(agreed), std::move(failed));
}
