#include "app/controls/askserver.h"

#include "app/controls/feedback.h"
#include "app/controls/recordwait.h"
#include "app/controls/usedup.h"
#include "engine/node.h"
#include "native/tags/refusals.h"

namespace {

// True if `agreed` reads the refusal from the reply, which has a form of its own.
bool HasOwnRefusal(int tag) {
    const Refusal form = RefusalOf(tag);
    return form != Refusal::FirstText && form != Refusal::Notice;
}

Kept<AcceptedCallback> AwaitExpectedChanges(Kept<AcceptedCallback> agreed) {
    const Kept<bool()> haveChanged = MakeExpectedChangeCheck();
    if (!haveChanged) return agreed;
    return [agreed = std::move(agreed), haveChanged](const TqrNetMsg& reply) {
        if (agreed) agreed(reply);
        // A refused request changes no records, so the player doesn't wait for them if only `agreed` knows.
        if (!HasOwnRefusal(reply.Tag())) AwaitRecords(haveChanged, nullptr, WaitMode::PlayerWaits);
    };
}

MessageDelegate::Reply MakeReplyHandler(Kept<AcceptedCallback> agreed, Kept<Failed> failed) {
    return [agreed = std::move(agreed), failed](const TqrNetMsg& reply) {
        if (std::string refusal = HasOwnRefusal(reply.Tag()) ? "" : reply.ReadRefusal(); !refusal.empty()) {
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
