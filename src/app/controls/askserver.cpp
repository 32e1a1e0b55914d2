#include "app/controls/askserver.h"

#include "app/controls/feedback.h"
#include "app/controls/recordwait.h"
#include "app/controls/usedup.h"
#include "engine/node.h"
#include "native/tags/refusals.h"

namespace {

Agreed UntilUsedUp(Agreed agreed) {
    const std::function<bool()> isHeard = HasHeardOfUse();
    if (!isHeard) return agreed;
    return [agreed = std::move(agreed), isHeard](const TqrNetMsg& reply) {
        if (agreed) agreed(reply);
        // Such a refusal is read by other code.
        const bool mayRefuse = RefusalOf(reply.ReadType()) == Refusal::ReportOfField;
        if (!mayRefuse) AwaitRecords(isHeard, nullptr, Meanwhile::PlayerWaits);
    };
}

MessageDelegate::Reply Heed(Agreed agreed, Failed failed) {
    return [agreed = std::move(agreed), failed](const TqrNetMsg& reply) {
        if (std::string refusal = reply.ReadRefusal(); !refusal.empty()) {
            FloatMsg(refusal, false);
            if (failed) failed(NoReply::Refused);
        } else if (agreed) {
            agreed(reply);
        }
    };
}

// As a plain std::function, so that an empty callback stays empty.
const MessageDelegate::Failed& Plain(const Failed& failed) { return failed; }

}  // namespace

void AskServer(const engine::Node& owner, int tag, const MessageDelegate::Values& values, Agreed agreed,
               Failed failed) {
    if (agreed) agreed = owner.Tied(std::move(agreed));
    if (failed) failed = owner.Tied(std::move(failed));
    AskServer(tag, values, std::move(agreed), std::move(failed));
}

void AskServer(int tag, const MessageDelegate::Values& values, Agreed agreed, Failed failed) {
    MsgDelegate.SendSimpleWaitingMsg(tag, values, true, Heed(UntilUsedUp(std::move(agreed)), failed),
                                     Plain(failed));
}

void AskServer(const TqrNetMsg& request, Agreed agreed, Failed failed) {
    MsgDelegate.SendMsg(request, true, Heed(UntilUsedUp(std::move(agreed)), failed), Plain(failed));
}

void AskQuietly(int tag, const MessageDelegate::Values& values, Agreed agreed, Failed failed) {
    MsgDelegate.SendSimpleWaitingMsg(tag, values, false, Heed(std::move(agreed), failed), Plain(failed));
}
