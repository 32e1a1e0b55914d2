// Plain text. Its size is up to date as soon as it is set, even without a graphics context.
#pragma once
#include <optional>

#include "engine/font.h"
#include "engine/widget.h"

namespace engine {

class Text : public Widget {
  public:
    explicit Text(std::string text = {}, int fontSize = 20, std::string font = {});

    void SetText(std::string text);
    const std::string& GetText() const { return text_; }
    // The text with its placeholders for values: from the layout, else the text that is there when
    // Template() is first called.
    void SetTemplate(std::string text);
    const std::string& Template();
    void SetFont(std::string name);
    void SetFontSize(int size);
    int FontSize() const { return fontSize_; }
    void SetTextColor(Color color) { SetColors(color, false); }  // independent of the tint
    // Sets a colour that has a meaning and must not be replaced. A dark colour gets a light outline, so that
    // it is readable on a dark panel.
    void SetSignalColor(Color color);
    Color TextColor() const { return textColor_; }
    void SetOutline(Color color, int width);  // 0: none
    void SetLetterSpacing(float spacing);
    void SetBreakAnywhere(bool on);  // lines may break between any two characters, not only at spaces
    // Sets the width at which lines wrap; 0: only at line breaks.
    void SetWrapWidth(float width);
    void Sharpen(float times);  // uses a font that is larger by this factor, at the same size on the screen
    float WrapWidth() const { return wrapWidth_; }
    // Places the text in a fixed box. Without one, the node is as large as its text. With `shrinks`, a text
    // that doesn't fit is drawn smaller. Setting the node's size or stretching it between its parent's
    // edges sets the box, too.
    void SetArea(Size area, bool shrinks = false);
    enum class Align { Left, Center, Right };
    void SetAlign(Align align);
    Align GetAlign() const { return align_; }
    float AreaWidth() const { return area_.width; }
    const std::string& FontName() const { return fontName_; }
    enum class VerticalAlign { Top, Center, Bottom };
    void SetVerticalAlign(VerticalAlign align);

    std::string ScriptText() const override { return text_; }
    void SetScriptText(const std::string& text) override { SetText(text); }
    // Size of the text itself, which may be smaller than the node.
    Size TextSize() const { return textSize_; }
    int LineCount() const { return lineCount_; }
    int ShownFontSize() const { return shownSize_; }  // smaller than FontSize() if the text had to shrink
    // The next three functions are for left-aligned texts. Places are relative to the text's upper left
    // corner. PlaceOf returns where a character starts, AreasOf a box for each line with these characters,
    // and CharacterAt the character that follows a cursor at this place.
    Vec2 PlaceOf(size_t character) const;
    std::vector<Rect> AreasOf(size_t first, size_t last) const;
    size_t CharacterAt(Vec2 place) const;
    void Draw(Renderer& renderer) override;

  protected:
    void Resized() override;
    NodePtr MakeEmptyCopy() const override { return New<Text>(); }
    void CopyFrom(const Node& other) override;

  private:
    struct PlacedGlyph {
        const Glyph* glyph;
        const Glyph* outline;
        Vec2 pen;
    };
    struct Line {
        size_t first, last;
        float width;
    };
    void SetColors(Color color, bool hasLightEdge);
    int EdgeWidth() const { return hasLightEdge_ ? std::max(1, outline_) : outline_; }
    void Layout();
    std::vector<Line> Measure(int fontSize);
    float WidthOf(size_t first, size_t last) const;
    void Place();  // only called when drawing, so that no glyphs are made while a text is set up

    std::string text_, fontName_;
    std::optional<std::string> template_;
    int fontSize_;
    Color textColor_, outlineColor_;
    int outline_ = 0;
    float spacing_ = 0, wrapWidth_ = 0;
    bool hasLightEdge_ = false, breakAnywhere_ = false, shrinks_ = false, measuring_ = false,
         isPlaced_ = false;
    bool waits_ = false;  // hidden until the template's values are set
    Size area_, textSize_, measured_;  // measured_: the size that the text has given the node
    Align align_ = Align::Left;
    VerticalAlign vertical_ = VerticalAlign::Top;
    int lineCount_ = 0, shownSize_ = 0;
    // shapes_: the characters, with Thai marks replaced by the shapes that fit their letter.
    std::vector<char32_t> characters_, shapes_;
    std::vector<Line> lines_;
    std::vector<PlacedGlyph> placed_;
    std::shared_ptr<Font> font_;
};

using Label = Text;

}  // namespace engine
