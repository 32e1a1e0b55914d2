#include "app/views/chat/facepanel.h"

#include "app/controls/component/portraitutil.h"
#include "engine/button.h"

using namespace engine;

void SetUpFaces(Widget& opener, Node& panel, const Members<Button>& faces, EditBox& text) {
    opener.OnClick([&panel] { panel.SetVisible(!panel.IsVisible()); });
    for (int i = 1; i <= faces.Count(); ++i) {
        std::string face = std::to_string(i);
        NodePtr icon = GetIconNode("face/" + face, 1.3f);
        icon->SetPosition(faces[i].GetSize().width / 2, faces[i].GetSize().height / 2);
        faces[i].AddChild(icon);
        faces[i].OnClick([&text, face] { text.SetText(text.GetText() + "[" + face + "]"); });
    }
}
