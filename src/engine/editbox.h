#pragma once
#include "engine/panel.h"
#include "engine/text.h"

namespace engine {

// A text field with one or several lines. A touch places the cursor, and dragging selects. A long press
// or a selection offers a menu to copy, cut and paste. The usual keys work: arrows, Home, End, with Shift
// and Ctrl; Ctrl+A, C, X, V.
class EditBox : public Panel {
  public:
    EditBox();

    void SetText(const std::string& text);
    const std::string& GetText() const { return text_; }
    void SetPlaceholder(const std::string& text);
    void SetPlaceholderColor(Color color) { placeholder_->SetTextColor(color); }
    void SetFontSize(int size);
    void SetTextColor(Color color) { shown_->SetTextColor(color); }
    // Limits the length of the text; 0: no limit. A character beyond ASCII counts as `wide` characters.
    void SetMaximumLength(int characters, int wide = 1) { maximum_ = characters, wide_ = wide; }
    void SetPassword(bool on);
    std::string ScriptText() const override { return text_; }
    void SetScriptText(const std::string& text) override { SetText(text); }

    void SetWraps(bool on);  // on: several lines; long text wraps and may contain line breaks
    enum class ReturnKey { Done, Send, NewLine };  // Send: the keyboard stays open for the next text
    void SetReturnKey(ReturnKey key) { returnKey_ = key; }
    void SetNumbersOnly(bool on) { numbersOnly_ = on; }

    void OnBegin(std::function<void()> handler) { begin_ = std::move(handler); }
    void OnChange(std::function<void()> handler) { change_ = std::move(handler); }
    void OnReturn(std::function<void()> handler) { return_ = std::move(handler); }
    // Called when the player cancels; the OnEnd handler is called next.
    void OnBack(std::function<void()> handler) { back_ = std::move(handler); }
    // Called when the box has lost the focus.
    void OnEnd(std::function<void()> handler) { end_ = std::move(handler); }

    void Focus();
    void Leave();
    bool HasFocus() const;
    static const EditBox* Focused();  // null while no edit box has the focus
    // Set by a tap on the text: the window then opens the keyboard again, in case the player has closed it.
    static inline bool asksKeyboard = false;
    void Type(const std::string& text);  // replaces the selection, like typing
    // An input method's unfinished text, shown at the cursor but not yet part of the text.
    void Compose(const std::string& text);
    void Erase();  // deletes the selection, or the character before the cursor
    // Selects the characters from `from` up to `to`, and moves the cursor to `to`.
    void Select(size_t from, size_t to);
    std::string SelectedText() const;
    void Copy() const;  // does nothing for a password
    void Cut();
    void Paste();

  protected:
    void Resized() override;
    void Exited() override;
    bool HandleClick() override;
    NodePtr MakeEmptyCopy() const override { return New<EditBox>(); }
    bool OwnsChildren() const override { return true; }
    void CopyFrom(const Node& other) override;

  private:
    bool Allows(char32_t character) const;
    void Backspace();
    void HandleKey(const std::string& key);
    void HandleTouch(TouchStep step, const Touch& touch);
    void ShowEditMenu();
    size_t CharacterAt(const Touch& touch) const;
    void Show();

    std::string text_, composed_;
    size_t cursor_ = 0, anchor_ = 0;  // the selection lies between them
    // For each character that the keyboard has sent up to the cursor: whether the text accepted it.
    std::vector<bool> sent_;
    float slid_ = 0;  // how far a long text is scrolled to the left or, with several lines, up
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
