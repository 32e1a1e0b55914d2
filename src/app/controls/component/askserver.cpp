#include "app/controls/component/askserver.h"

#include "app/controls/component/baseutil.h"
#include "app/controls/component/listening.h"
#include "engine/engine.h"
#include "engine/scene.h"

void AskServer(const engine::Node& owner, int tag, const MessageDelegate::Values& values, Agreed agreed,
               std::function<void()> over) {
    auto answered = [agreed = std::move(agreed), over](const TqrNetMsg& reply) {
        if (over) over();
        if (std::string refusal = reply.ReadString(); !refusal.empty()) return FloatMsg(refusal, false);
        if (agreed) agreed(reply);
    };
    auto failed = [over](NoReply) {
        if (over) over();
    };
    MsgDelegate.SendSimpleWaitingMsg(tag, values, true, SafeAckFunc(owner, std::move(answered)),
                                     SafeAckFunc(owner, std::move(failed)));
}

void AskServer(int tag, const MessageDelegate::Values& values, Agreed agreed) {
    AskServer(*engine::TheEngine().RunningScene(), tag, values, std::move(agreed));
}
