#include "app/views/editor/modallayer.h"

#include "app/controls/listening.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/image.h"

using namespace engine;

ModalLayer::ModalLayer(uint8_t darkness) : tapped_([this] { Close(); }) {
    SetAnchor({0, 0});
    SetSize(TheEngine().VisibleSize());
    auto dark = New<ColorLayer>(Color{0, 0, 0}, GetSize());
    dark->SetAnchor({0, 0});
    dark->SetOpacity(darkness);
    AddChild(dark, -3);
    auto mask = New<Widget>();
    mask->SetAnchor({0, 0});
    mask->SetSize(GetSize());
    mask->SetName("mask");
    mask->OnClick([this] {
        printInfo("layer touch exit");
        tapped_();
    });
    AddChild(mask, -2);
}

std::shared_ptr<ModalLayer> ModalLayer::Open(uint8_t darkness) {
    auto cover = New<ModalLayer>(darkness);
    TheEngine().RunningScene()->AddChild(cover, 9999);
    return cover;
}

void ModalLayer::Close() {
    CallLater(WeakCallback([this] { RemoveFromParent(); }));
}
