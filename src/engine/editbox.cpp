#include "engine/editbox.h"

#include "base/utf8.h"
#include "engine/action.h"
#include "engine/clipboard.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/font.h"
#include "engine/layout.h"
#include "engine/standin.h"

namespace engine {
namespace {

EditBox* focused = nullptr;
constexpr float margin = 8, dragDistance = 10;
constexpr int longPress = 77010;  // tag of the action that waits for a long press

std::string Encode(const std::vector<char32_t>& characters, size_t from, size_t to) {
    std::string text;
    for (size_t i = from; i < to; ++i) base::Utf8Append(text, characters[i]);
    return text;
}

// The end of the next word or, backwards, the start of the previous one.
size_t NextWord(const std::vector<char32_t>& text, size_t at, int way) {
    auto next = [&] { return way > 0 ? text[at] : text[at - 1]; };
    auto goesOn = [&] { return way > 0 ? at < text.size() : at > 0; };
    while (goesOn() && next() == ' ') at += way;
    while (goesOn() && next() != ' ') at += way;
    return at;
}

}  // namespace

EditBox::EditBox()
    : shown_(New<Text>("", 24)),
      placeholder_(New<Text>("", 24)),
      caret_(New<ColorLayer>(Color{}, Size{2, 26})),
      selection_(New<Node>()),
      underline_(New<Node>()) {
    SetClipping(true);
    for (const NodePtr& node :
         std::initializer_list<NodePtr>{selection_, placeholder_, shown_, underline_, caret_}) {
        node->SetAnchor({0, 1});
        AddChild(node);
    }
    placeholder_->SetTextColor({150, 150, 150});
    caret_->SetVisible(false);
    OnTouch([this](TouchStep step, const Touch& touch) { HandleTouch(step, touch); });
}

bool EditBox::HasFocus() const { return focused == this; }
const EditBox* EditBox::Focused() { return focused; }

bool EditBox::HandleClick() {
    asksKeyboard = true;
    Focus();
    return true;
}

void EditBox::Focus() {
    if (focused == this) return;
    if (focused) focused->Leave();
    focused = this;
    caret_->SetVisible(true);
    caret_->Run(Forever(Sequence({FadeTo(0.5, 0), FadeTo(0.5, 255)})));
    TheEngine().touches.textInput = [this](const std::string& text) { Type(text); };
    TheEngine().touches.textComposed = [this](const std::string& text) { Compose(text); };
    keys_ = TheEngine().touches.ListenKeys([this](const std::string& key) {
        HandleKey(key);
        return true;
    });
    // A touch outside ends the editing and still reaches the node that it hits.
    outside_ = TheEngine().touches.ListenWithPriority(-1000, TouchListener{[this](const Touch& touch) {
        NodePtr menu = menu_.lock();
        if (!ContainsPoint(touch.position) && !(menu && menu->ContainsPoint(touch.position))) Leave();
        return false;
    }});
    Show();
    if (auto handler = begin_) handler();
}

// Ends the editing without calling the OnEnd handler, because the box leaves the scene
// together with its screen.
void EditBox::Exited() {
    Panel::Exited();
    auto end = std::exchange(end_, nullptr);
    Leave();
    end_ = std::move(end);
}

void EditBox::Leave() {
    if (focused != this) return;
    // Keeps the unfinished text: the player sees it as text, and may have tapped "send".
    if (IsRunning() && !composed_.empty()) Type(composed_);
    focused = nullptr;
    TheEngine().touches.textInput = TheEngine().touches.textComposed = nullptr;
    keys_ = nullptr;
    outside_ = nullptr;
    if (NodePtr menu = menu_.lock()) menu->RemoveFromParent();
    caret_->StopActions();
    caret_->SetVisible(false);
    composed_.clear();
    anchor_ = cursor_;
    Show();
    if (auto handler = end_) handler();
}

// ---- the text

bool EditBox::Allows(char32_t c) const {
    const bool isShown =
        c == '\n' ? wraps_ : c >= ' ' && !base::IsInvisible(c) && Font::Get("", shown_->FontSize())->Has(c);
    return isShown && (!numbersOnly_ || (c >= '0' && c <= '9') || c == '-' || c == '.');
}

void EditBox::Type(const std::string& text) {
    std::vector<char32_t> all = base::Utf8Decode(text_), added;
    auto [first, last] = std::minmax(anchor_, cursor_);
    const auto place = [this](char32_t c) { return c < 128 ? 1 : wide_; };
    int taken = 0;
    for (size_t i = 0; i < all.size(); ++i) taken += i < first || i >= last ? place(all[i]) : 0;
    std::vector<bool> sent = sent_;
    const size_t before = sent.size();
    for (char32_t c : base::Utf8Decode(text)) {
        if ((c == '\n' && !wraps_) || c == '\t') c = ' ';  // pasted text may have several lines
        sent.push_back(Allows(c) && (maximum_ == 0 || taken + place(c) <= maximum_));
        if (!sent.back()) continue;
        added.push_back(c);
        taken += place(c);
    }
    composed_.clear();
    if (added.empty() && first == last) {
        sent_ = std::move(sent);
        return Show();
    }
    size_t end = first + added.size();
    const std::string former = std::exchange(
        text_, Encode(all, 0, first) + Encode(added, 0, added.size()) + Encode(all, last, all.size()));
    Select(end, end);
    const std::string changed = text_;
    const NodePtr self = Self();
    if (auto handler = change_) handler();
    // If the change handler has restored the previous text, the new characters count as rejected.
    if (text_ == former) std::fill(sent.begin() + static_cast<ptrdiff_t>(before), sent.end(), false);
    if (text_ == former || text_ == changed) sent_ = std::move(sent);
}

void EditBox::Compose(const std::string& text) {
    if (!text.empty() && anchor_ != cursor_) Erase();
    composed_ = text;
    Show();
}

void EditBox::Erase() {
    if (anchor_ == cursor_ && cursor_ > 0) --anchor_;
    if (anchor_ != cursor_) Type("");
}

// Handles the backspace key. A phone's keyboard doesn't know which characters the text has rejected. To
// change a syllable, it sends a backspace for every character of the syllable, including the rejected ones. A
// backspace for a rejected character must erase nothing.
void EditBox::Backspace() {
    if (anchor_ == cursor_ && !sent_.empty() && TheDevice().IsPhone()) {
        const bool isHere = sent_.back();
        sent_.pop_back();
        if (!isHere) return;
    }
    Erase();
}

void EditBox::SetText(const std::string& text) {
    sent_.clear();
    text_ = text;
    cursor_ = anchor_ = base::Utf8Decode(text).size();
    Show();
}

// ---- cursor and selection

void EditBox::Select(size_t from, size_t to) {
    size_t count = base::Utf8Decode(text_).size();
    sent_.clear();
    anchor_ = std::min(from, count);
    cursor_ = std::min(to, count);
    Show();
}

std::string EditBox::SelectedText() const {
    auto [first, last] = std::minmax(anchor_, cursor_);
    return Encode(base::Utf8Decode(text_), first, last);
}

void EditBox::Copy() const {
    if (!password_ && anchor_ != cursor_) CopyToClipboard(SelectedText());
}
void EditBox::Cut() {
    if (password_ || anchor_ == cursor_) return;
    Copy();
    Erase();
}
void EditBox::Paste() {
    std::string text = ClipboardText();
    while (text.ends_with('\n') || text.ends_with('\r')) text.pop_back();
    if (!text.empty()) Type(text);
    sent_.clear();
}

void EditBox::HandleKey(const std::string& pressed) {
    std::string key = pressed;
    auto held = [&](std::string_view modifier) {
        bool is = key.starts_with(modifier);
        if (is) key.erase(0, modifier.size());
        return is;
    };
    bool control = held("ctrl+"), shift = held("shift+");
    std::vector<char32_t> all = base::Utf8Decode(text_);
    auto go = [&](size_t to) { Select(shift ? anchor_ : to, to); };
    auto step = [&](int way) {
        bool isAtEnd = way < 0 ? cursor_ == 0 : cursor_ == all.size();
        if (control) return go(NextWord(all, cursor_, way));
        if (anchor_ != cursor_ && !shift)
            return go(way < 0 ? std::min(anchor_, cursor_) : std::max(anchor_, cursor_));
        go(isAtEnd ? cursor_ : cursor_ + way);
    };
    if (key == "left") return step(-1);
    if (key == "right") return step(1);
    if (key == "home") return go(0);
    if (key == "end") return go(all.size());
    if (key == "up" || key == "down") {
        const float line = shown_->TextSize().height / static_cast<float>(shown_->LineCount());
        const Vec2 there = shown_->PlaceOf(cursor_) + Vec2{0, (key == "up" ? 0.5f : -1.5f) * line};
        if (there.y > 0) return go(0);
        return go(there.y < -shown_->TextSize().height ? all.size() : shown_->CharacterAt(there));
    }
    if (key == "backspace") return Backspace();
    if (key == "delete") {
        if (anchor_ == cursor_) Select(cursor_ + 1, cursor_);
        return anchor_ == cursor_ ? void() : Erase();
    }
    if (control && key == "a") return Select(0, all.size());
    if (control && key == "c") return Copy();
    if (control && key == "x") return Cut();
    if (control && key == "v") return Paste();
    if (key == "return") {
        if (returnKey_ == ReturnKey::NewLine) Type("\n");
        if (auto handler = return_) handler();
        if (returnKey_ == ReturnKey::Done) Leave();
    } else if (key == "back") {
        if (auto handler = back_) handler();
        Leave();
    }
}

size_t EditBox::CharacterAt(const Touch& touch) const {
    return shown_->CharacterAt(shown_->ToLocal(touch.position) - Vec2{0, shown_->GetSize().height});
}

void EditBox::HandleTouch(TouchStep step, const Touch& touch) {
    size_t at = CharacterAt(touch);
    switch (step) {
        case TouchStep::Began:
            drags_ = false;
            if (NodePtr menu = menu_.lock()) menu->RemoveFromParent();
            Run(Sequence({Wait(0.5), Call([this] {
                              Focus();
                              ShowEditMenu();
                          })}),
                longPress);
            if (HasFocus()) Select(at, at);
            break;
        case TouchStep::Moved:
            if (touch.position.Distance(touch.start) < dragDistance) break;
            StopAction(longPress);
            drags_ = HasFocus();
            if (drags_) Select(anchor_, at);
            break;
        case TouchStep::Ended:
        case TouchStep::Cancelled:
            StopAction(longPress);
            if (!drags_ && !HasFocus()) Select(at, at);
            if (drags_ && anchor_ != cursor_) ShowEditMenu();
            break;
    }
}

// Lets players without a keyboard copy, cut and paste.
void EditBox::ShowEditMenu() {
    if (menu_.lock() || !IsRunning()) return;
    NodePtr menu = LoadLayout("ui/common/textmenu.csb");
    auto add = [&](const char* name, bool isShown, std::function<void()> function) {
        auto& button = FindPart<Widget>(*menu, name);
        button.SetVisible(isShown);
        button.OnClick([this, function = std::move(function)] {
            if (NodePtr open = menu_.lock()) open->RemoveFromParent();
            function();
        });
    };
    bool selects = anchor_ != cursor_;
    add("copy", selects && !password_, [this] { Copy(); });
    add("cut", selects && !password_, [this] { Cut(); });
    add("paste", !ClipboardText().empty(), [this] { Paste(); });
    add("all", !selects && !text_.empty(), [this] {
        Select(0, text_.size());
        ShowEditMenu();
    });
    Size screen = TheEngine().VisibleSize(), size = menu->GetSize();
    Rect box = ToWorldTransform() * Rect{0, 0, GetSize().width, GetSize().height};
    float above = box.Top() + size.height / 2 + 6, below = box.y - size.height / 2 - 6;
    menu->SetPosition(std::clamp(caret_->ToWorld({}).x, size.width / 2, screen.width - size.width / 2),
                      above + size.height / 2 < screen.height ? above : below);
    TheEngine().RunningScene()->AddChild(menu, 1000);
    menu_ = menu;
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
void EditBox::SetWraps(bool on) {
    wraps_ = on;
    Show();
}
void EditBox::Resized() { Show(); }

void EditBox::Show() {
    std::vector<char32_t> all = base::Utf8Decode(text_);
    size_t composed = base::Utf8Decode(composed_).size();
    std::string text = Encode(all, 0, cursor_) + composed_ + Encode(all, cursor_, all.size());
    if (!wraps_) std::ranges::replace(text, '\n', ' ');  // SetText may have set line breaks
    shown_->SetText(password_ ? std::string(all.size() + composed, '*') : text);
    placeholder_->SetVisible(text.empty());
    const Size room{std::max(0.f, GetSize().width - 2 * margin),
                    std::max(0.f, GetSize().height - 2 * margin)};
    for (const auto& label : {shown_, placeholder_}) label->SetWrapWidth(wraps_ ? room.width : 0);

    const Size size = shown_->TextSize();
    const float line = size.height / static_cast<float>(shown_->LineCount());
    const Vec2 cursor = shown_->PlaceOf(cursor_ + composed);
    const float before = wraps_ ? -cursor.y : cursor.x, behind = wraps_ ? before + line : before,
                length = wraps_ ? size.height : size.width,
                seen = wraps_ ? std::max(line, room.height) : room.width;
    slid_ = std::clamp(slid_, behind - seen, before);  // keeps the cursor visible
    slid_ = std::clamp(slid_, 0.f, std::max(0.f, length - seen));
    const Vec2 corner =
        wraps_ ? Vec2{margin, GetSize().height - margin} : Vec2{margin, (GetSize().height + line) / 2};
    const Vec2 origin = corner + (wraps_ ? Vec2{0, slid_} : Vec2{-slid_, 0});
    placeholder_->SetPosition(corner);
    shown_->SetPosition(origin);
    caret_->SetPosition(origin + cursor - Vec2{0, (line - caret_->GetSize().height) / 2});
    auto cover = [&](Node& holder, size_t first, size_t last, Color color, float height) {
        holder.RemoveAllChildren();
        holder.SetPosition(origin);
        for (const Rect& area : shown_->AreasOf(first, last)) {
            auto layer = New<ColorLayer>(color, Size{area.width, std::min(height, area.height)});
            layer->SetAnchor({0, 0});
            layer->SetPosition(area.x, area.y);
            holder.AddChild(layer);
        }
    };
    cover(*selection_, std::min(anchor_, cursor_), std::max(anchor_, cursor_), {70, 120, 190}, line);
    cover(*underline_, cursor_, cursor_ + composed, {}, 1);
    if (HasFocus())
        TheEngine().touches.textPlace = caret_->ToWorldTransform() * Rect{0, 0, 2, caret_->GetSize().height};
}

void EditBox::CopyFrom(const Node& other) {
    Panel::CopyFrom(other);
    const auto& box = static_cast<const EditBox&>(other);
    text_ = box.text_;
    cursor_ = anchor_ = box.cursor_;
    maximum_ = box.maximum_;
    wide_ = box.wide_;
    password_ = box.password_;
    shown_->SetFontSize(box.shown_->FontSize());
    shown_->SetTextColor(box.shown_->TextColor());
    placeholder_->SetFontSize(box.placeholder_->FontSize());
    placeholder_->SetText(box.placeholder_->GetText());
    placeholder_->SetTextColor(box.placeholder_->TextColor());
    returnKey_ = box.returnKey_;
    numbersOnly_ = box.numbersOnly_;
    wraps_ = box.wraps_;
    Show();
}

}  // namespace engine
