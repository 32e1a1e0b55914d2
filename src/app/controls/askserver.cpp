#include "app/controls/askserver.h"

#include "app/controls/feedback.h"
#include "app/controls/recordwait.h"
#include "engine/engine.h"
#include "engine/node.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/droptypes.h"

namespace {

// The price to which the player has agreed in this frame, by the records that hold it.
struct {
    uint64_t frame = 0;
    const char* purse = nullptr;
} price;

void NotePrice(const Cost& cost) {
    price = {engine::TheEngine().FrameCount(), cost.type == DROP_TYPE::Item ? "item" : "player"};
}
const bool notes = (CostMgr::tellAgreed = NotePrice, true);

// Whoever pays sees what he has got before he pays again: his purse may change behind the reply.
Agreed UntilPaid(Agreed agreed) {
    if (!price.purse || price.frame != engine::TheEngine().FrameCount()) return agreed;
    return [agreed = std::move(agreed), hasChanged = ComeSinceNow(price.purse)](const TqrNetMsg& reply) {
        if (agreed) agreed(reply);
        AwaitRecords(hasChanged, nullptr, Meanwhile::PlayerWaits);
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
    MsgDelegate.SendSimpleWaitingMsg(tag, values, true, Heed(UntilPaid(std::move(agreed)), failed),
                                     Plain(failed));
}

void AskServer(const TqrNetMsg& request, Agreed agreed, Failed failed) {
    MsgDelegate.SendMsg(request, true, Heed(UntilPaid(std::move(agreed)), failed), Plain(failed));
}

void AskQuietly(int tag, const MessageDelegate::Values& values, Agreed agreed, Failed failed) {
    MsgDelegate.SendSimpleWaitingMsg(tag, values, false, Heed(std::move(agreed), failed), Plain(failed));
}
