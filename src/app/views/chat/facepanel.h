// The panel of faces beside a box to write in (layout "ui/chat/faces.csb").
#pragma once
#include "engine/button.h"
#include "engine/editbox.h"
#include "packages/mvc/scope.h"

// The opener shows and hides the panel; each face goes to the end of the text.
void SetUpFaces(engine::Widget& opener, engine::Node& panel, const Members<engine::Button>& faces,
                engine::EditBox& text);
