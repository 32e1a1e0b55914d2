#include "engine/editbox.h"

#include "base/utf8.h"
#include "engine/action.h"
#include "engine/engine.h"

namespace engine {
namespace {
EditBox* focused = nullptr;
}

EditBox::EditBox() : shown_(New<Text>("", 24)), placeholder_(New<Text>("", 24)), caret_(New<ColorLayer>(Color{}, Size{2, 26})) {
    SetClipping(true);
    for (const NodePtr& node : std::initializer_list<NodePtr>{placeholder_, shown_, caret_}) {
        node->SetAnchor({0, 0.5f});
        AddChild(node);
    }
    placeholder_->SetTextColor({150, 150, 150});
    caret_->SetVisible(false);
    OnClick([this] { Focus(); });
}

bool EditBox::HasFocus() const { return focused == this; }

void EditBox::Focus() {
    if (focused == this) return;
    if (focused) focused->Leave();
    focused = this;
    caret_->SetVisible(true);
    caret_->Run(Forever(Sequence({FadeTo(0.5, 0), FadeTo(0.5, 255)})));
    TheEngine().touches.textInput = [this](const std::string& text) { Type(text); };
    keys_ = TheEngine().touches.ListenKeys([this](const std::string& key) {
        if (key == "backspace") {
            Erase();
        } else if (key == "return") {
            if (auto handler = return_) handler();
            if (returnKey_ == ReturnKey::Done) Leave();
        } else if (key == "back") {
            Leave();
        }
        return true;
    });
    // A touch elsewhere ends the typing and goes on to what it touches.
    outside_ = TheEngine().touches.ListenFixed(-1000, TouchListener{[this](const Touch& touch) {
                                                   if (!Hits(touch.position)) Leave();
                                                   return false;
                                               }});
    Show();
    if (auto handler = begin_) handler();
}

// Whoever took the screen away isn't told that the typing ended.
void EditBox::Exited() {
    Panel::Exited();
    auto end = std::exchange(end_, nullptr);
    Leave();
    end_ = std::move(end);
}

void EditBox::Leave() {
    if (focused != this) return;
    focused = nullptr;
    TheEngine().touches.textInput = nullptr;
    keys_ = nullptr;
    outside_ = nullptr;
    caret_->StopActions();
    caret_->SetVisible(false);
    if (auto handler = end_) handler();
}

void EditBox::Type(const std::string& text) {
    std::string next = text_;
    auto count = static_cast<int>(base::Utf8Decode(text_).size());
    for (char32_t c : base::Utf8Decode(text))
        if (c >= ' ' && (!numbersOnly_ || (c >= '0' && c <= '9') || c == '-' || c == '.') && (maximum_ == 0 || count++ < maximum_)) base::Utf8Append(next, c);
    if (next == text_) return;
    SetText(next);
    if (auto handler = change_) handler();
}

void EditBox::Erase() {
    if (text_.empty()) return;
    size_t end = text_.size() - 1;
    while (end > 0 && (text_[end] & 0xC0) == 0x80) --end;
    SetText(text_.substr(0, end));
    if (auto handler = change_) handler();
}

void EditBox::SetText(const std::string& text) {
    text_ = text;
    Show();
}
void EditBox::SetPlaceholder(const std::string& text) {
    placeholder_->SetText(text);
    Show();
}
void EditBox::SetPassword(bool on) {
    password_ = on;
    Show();
}
void EditBox::SetFontSize(int size) {
    shown_->SetFontSize(size);
    placeholder_->SetFontSize(size);
    Show();
}
void EditBox::Resized() { Show(); }

void EditBox::Show() {
    shown_->SetText(password_ ? std::string(base::Utf8Decode(text_).size(), '*') : text_);
    placeholder_->SetVisible(text_.empty());
    float middle = GetSize().height / 2, room = GetSize().width - 16, width = shown_->TextSize().width;
    shown_->SetPosition(8 - std::max(0.f, width - room), middle);  // the end stays in sight
    placeholder_->SetPosition(8, middle);
    caret_->SetPosition(8 + std::min(width, room) + 1, middle);
}

void EditBox::CopyFrom(const Node& other) {
    Panel::CopyFrom(other);
    const auto& box = static_cast<const EditBox&>(other);
    text_ = box.text_;
    maximum_ = box.maximum_;
    password_ = box.password_;
    shown_->SetFontSize(box.shown_->FontSize());
    shown_->SetTextColor(box.shown_->TextColor());
    placeholder_->SetFontSize(box.placeholder_->FontSize());
    placeholder_->SetText(box.placeholder_->GetText());
    placeholder_->SetTextColor(box.placeholder_->TextColor());
    returnKey_ = box.returnKey_;
    numbersOnly_ = box.numbersOnly_;
    Show();
}

}  // namespace engine
