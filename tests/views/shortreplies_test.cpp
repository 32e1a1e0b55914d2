// Taps everything in every view while each reply lacks its last value. Only the effect of that reply can be
// lost, and nothing must keep waiting for it.
#include "app/controls/messagedelegate.h"
#include "app/controls/touchlock.h"
#include "base/log.h"
#include "everyview.h"
#include "support/shortreplies.h"

struct ShortRepliesToAll : EveryView {
    ShortReplies replies{server};
    std::set<std::string> harm;

    void SetUp() override {
        EveryView::SetUp();
        replies.areShort = true;
        base::SetErrorHook([this](const std::string& text, base::Harm how) {
            if (how != base::Harm::None) harm.insert(text.substr(0, text.find('\n')));
        });
    }
};

TEST_F(ShortRepliesToAll, EndEveryWait) {
    for (const auto& [name, arguments] : ViewExamples()) {
        if (arguments == "-" || name.starts_with("editor.")) continue;
        Play(name, arguments);
        const bool isFree =
            RunUntil([] { return MsgDelegate.GetWaitingDesc().empty() && !IsTouchLocked(); }, 5);
        EXPECT_TRUE(isFree) << name << " " << arguments << " still waits for "
                            << MsgDelegate.GetWaitingDesc();
        for (const std::string& error : std::exchange(harm, {}))
            ADD_FAILURE() << name << " " << arguments << ": " << error;
        TakeErrors();
    }
    TryWaysOut();
}
