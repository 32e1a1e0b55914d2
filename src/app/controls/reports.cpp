#include "app/controls/reports.h"

#include "app/controls/messagedelegate.h"
#include "base/log.h"
#include "engine/engine.h"
#include "native/network.h"

FrameHooks& Hooks() {
    static auto* hooks = [] {
        base::BugReports() = [](const std::string& text) {
            if (Hooks().reportBug)
                Hooks().reportBug(text);
            else
                base::Print("bug report: " + text);
        };
        return new FrameHooks;
    }();
    return *hooks;
}

void InstallErrorHook() {
    base::SetErrorHook([](const std::string& text, base::Harm harm) {
        if (!Hooks().reportBug) return;  // no login model yet: the error is only printed
        ReportBug(text);
        const bool fatal = harm == base::Harm::Fatal;
        if (fatal) MsgDelegate.Reset();
        if (Hooks().testServer) {
            if (Hooks().scriptError) Hooks().scriptError(text, fatal);
            return;
        }
        if (harm == base::Harm::None) return;
        static bool closing = false;
        if (std::exchange(closing, true)) return;
        engine::TheEngine().scheduler.Once(1, [] {
            closing = false;
            NetWork::getInstance()->Close();
        });
    });
}
