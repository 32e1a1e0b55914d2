#include "app/controls/reports.h"

#include <regex>

#include "app/controls/messagedelegate.h"
#include "base/clock.h"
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

namespace {

constexpr double untilClosed = 1;
constexpr double repeatPause = 60;  // between two reports of an error that comes again and again
constexpr size_t longestKind = 300;

// What an error says, without its stack and without words that have a digit: the same error names another id or address each time.
std::string KindOf(const std::string& text) {
    static const std::regex changing(R"([\w.+-]*\d[\w.+-]*)");
    return std::regex_replace(text.substr(0, std::min(text.find('\n'), longestKind)), changing, "");
}

// Errors that have closed a connection in this run, and when each may be reported again: what comes back after the next login
// would lock its player out.
std::map<std::string, double>& Known() {
    static auto* known = new std::map<std::string, double>;
    return *known;
}

void CloseConnectionLater() {
    static bool closing = false;
    if (std::exchange(closing, true)) return;
    engine::TheEngine().scheduler.Once(untilClosed, [] {
        closing = false;
        NetWork::getInstance()->Close();
    });
}

}  // namespace

void InstallErrorHook() {
    base::SetErrorHook([](const std::string& text, base::Harm harm) {
        if (!Hooks().reportBug) return;  // no login model yet: the error is only printed
        const bool closes = harm != base::Harm::None && !Hooks().testServer;
        if (closes) {
            const double now = base::TheClock().Monotonic();
            const auto [known, isNew] = Known().emplace(KindOf(text), now + untilClosed);
            if (!isNew) {
                if (now < known->second) return;
                known->second = now + repeatPause;
                return ReportBug(text);
            }
        }
        ReportBug(text);
        const bool fatal = harm == base::Harm::Fatal;
        if (fatal) MsgDelegate.Reset();
        if (Hooks().testServer && Hooks().scriptError) Hooks().scriptError(text, fatal);
        if (closes) CloseConnectionLater();
    });
}
