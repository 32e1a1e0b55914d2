// The panel of faces over a view with a box to write in: `#facePanel`, from the layout "ui/chat/faces.csb".
#pragma once
#include "engine/button.h"
#include "engine/editbox.h"
#include "packages/mvc/viewbase.h"

class FacePanel {
  public:
    explicit FacePanel(ViewBase& view) : view_(view) {}
    // The opener shows and hides it; each face goes to the end of the text.
    void Start(engine::Widget& opener, engine::EditBox& text);

  private:
    ViewBase& view_;
    Member<engine::Node> facePanel{view_, "facePanel"};
    Member<engine::Widget> faceBg{view_, "faceBg"};
    Members<engine::Button> btFace{view_, "btFace"};
};
