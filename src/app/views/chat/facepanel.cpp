#include "app/views/chat/facepanel.h"

#include "app/controls/portraitutil.h"
#include "engine/standin.h"

using namespace engine;

void FacePanel::Start(Widget& opener, EditBox& text) {
    constexpr int faces = 41;
    facePanel->SetVisible(false);
    opener.OnClick([this] { facePanel->SetVisible(!facePanel->IsVisible()); });
    if (auto* around = dynamic_cast<Widget*>(facePanel->ChildByName("bg").get()))
        around->OnClick([this] { facePanel->SetVisible(false); });
    for (int i = 1; i <= faces; ++i) {
        const std::string face = std::to_string(i);
        auto* button = FindNodeOfType<Image>(*facePanel, "Button_" + face);
        if (!button) continue;
        button->OnClick([&text, face] { text.SetText(text.GetText() + "[" + face + "]"); });
        if (button->GetPicture()) continue;
        const NodePtr icon = GetIconNode("face/" + face, 1.3f);
        icon->SetPosition(button->GetSize().width / 2, button->GetSize().height / 2);
        button->AddChild(icon);
    }
}
