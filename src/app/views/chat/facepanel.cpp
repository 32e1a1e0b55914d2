#include "app/views/chat/facepanel.h"

#include "app/controls/portraitutil.h"

using namespace engine;

void FacePanel::Start(Widget& opener, EditBox& text) {
    opener.OnClick([this] { facePanel->SetVisible(!facePanel->IsVisible()); });
    faceBg->OnClick([this] { facePanel->SetVisible(false); });
    for (int i = 1; i <= btFace.Count(); ++i) {
        std::string face = std::to_string(i);
        NodePtr icon = GetIconNode("face/" + face, 1.3f);
        icon->SetPosition(btFace[i].GetSize().width / 2, btFace[i].GetSize().height / 2);
        btFace[i].AddChild(icon);
        btFace[i].OnClick([&text, face] { text.SetText(text.GetText() + "[" + face + "]"); });
    }
}
