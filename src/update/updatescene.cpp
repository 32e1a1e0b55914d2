#include "update/updatescene.h"

#include "app/controls/alertlayout.h"
#include "app/controls/localconfig.h"
#include "base/chance.h"
#include "base/files.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/engine.h"
#include "engine/layout.h"
#include "engine/placement.h"
#include "engine/scene.h"
#include "engine/standin.h"
#include "engine/timeline.h"
#include "rules/tables/localization.h"
#include "rules/tables/settings.h"
#include "script/script.h"

using namespace engine;

namespace update {
namespace {

constexpr double tipPeriod = 8, splashSeconds = 2;

std::shared_ptr<Image> MakeScreenPicture(const std::string& file) {
    const Size screen = TheEngine().VisibleSize();
    auto picture = New<Image>(file);
    picture->SetPosition(screen.width / 2, screen.height / 2);
    GrowToScreen(*picture);
    return picture;
}

}  // namespace

UpdateScene::UpdateScene()
    : scene_(New<Scene>("update")),
      layout_(LoadLayout("ui/uiupdate.csb")),
      bar_(FindPart<LoadingBar>(*layout_, "processBar")),
      tip_(FindPart<Text>(*layout_, "gameTips")),
      state_(FindPart<Text>(*layout_, "updateState")),
      version_(FindPart<Text>(*layout_, "version")),
      blink_(FindPart(*layout_, "ndBlink")) {
    Size screen = TheEngine().VisibleSize();
    layout_->SetAnchor({0, 0});
    layout_->SetSize(screen);
    scene_->AddChild(layout_);
    // A touch counter for layout designers.
    if (const NodePtr touches = layout_->Find("status")) touches->SetVisible(false);
    SetPercent(0);

    bool wide = screen.width / screen.height > 1.8f && base::TheFiles().Exists("icon/loading/bg1.jpg");
    layout_->AddChild(
        MakeScreenPicture(PlatformResPath(wide ? "icon/loading/bg1.jpg" : "icon/loading/bg.jpg")), -1);
    if (LocalConfig.GetConfig("bgmEnabled").Text() != "false")
        TheAudio().PlayMusic("audio/music/loading.mp3");

    listener_ = TheEngine().touches.ListenWithPriority(
        -1, TouchListener{[this](const Touch& touch) { return HandleTouchBegin(touch.id); }, nullptr,
                          [this](const Touch& touch) { return touches_.erase(touch.id), false; },
                          [this](const Touch& touch) { touches_.erase(touch.id); }, false});
    ShowTip();
    scene_->SetUpdate([this](double elapsed) {
        tipSeconds_ += elapsed;
        if (tipSeconds_ > tipPeriod) ShowTip();
    });
    Timeline::Of(*layout_).Play("blink");

    std::string splash = PlatformResPath("icon/loading/first.jpg");
    if (base::TheFiles().Exists(splash)) {
        auto first = MakeScreenPicture(splash);
        scene_->AddChild(first, 100);
        first->Run(Sequence({Wait(splashSeconds), Call([this] { ready_ = true; }), RemoveSelf()}));
    } else {
        ready_ = true;
    }
    TheEngine().RunScene(scene_);
}

UpdateScene::~UpdateScene() { scene_->ClearUpdate(); }

// Touching the screen with four fingers turns on DEBUG_MODEL. A line at the top of the screen confirms it.
bool UpdateScene::HandleTouchBegin(int id) {
    if (!touches_.insert(id).second) return false;
    script::Table parameters = script::GetGlobal("G_PARAM").AsTable();
    if (touches_.size() != 4 || !parameters) return true;
    parameters.Set("DEBUG_MODEL", 1);
    Size screen = TheEngine().VisibleSize();
    if (const NodePtr strip = layout_->Find("lyStatus")) {
        strip->SetSize({screen.width, strip->GetSize().height});
        return true;
    }
    auto line = New<ColorLayer>(Color{208, 162, 74}, Size{screen.width, 3});
    line->SetPosition(screen.width / 2, screen.height - 2);
    scene_->AddChild(line, 1);
    return true;
}

void UpdateScene::ShowTip() {
    tipSeconds_ = 0;
    script::Table tips = localization.Describe("updateTips", {}).AsTable();
    if (int count = tips.Length()) tip_.SetText(tips.Text(base::RandomBetween(1, count)));
}

void UpdateScene::SetPercent(double percent) {
    bar_.SetPercent(static_cast<float>(percent));
    blink_.SetPosition(bar_.GetPercent() * bar_.GetSize().width / 100, blink_.Position().y);
}

void UpdateScene::Alert(const std::string& text, std::function<void()> confirm, std::function<void()> cancel,
                        const std::string& confirmTitle, const std::string& cancelTitle) {
    NodePtr layout = LoadLayout("ui/base/alert_common.csb");
    Size screen = TheEngine().VisibleSize();
    auto cover = New<ColorLayer>(Color{0, 0, 0, 128}, screen);
    cover->SetPosition(screen.width / 2, screen.height / 2);
    cover->ListenTouch({[](const Touch&) { return true; }});
    layout->SetPosition(screen.width / 2, screen.height / 2);
    scene_->AddChild(cover, 2);
    cover->AddChild(layout);

    auto answer = [cover = std::weak_ptr<Node>(cover)](std::function<void()> action) {
        return [cover, action = std::move(action)] {
            if (auto node = cover.lock()) node->RemoveFromParent();
            if (action) action();
        };
    };
    FillAlert(*layout, {.text = text,
                        .sureTitle = confirmTitle,
                        .cancelTitle = cancelTitle,
                        .sure = answer(std::move(confirm)),
                        .cancel = answer(cancel),
                        .asks = cancel || !cancelTitle.empty()});
}

}  // namespace update
