#include "app/controls/askserver.h"

#include "app/controls/feedback.h"
#include "engine/node.h"

namespace {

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

// As the plain function: an empty one must stay empty.
const MessageDelegate::Failed& Plain(const Failed& failed) { return failed; }

}  // namespace

void AskServer(const engine::Node& owner, int tag, const MessageDelegate::Values& values, Agreed agreed,
               Failed failed) {
    if (agreed) agreed = owner.Tied(std::move(agreed));
    if (failed) failed = owner.Tied(std::move(failed));
    AskServer(tag, values, std::move(agreed), std::move(failed));
}

void AskServer(int tag, const MessageDelegate::Values& values, Agreed agreed, Failed failed) {
    MsgDelegate.SendSimpleWaitingMsg(tag, values, true, Heed(std::move(agreed), failed), Plain(failed));
}

void AskServer(const TqrNetMsg& request, Agreed agreed, Failed failed) {
    MsgDelegate.SendMsg(request, true, Heed(std::move(agreed), failed), Plain(failed));
}

void AskQuietly(int tag, const MessageDelegate::Values& values, Agreed agreed, Failed failed) {
    MsgDelegate.SendSimpleWaitingMsg(tag, values, false, Heed(std::move(agreed), failed), Plain(failed));
}
