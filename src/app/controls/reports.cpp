#include "app/controls/reports.h"

#include <map>
#include <regex>
#include <set>

#include "app/controls/messagedelegate.h"
#include "base/clock.h"
#include "base/log.h"
#include "engine/engine.h"
#include "native/network.h"

AppHooks& Hooks() {
    static auto* hooks = [] {
        base::BugReports() = [](const std::string& text) {
            if (Hooks().reportBug)
                Hooks().reportBug(text);
            else
                base::Print("bug report: " + text);
        };
        return new AppHooks;
    }();
    return *hooks;
}

namespace {

std::string FirstLine(const std::string& text) {
    constexpr size_t longest = 300;
    return text.substr(0, std::min(text.find('\n'), longest));
}

// Whether an error may close the connection. Each error does so only once per run: if it came back after
// every login, it would lock the player out. Words with a digit are ignored, because the same error may name
// another id or address each time.
bool MayCloseConnection(const std::string& text) {
    static std::set<std::string> closed;
    static const std::regex changing(R"([\w.+-]*\d[\w.+-]*)");
    return closed.insert(std::regex_replace(FirstLine(text), changing, "")).second;
}

// Whether a harmless error is reported now. This happens once a minute at most, because such an error may
// occur in every frame.
bool ShouldReportNow(const std::string& text) {
    constexpr double pause = 60;
    static std::map<std::string, double> next;
    double& due = next[FirstLine(text)];
    const double now = base::TheClock().MonotonicTime();
    if (now < due) return false;
    due = now + pause;
    return true;
}

void CloseConnectionLater() {
    static bool closing = false;
    if (std::exchange(closing, true)) return;
    engine::TheEngine().scheduler.Once(1, [] {
        closing = false;
        NetWork::getInstance()->Close();
    });
}

}  // namespace

void InstallErrorHook() {
    base::SetErrorHook([](const std::string& text, base::Harm harm) {
        if (!Hooks().reportBug) return;  // no login model yet: the error is only printed
        const bool forPlayers = !Hooks().testServer;
        if (forPlayers && harm != base::Harm::None && !MayCloseConnection(text)) harm = base::Harm::None;
        if (forPlayers && harm == base::Harm::None && !ShouldReportNow(text)) return;
        ReportBug(text);
        const bool fatal = harm == base::Harm::Fatal;
        if (fatal) MsgDelegate.Reset();
        if (!forPlayers && Hooks().scriptError) Hooks().scriptError(text, fatal);
        if (forPlayers && harm != base::Harm::None) CloseConnectionLater();
    });
}
