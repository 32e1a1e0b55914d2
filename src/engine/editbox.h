#pragma once
#include "engine/panel.h"
#include "engine/text.h"

namespace engine {

// A text that the player types, in one line or in several. Fingers place the cursor and drag over what they select; a long press or a selection
// offers to copy, cut and paste. Keys do the same as everywhere: arrows, Home, End, with Shift and Ctrl; Ctrl+A, C, X, V.
class EditBox : public Panel {
  public:
    EditBox();

    void SetText(const std::string& text);
    const std::string& GetText() const { return text_; }
    void SetPlaceholder(const std::string& text);
    void SetPlaceholderColor(Color color) { placeholder_->SetTextColor(color); }
    void SetFontSize(int size);
    void SetTextColor(Color color) { shown_->SetTextColor(color); }
    // 0: any; a character beyond ASCII takes the place of `wide` others.
    void SetMaximumLength(int characters, int wide = 1) { maximum_ = characters, wide_ = wide; }
    void SetPassword(bool on);
    std::string ScriptText() const override { return text_; }
    void SetScriptText(const std::string& text) override { SetText(text); }

    void SetWraps(bool on);  // a long text runs over several lines, and may have breaks
    enum class ReturnKey { Done, Send, NewLine };  // Send: the keyboard stays for the next text
    void SetReturnKey(ReturnKey key) { returnKey_ = key; }
    void SetNumbersOnly(bool on) { numbersOnly_ = on; }

    void OnBegin(std::function<void()> handler) { begin_ = std::move(handler); }
    void OnChange(std::function<void()> handler) { change_ = std::move(handler); }
    void OnReturn(std::function<void()> handler) { return_ = std::move(handler); }
    void OnBack(std::function<void()> handler) { back_ = std::move(handler); }  // he gives up; the end follows
    void OnEnd(std::function<void()> handler) { end_ = std::move(handler); }  // the keyboard went

    void Focus();
    void Leave();
    bool HasFocus() const;
    static const EditBox* Focused();  // null while nobody types
    static inline bool asksKeyboard = false;  // he has tapped the text, and may have put the keyboard away
    void Type(const std::string& text);     // as the keyboard does: in place of what is selected
    void Compose(const std::string& text);  // what an input method is putting together at the cursor, no part of the text yet
    void Erase();                           // what is selected, or the character before the cursor
    void Select(size_t from, size_t to);    // the characters between; the cursor stands at `to`
    std::string Selected() const;
    void Copy() const;  // nothing of a password
    void Cut();
    void Paste();

  protected:
    void Resized() override;
    void Exited() override;
    bool Clicked() override;
    NodePtr Blank() const override { return New<EditBox>(); }
    bool OwnsChildren() const override { return true; }
    void CopyFrom(const Node& other) override;

  private:
    bool Allows(char32_t character) const;
    void TakeBack();
    void Pressed(const std::string& key);
    void Touched(TouchStep step, const Touch& touch);
    void OfferMenu();
    size_t CharacterAt(const Touch& touch) const;
    void Show();

    std::string text_, composed_;
    size_t cursor_ = 0, anchor_ = 0;  // what lies between is selected
    std::vector<bool> sent_;          // characters that the keyboard has sent to this place: whether the text took them
    float slid_ = 0;                  // how far a long text has moved to the left or, in several lines, up
    std::shared_ptr<Text> shown_, placeholder_;
    std::shared_ptr<ColorLayer> caret_;
    NodePtr selection_, underline_;
    std::function<void()> begin_, change_, return_, back_, end_;
    int maximum_ = 0, wide_ = 1;
    ReturnKey returnKey_ = ReturnKey::Done;
    bool password_ = false, numbersOnly_ = false, wraps_ = false, drags_ = false;
    std::shared_ptr<std::function<bool(const std::string&)>> keys_;
    std::shared_ptr<TouchListener> outside_;
    std::weak_ptr<Node> menu_;
};

}  // namespace engine
