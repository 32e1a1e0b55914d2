#include "app/views/login/firstscene.h"

#include "app/models/login/loginmanager.h"
#include "base/files.h"
#include "engine/picture.h"
#include "engine/placement.h"
#include "engine/skeleton.h"
#include "packages/mvc/viewresource.h"
#include "rules/records/initialsync.h"
#include "rules/tables/settings.h"

using namespace engine;

void FirstSceneLoader::ShowPercent(float percent) {
    bar_.SetPercent(percent);
    blink_.SetPosition(percent * bar_.GetSize().width / 100, blink_.Position().y);
}

void FirstSceneLoader::Start(std::function<void()> beforeEntering) {
    if (std::exchange(running_, true)) return;
    beforeEntering_ = std::move(beforeEntering);
    view_.SetUpdate([this](double elapsed) { UpdateProgress(elapsed); });
    // The transition between scenes starts with this picture, so it stays loaded.
    const std::string door = "door.jpg";
    ThePictures().LoadInBackground(door, [door](bool) {
        [[maybe_unused]] static const auto* kept = new PicturePtr(ThePictures().Get(door));
    });
    std::string first = GetManager<LoginManager>().GetFirstScene();
    ViewResLoader.LoadViewRes(
        view_, ViewResourceLoader::GetViewResTagAry(first),
        [this](int handled, int total) { loaded_ = total > 0 ? 100.0 * handled / total : 100; },
        [this] { loaded_ = 100; });
}

void FirstSceneLoader::UpdateProgress(double elapsed) {
    LoginManager& login = GetManager<LoginManager>();
    if (login.connectStatus != ConnectStatus::Sta_Normal) {  // the loading starts again after the reconnect
        view_.ClearUpdate();
        running_ = false;
        loaded_ = shown_ = 0;
        return;
    }
    if (shown_ < loaded_)
        shown_ += std::max(20.0, loaded_ - shown_) * 3 * elapsed;
    else
        shown_ += std::min(5.0, 100 - shown_) * elapsed;
    // The progress bar reaches 100 % only when everything is loaded and the login's records have arrived,
    // since they can change which scene is the first.
    if (loaded_ < 100 || InitialSync::isReceiving) shown_ = std::min(shown_, 99.0);
    shown_ = std::min(shown_, 100.0);
    ShowPercent(static_cast<float>(shown_));
    if (shown_ < 100) return;
    view_.ClearUpdate();
    login.lockReset = false;
    if (beforeEntering_) beforeEntering_();
    login.Reset();
}

void ShowLoadingArt(Node& layout) {
    std::string skeletonFile = PlatformResPath("skeleton/loading") + "/skeleton.json";
    NodePtr art;
    Size size = layout.GetSize();
    if (base::TheFiles().Exists(skeletonFile)) {
        auto skeleton = New<Skeleton>(skeletonFile);
        bool wide = size.width / size.height > 1.8f && skeleton->Has("Effect1");
        skeleton->Play(wide ? "Effect1" : "Effect", true);
        art = skeleton;
    } else {
        art = New<Image>(PlatformResPath("icon/loading/bg.jpg"));
        GrowToScreen(*art);
    }
    layout.AddChild(art, -1);
    art->Place({.centerX = Length{}, .centerY = Length{}});
}
