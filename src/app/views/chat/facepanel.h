// The panel of faces over a view with a box to write in, from the layout "ui/chat/faces.csb": `#facePanel` with "Button_1" and so
// on, and "bg" around them, which closes it.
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
};
