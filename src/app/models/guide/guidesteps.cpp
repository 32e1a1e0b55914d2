// Decides which guide's step is shown.
#include "app/controls/app.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/guide/guideview.h"
#include "config/tasks.h"
#include "engine/engine.h"

constexpr const char* clientGuide = "the steps after the \"Go\" button";

void GuideMgr::TapStepTarget(const script::Table& step, engine::Node& target) {
    if (!IsGuidePlace(target, step["at"])) return Trigger();
    refused_.reset();
    way_.TapTarget(target, step);
    if (refused_) *lack_ = refused_, Trigger();
}

// Places can depend on what the player lacks, so the search is repeated when that is new.
GuideSearch GuideMgr::SearchAndNote(const std::function<void(GuideSearch&)>& follow) {
    const auto search = [&, before = *lack_] {
        GuideSearch found{TopView(), way_, sight_, before};
        follow(found);
        if (found.awaitedPart) _triggerNextFrame();
        return found;
    };
    GuideSearch found = search();
    if (found.lacks.empty() || found.lacks.back() == *lack_) return found;
    *lack_ = found.lacks.back();
    return search();
}

GuideSearch GuideMgr::FindDueStep(const engine::NodePtr& top) const {
    GuideSearch search{top, way_, sight_, *lack_};
    if (client_->steps) search.FollowGuide(clientGuide, client_->steps);
    if (!search.match) search.FollowTasks();
    return search;
}

void GuideMgr::_checkGuideInfoChange(const script::Table& step) {
    if (!(FindDueStep(TopView()).match.info == step)) Trigger();
}

std::string GuideMgr::Explain() const {
    std::string text;
    for (const std::string& key : pauses_) text += "paused by " + key + "\n";
    if (!IsScreenFree(ScreenPriority::Guide)) text += "another window or message is shown\n";
    const engine::NodePtr top = TopView(true);
    return text + (top ? top->Name() + "\n" + FindDueStep(top).report : "no open view has guide steps\n");
}

StepMatch GuideMgr::_triggerGuideInfoByTmpl(const script::Table& guide) {
    GuideSearch search{TopView(), way_, sight_, *lack_};
    search.TryGuide("", guide);
    if (search.awaitedPart) _triggerNextFrame();
    return search.match;
}

void GuideMgr::ShowWayAgain() {
    sight_.Forget();
    way_.CountNextViewAsGuided();
    DispatchPlayerDataChange(AskedForWay);
    Trigger();
}

script::Value GuideMgr::_openGuide(const StepMatch& match) {
    if (!match) return {};
    if (!match.view) {
        sight_.BringIntoSight(match.name, match.info, match.show);
        return true;
    }
    const config::guidestep step = match.info;
    if (step.target() && match.name == "worldmap.mapscene") {
        havePlayerTarget_ = step.target();
        SyncPlayerTarget();
        return true;
    }
    sight_.MarkShown(match.name, step);
    if (std::string custom = step.customView(); !custom.empty()) {
        ViewPtr view = AppStatic->createView(custom, step, match.view);
        view->Attach<IgnoredByGuides>();
        return view;
    }
    // An overlay that already shows this step is kept, so that nothing flickers.
    if (auto* overlay = dynamic_cast<GuideOverlay*>(previous_.get()); overlay && overlay->tmpl() == step) {
        engine::NodePtr view = std::exchange(previous_, nullptr);
        overlay->SetTarget(*match.view);
        overlay->AddToScene();
        return view;
    }
    return AppStatic->createView("guide.uiguidetask", step, match.view);
}

// ---- a guide that is set at run time

void GuideMgr::AddClientGuide(const script::Value& guide) {
    const script::Table table =
        guide.type() == script::Type::Table ? guide.AsTable() : GetGuideTmpl(guide.Int());
    if (table && table == client_->steps && client_->sortId == 0) return;  // still searching for its target
    client_->steps = table;
    if (!client_->steps) return;
    client_->sortId = 0;
    client_->looks = mostLooks;
    lack_->reset();  // belongs to an earlier guide
    Trigger();
}

// Searches for the step's target again after a moment, and reduces `left`, the number of further searches. A
// scene, the camera or the rows of a list may still be moving.
void GuideMgr::SearchAgainLater(int& left) {
    constexpr double lookSeconds = 0.2;
    if (look_) return;
    look_ = engine::TheEngine().scheduler.Once(lookSeconds, [this, &left] {
        look_ = 0;
        --left;
        if (!guideView()) _triggerNextFrame();
    });
}

script::Value GuideMgr::TriggerClientGuide() {
    if (!client_->steps) return {};
    const GuideSearch search =
        SearchAndNote([this](GuideSearch& each) { each.FollowGuide(clientGuide, client_->steps); });
    const StepMatch& match = search.match;
    if (!match.view && client_->looks > 0) {
        SearchAgainLater(client_->looks);
        return _openGuide(match);
    }
    const int64_t sortId = !match            ? -1
                           : search.Source() ? client_->sortId
                                             : config::guidestep(match.info).sortId();
    if (sortId == client_->sortId || sortId == client_->sortId + 1) {
        client_->sortId = sortId;
        client_->looks = mostLooks;
        return _openGuide(match);
    }
    // Keeps the guide while the player is fighting for what it needs.
    if (!search.Source() || IsScreenFree(ScreenPriority::Celebration)) client_->steps = nullptr;
    return {};
}

// ---- the guides of the player's tasks

StepMatch GuideMgr::_triggerGuideInfo() {
    const GuideSearch search = SearchAndNote(&GuideSearch::FollowTasks);
    const StepMatch& match = search.match;
    haveRealGuide_ = search.hasOpenTask;
    way_.Note(match.info);
    if (way_.IsDeadEnd(match.info)) return _triggerGuideInfo();  // finds the next step that fits
    if (match) *taskTmpl_ = search.task;
    if (!match.view && search.isTargetAwaited && taskGuideLooks_ > 0) SearchAgainLater(taskGuideLooks_);
    return match;
}
