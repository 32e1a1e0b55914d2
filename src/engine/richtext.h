#pragma once
#include "engine/widget.h"

namespace engine {

struct RichElement {
    std::string text;     // may contain line breaks
    std::string picture;  // shown instead of a text
    Size pictureSize;     // 0: the picture's own size
    Color color;
    uint8_t opacity = 255;
    std::string font;
    int fontSize = 20;
};

// Wrapped lines of texts and pictures, written as markup: <font color='#rrggbb' size='24' name='...'>, <image
// src='...'>. The node's size is updated as soon as its text changes.
class RichText : public Widget {
  public:
    // Does nothing for the same text, unless forced.
    void SetText(const std::string& markup, bool force = false);
    const std::string& GetText() const { return text_; }
    void SetTemplate(const std::string& markup);  // like Text::SetTemplate
    const std::string& Template();
    // Colour, opacity, font and size of text outside any font element.
    void SetDefaults(const RichElement& defaults);
    const RichElement& Defaults() const { return defaults_; }
    void SetGray(bool gray);

    void SetMaximumWidth(float width);  // lines wrap at this width; 0: only at line breaks
    float MaximumWidth() const { return maximumWidth_; }
    void SetLineSpacing(float spacing);
    enum class Align { Left, Center, Right };
    void SetAlign(Align align);
    Align GetAlign() const { return align_; }

    struct Part {
        int element;
        Rect box;  // in the node's own space
        std::string text;
    };
    const std::vector<Part>& Parts() const { return parts_; }
    std::string ScriptText() const override;
    void SetScriptText(const std::string& markup) override { SetText(markup); }
    const script::Methods* ScriptMethods() const override;

  protected:
    void Resized() override;  // a width that is set from outside becomes the fixed maximum
    NodePtr MakeEmptyCopy() const override { return New<RichText>(); }
    bool OwnsChildren() const override { return true; }
    void CopyFrom(const Node& other) override;

  private:
    void Read();
    void Layout();
    std::string text_;
    std::optional<std::string> template_;
    RichElement defaults_;
    bool gray_ = false;
    std::vector<RichElement> elements_;
    std::vector<Part> parts_;
    std::vector<NodePtr> shown_;
    float maximumWidth_ = 0, lineSpacing_ = 0, ownWidth_ = 0;
    bool fixedWidth_ = false, measuring_ = false;
    bool waits_ = false;  // hidden until the template's values are set
    Align align_ = Align::Left;
};

}  // namespace engine
