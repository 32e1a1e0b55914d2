#include "app/controls/feedback.h"

#include "app/controls/app.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "engine/engine.h"
#include "rules/tables/localization.h"

using engine::TheEngine;

namespace {

struct ImportantAlert {
    std::string text;
    Reply ok;
    std::string okTitle;
    std::function<bool()> matters;

    bool IsOver() const { return matters && !matters(); }
};
std::deque<ImportantAlert>
    importantAlerts;  // the first one is shown until the player confirms it, on any scene

script::Value OrNil(const Reply& action) { return action ? ViewArg(action) : script::Value(); }
script::Value OrNil(const std::string& text) { return text.empty() ? script::Value() : script::Value(text); }

ViewArgs AlertArgs(const Question& question, bool isAlert) {
    return {question.text,           OrNil(question.ok),          OrNil(question.cancel),
            OrNil(question.okTitle), OrNil(question.cancelTitle), isAlert,
            question.skipTag};
}

ViewPtr OpenAlert(const Question& question, bool isAlert) {
    ViewArgs args = AlertArgs(question, isAlert);
    args.insert(args.end(), {question.replaceTag, question.parent});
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

void ShowImportantAlert() {
    std::erase_if(importantAlerts, [](const ImportantAlert& each) { return each.IsOver(); });
    if (importantAlerts.empty()) return;
    const auto read = [] {
        const ImportantAlert first = std::move(importantAlerts.front());
        importantAlerts.pop_front();
        if (first.ok && !first.IsOver()) first.ok();
    };
    const ViewPtr alert = Alert(importantAlerts.front().text, read, importantAlerts.front().okTitle);
    HoldScreen(*alert, ScreenPriority::Alert);
    alert->OnCleanup([] {
        if (!importantAlerts.empty()) ShowWhenScreenIsFree(ScreenPriority::Alert, ShowImportantAlert);
    });
}

}  // namespace

const script::Methods* AlertView::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{
        {{"repTag", script::Field<&AlertView::replaceTag>},
         {"skipClose", script::Variable<&AlertView::skipClose>},
         {"ShowAlert",
          [](Object& alert, CallArgs args) {
              return script::Value(dynamic_cast<AlertView&>(alert).ShowAlert(args));
          }},
         {"doClose", [](Object& alert, CallArgs) { CloseSecondaryView(dynamic_cast<AlertView&>(alert)); }}},
        ViewBase::ScriptMethods()};
    return &methods;
}

ViewPtr Alert(const std::string& text, Reply ok, const std::string& okTitle, const engine::NodePtr& parent) {
    return OpenAlert({.text = text, .ok = std::move(ok), .okTitle = okTitle, .parent = parent}, true);
}

ViewPtr Confirm(const Question& question) {
    if (question.replaceTag)
        for (const auto& alert : OpenAlerts())
            if (alert->replaceTag == question.replaceTag && !IsClosing(*alert)) {
                ViewArgs args = AlertArgs(question, false);
                alert->ShowAlert({args.data(), args.size()});
                return nullptr;
            }
    return OpenAlert(question, false);
}

void AlertImportant(const std::string& text, Reply ok, const std::string& okTitle, Kept<bool()> matters) {
    importantAlerts.push_back({text, std::move(ok), okTitle, std::move(matters)});
    if (importantAlerts.size() == 1) ShowWhenScreenIsFree(ScreenPriority::Alert, ShowImportantAlert);
}

void Announce(const std::string& text) {
    if (TheEngine().RunningScene())
        AppStatic->createView("base.view.uiannounce", text);
    else
        CallLater([text] { Announce(text); });
}
