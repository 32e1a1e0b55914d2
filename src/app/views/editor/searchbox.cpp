#include "app/views/editor/searchbox.h"

#include "engine/palette.h"

using namespace engine;

std::shared_ptr<EditBox> AddSearchBox(Node& parent, Rect box,
                                      std::function<void(const std::string&)> search) {
    auto field = New<EditBox>();
    field->SetPicture("art/field.png");
    field->SetSlice(14);
    field->SetAnchor({0, 0});
    field->SetPosition(box.x, box.y);
    field->SetSize({box.width, box.height});
    field->SetFontSize(18);
    field->SetTextColor(PaletteColor("cream"));
    field->SetPlaceholder("查找");
    field->SetName("search");
    field->OnChange([field = field.get(), search = std::move(search)] { search(field->GetText()); });
    parent.AddChild(field);
    return field;
}
