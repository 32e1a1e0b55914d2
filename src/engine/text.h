// Plain text on the screen. Its size is right as soon as it is set; no graphics context is needed for that.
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
    // With places for values: what the layout says, else the text that stands there when this is first asked for.
    void SetTemplate(std::string text);
    const std::string& Template();
    void SetFont(std::string name);
    void SetFontSize(int size);
    int FontSize() const { return fontSize_; }
    void SetTextColor(Color color) { SetColors(color, false); }  // apart from the tint
    // For a colour that says something and so may not be exchanged: where it is dark itself, a light edge lifts it from a dark panel.
    void SetSignalColor(Color color);
    Color TextColor() const { return textColor_; }
    void SetOutline(Color color, int width);  // 0: none
    void SetLetterSpacing(float spacing);
    void SetBreakAnywhere(bool on);  // lines may break between any two characters, not only at spaces
    // Lines are broken at this width; 0: only at line breaks.
    void SetWrapWidth(float width);
    void Sharpen(float times);  // drawn from a font so much larger; on the screen it keeps its size
    float WrapWidth() const { return wrapWidth_; }
    // A fixed box in which the text is placed; without one the text's own size is the node's. With `shrinks` a text that
    // doesn't fit is drawn smaller. Giving the node a size or stretching it between its parent's edges does the same.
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
    Size TextSize() const { return textSize_; }  // of the text alone
    int LineCount() const { return lineCount_; }
    int ShownFontSize() const { return shownSize_; }  // smaller than the own one where the text had to shrink
    // From the upper left corner of a text that stands on the left: where a character begins, what some of them cover in each
    // line, and before which one a place lies.
    Vec2 PlaceOf(size_t character) const;
    std::vector<Rect> AreasOf(size_t first, size_t last) const;
    size_t CharacterAt(Vec2 place) const;
    void Draw(Renderer& renderer) override;

  protected:
    void Resized() override;
    NodePtr Blank() const override { return New<Text>(); }
    void CopyFrom(const Node& other) override;

  private:
    struct Placed {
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
    void Place();  // not before it is drawn: while a text is set up, glyphs would be made that nobody sees

    std::string text_, fontName_;
    std::optional<std::string> template_;
    int fontSize_;
    Color textColor_, outlineColor_;
    int outline_ = 0;
    float spacing_ = 0, wrapWidth_ = 0;
    bool hasLightEdge_ = false, breakAnywhere_ = false, shrinks_ = false, measuring_ = false, isPlaced_ = false;
    bool waits_ = false;  // for the values of its template
    Size area_, textSize_, measured_;  // measured_: what the text itself gave the node
    Align align_ = Align::Left;
    VerticalAlign vertical_ = VerticalAlign::Top;
    int lineCount_ = 0, shownSize_ = 0;
    std::vector<char32_t> characters_, shapes_;  // a shape stands for a character in another place of its letter
    std::vector<Line> lines_;
    std::vector<Placed> placed_;
    std::shared_ptr<Font> font_;
};

using Label = Text;

}  // namespace engine
