#include "app/controls/app.h"
#include "base/files.h"
#include "engine/engine.h"
#include "packages/resource/resource.h"

namespace {

class MainScene final : public ViewBase {
    void onCreate(CallArgs args) override {  // tab to begin with
        SetAnchor({0, 0});
        StandAtTop();
        SetUpdate([this](double) { StandAtTop(); });  // windows are resized
        if (base::TheFiles().Exists("resource.json")) RES.config.loadConfig("resource.json");
        AddChild(AppStatic->createView("editor.pagetab", args[0]));
    }
    // Of a screen that is higher than the pages.
    void StandAtTop() {
        SetPosition(0, engine::TheEngine().VisibleSize().height - engine::designSize.height);
    }
};

const ViewClass mainSceneView{"editor.MainScene", {.autoLayout = true}, Make<MainScene>};

}  // namespace
