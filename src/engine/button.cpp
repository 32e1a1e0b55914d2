#include "engine/button.h"

#include "engine/placement.h"
#include "engine/program.h"

namespace engine {
Text& Button::TitleText() {
    if (!title_) {
        title_ = New<Text>("", 24, boldFont);
        title_->SetAlign(Text::Align::Center);
        title_->SetVerticalAlign(Text::VerticalAlign::Center);
        title_->SetPosition(GetSize().width / 2, GetSize().height / 2);
        AddChild(title_, 1);  // draws the title over pictures that a layout puts on the button
    }
    return *title_;
}

void Button::SetTitle(const std::string& title) {
    if (title.empty() && !title_) return;
    TitleText().SetText(title);
    Resized();
}

std::string Button::GetTitle() const { return title_ ? title_->GetText() : std::string(); }

void Button::Resized() {
    if (!title_) return;
    // A long title shrinks to fit into the button.
    Size size = GetSize();
    float edges = std::max(16.f, size.width * 0.14f);
    title_->SetArea(
        {std::max(10.f, size.width - edges), title_->TextSize().height > size.height ? size.height : 0},
        true);
    title_->SetPosition(size.width / 2, size.height / 2);
}

void Button::SetBright(bool bright) {
    Image::SetBright(bright);
    SetProgram(bright ? nullptr : &Program::Grey());
}

void Button::PressChanged() { SetEffectScale(IsPressed() ? 1 + pressZoom_ : 1); }

void Button::CopyFrom(const Node& other) {
    Image::CopyFrom(other);
    const auto& button = static_cast<const Button&>(other);
    pressZoom_ = button.pressZoom_;
}

void Button::Cloned(const Node& other) {
    const auto& title = static_cast<const Button&>(other).title_;
    if (!title) return;
    auto place =
        std::find(other.Children().begin(), other.Children().end(), title) - other.Children().begin();
    title_ = std::static_pointer_cast<Text>(Children()[static_cast<size_t>(place)]);
}

bool CheckBox::HandleClick() {
    SetSelected(!selected_);
    if (auto change = change_) change(selected_);
    return true;
}

void CheckBox::SetPictures(const std::string& off, const std::string& on) {
    off_ = off;
    on_ = on;
    SetSelected(selected_);
}

void CheckBox::SetSelected(bool selected) {
    selected_ = selected;
    Size size = GetSize();
    SetPicture(selected ? on_ : off_);
    if (size.width > 0) SetSize(size);
}

void CheckBox::CopyFrom(const Node& other) {
    Image::CopyFrom(other);
    const auto& box = static_cast<const CheckBox&>(other);
    off_ = box.off_;
    on_ = box.on_;
    selected_ = box.selected_;
}

}  // namespace engine
