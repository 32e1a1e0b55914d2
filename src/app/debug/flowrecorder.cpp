#include "app/debug/flowrecorder.h"

#include "app/controls/app.h"
#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/views/city/currencybar.h"
#include "base/log.h"
#include "engine/engine.h"
#include "packages/mvc/flowhooks.h"

using engine::TheEngine;

namespace {

using Operation = std::function<void()>;
struct Recording {
    std::vector<Operation> operations;
};
std::shared_ptr<Recording> current;
bool isReplaying = false;  // operations of a replay aren't recorded again

void RecordOperation(Operation operation) {
    if (current && !isReplaying) current->operations.push_back(std::move(operation));
}

bool IsRunningScene(const script::Value& value) {
    return TheEngine().RunningScene() && value.As<engine::Node>().get() == TheEngine().RunningScene();
}

// Records that a popup was created, and its arguments. An argument that is the running scene is replaced by
// the scene that runs during the replay.
void RecordPopupOpened(ViewBase& view, const ViewArgs& args) {
    const auto& open = ShownSecondaryViews();
    if (std::find(open.begin(), open.end(), &view) == open.end()) return;  // not a popup
    std::vector<bool> isScene;
    ViewArgs kept = args;
    for (script::Value& value : kept) {
        isScene.push_back(IsRunningScene(value));
        if (isScene.back()) value = {};  // don't keep the scene alive
    }
    RecordOperation([name = view.getName(), kept, isScene] {
        ViewArgs now = kept;
        for (size_t i = 0; i < now.size(); ++i)
            if (isScene[i]) now[i] = TheEngine().RunningScene()->Self();
        AppStatic->MakeView(name, now);
    });
}

void RecordPopupClosed(ViewBase& popup) {
    const auto& open = ShownSecondaryViews();
    // The popup has been opened, not closed.
    if (std::find(open.begin(), open.end(), &popup) != open.end()) return;
    RecordOperation([name = popup.getName()] {
        if (ViewPtr view = FindSceneView(name)) CloseSecondaryView(*view);
    });
}

void InstallFlowHooks() {
    if (TheFlowHooks().created) return;
    TheFlowHooks() = {RecordPopupOpened,
                      [](const std::string& name, const ViewArgs& args) {
                          RecordOperation([name, args] { scenestack.EnterScene(name, args); });
                      },
                      [] { RecordOperation([] { scenestack.PopToRoot(); }); }};
    OnSecondaryViewChange(RecordPopupClosed);
}

void StartRecording() {
    InstallFlowHooks();
    current = std::make_shared<Recording>();
}

// Repeats the recorded operations, one every two seconds, until another recording starts.
void ReplayRecording() {
    if (!current) return;
    constexpr double pause = 2;
    auto timer = std::make_shared<engine::Scheduler::Id>();
    *timer = TheEngine().scheduler.Every(
        pause, [timer, played = std::weak_ptr(current), next = size_t{0}](double) mutable {
            const auto recording = played.lock();
            if (!recording) return TheEngine().scheduler.Cancel(*timer);
            if (recording->operations.empty()) return;
            const Operation operation = recording->operations[next++ % recording->operations.size()];
            isReplaying = true;
            base::RunGuarded("replay", operation);
            isReplaying = false;
        });
}

}  // namespace

void ArmFlowRecorder() {
    testFuncAry[1] = StartRecording;
    testFuncAry[2] = ReplayRecording;
}
