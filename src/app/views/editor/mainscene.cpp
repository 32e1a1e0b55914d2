#include "app/controls/app.h"
#include "base/files.h"
#include "engine/engine.h"
#include "packages/resource/resource.h"

namespace {

class MainScene final : public ViewBase {
    void onCreate(CallArgs args) override {  // args: the first tab
        SetAnchor({0, 0});
        AlignToTop();
        SetUpdate([this](double) { AlignToTop(); });  // follows changes of the window's size
        if (base::TheFiles().Exists("resource.json")) RES.config.loadConfig("resource.json");
        AddChild(AppStatic->createView("editor.pagetab", args[0]));
    }
    // Aligns the pages with the top of a screen that is higher than they are.
    void AlignToTop() {
        SetPosition(0, engine::TheEngine().VisibleSize().height - engine::designSize.height);
    }
};

const ViewClass mainSceneView{"editor.MainScene", {.autoLayout = true}, Make<MainScene>};

}  // namespace
