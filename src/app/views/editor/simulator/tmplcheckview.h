// Shows the result of a check or a template's file on the whole screen. Touching an
// entry of a table outlines it.
#pragma once
#include "engine/image.h"
#include "engine/text.h"
#include "engine/touch.h"

class TmplCheckView final : public engine::Node {
  public:
    TmplCheckView(const std::string& title, const std::string& text, std::function<void()> closed = nullptr);
    // Adds the view to the running scene.
    static std::shared_ptr<TmplCheckView> Open(const std::string& title, const std::string& text,
                                               std::function<void()> closed = nullptr);

    struct Line {
        std::string text;
        engine::Rect box;
    };
    // Returns the boxes of the complete entries of a table. `lines` contains the whole table, with its braces
    // in the first and the last line.
    static std::vector<engine::Rect> FindBlocks(const std::vector<Line>& lines);

  private:
    void AddLines(const std::string& text, float width);
    bool BeginDrag(const engine::Touch& touch);
    void Drag(const engine::Touch& touch);
    void EndDrag();

    std::shared_ptr<engine::Node> area_, content_;
    std::shared_ptr<engine::ColorLayer> highlight_;
    std::vector<engine::Rect> blocks_;
    bool drags_ = false;
    float touchStart_ = 0, contentStart_ = 0;
};
