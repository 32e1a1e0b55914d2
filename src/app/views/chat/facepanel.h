// Emoticon panel for views with an input box. Uses the layout "ui/chat/faces.csb": `#facePanel` contains the
// buttons "Button_1" and so on, and "bg", which closes the panel.
#pragma once
#include "engine/button.h"
#include "engine/editbox.h"
#include "packages/mvc/viewbase.h"

class FacePanel {
  public:
    explicit FacePanel(ViewBase& view) : view_(view) {}
    // `opener` toggles the panel. Tapping an emoticon appends it to `text`.
    void Start(engine::Widget& opener, engine::EditBox& text);

  private:
    ViewBase& view_;
    Member<engine::Node> facePanel{view_, "facePanel"};
};
