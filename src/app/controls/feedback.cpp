#include "app/controls/feedback.h"

#include "app/controls/app.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "engine/engine.h"
#include "rules/tables/localization.h"

using engine::TheEngine;

namespace {

struct Important {
    std::string text;
    Reply ok;
};
std::deque<Important> important;
engine::Scheduler::Id importantPoll = 0;

script::Value Optional(const Reply& action) { return action ? ViewArg(action) : script::Value(); }
script::Value Optional(const std::string& text) {
    return text.empty() ? script::Value() : script::Value(text);
}

ViewArgs AlertArgs(const Question& question, bool isAlert) {
    return {question.text,
            Optional(question.ok),
            Optional(question.cancel),
            Optional(question.okTitle),
            Optional(question.cancelTitle),
            isAlert,
            Optional(question.skipTag)};
}

ViewPtr OpenAlert(const Question& question, bool isAlert) {
    ViewArgs args = AlertArgs(question, isAlert);
    args.push_back(Optional(question.replaceTag));
    ViewPtr alert = AppStatic->MakeView("base.view.uialert", args);
    return alert->Parent() ? alert : nullptr;
}

std::vector<std::shared_ptr<AlertView>> OpenAlerts() {
    std::vector<std::shared_ptr<AlertView>> alerts;
    if (engine::Node* scene = TheEngine().RunningScene())
        for (const engine::NodePtr& child : scene->Children())
            if (auto alert = std::dynamic_pointer_cast<AlertView>(child)) alerts.push_back(std::move(alert));
    return alerts;
}

bool IsClosing(ViewBase& alert) {
    const auto& open = OpenSecondaryViews();
    return std::find(open.begin(), open.end(), &alert) == open.end();
}

void ShowNextImportant() {
    engine::Node* scene = TheEngine().RunningScene();
    if (!scene) return;
    for (const auto& alert : OpenAlerts())
        if (alert->isImportant) return;
    if (important.empty()) return TheEngine().scheduler.Cancel(std::exchange(importantPoll, 0));
    // The entry stays first until it is acknowledged: a scene that goes takes only the alert with it.
    ViewPtr alert = Alert(important.front().text, [] {
        if (important.empty()) return;
        Important entry = std::move(important.front());
        important.pop_front();
        if (entry.ok) entry.ok();
    });
    if (alert) dynamic_cast<AlertView&>(*alert).isImportant = true;
}

}  // namespace

ViewPtr Alert(const std::string& text, Reply ok, const std::string& okTitle) {
    return OpenAlert({.text = text, .ok = std::move(ok), .okTitle = okTitle}, true);
}

ViewPtr Confirm(const Question& question) {
    if (!question.replaceTag.empty())
        for (const auto& alert : OpenAlerts())
            if (alert->replaceTag == question.replaceTag && !IsClosing(*alert)) {
                ViewArgs args = AlertArgs(question, false);
                alert->ShowAlert({args.data(), args.size()});
                return nullptr;
            }
    return OpenAlert(question, false);
}

void AlertImportant(const std::string& text, Reply ok) {
    important.push_back({text, std::move(ok)});
    if (!importantPoll) importantPoll = TheEngine().scheduler.Every(0.1, [](double) { ShowNextImportant(); });
}

void Announce(const std::string& text) {
    if (TheEngine().RunningScene())
        AppStatic->createView("base.view.uiannounce", text);
    else
        CallLater([text] { Announce(text); });
}
