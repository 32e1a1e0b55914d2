// Tooltips: a small panel with an arrow beside what the player touched. One at a time; the next touch closes it.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/widget.h"
#include "packages/mvc/viewbase.h"

enum class HintSide { Auto, Left, Right, Up, Down };  // where the panel lies, seen from its point

// The base of every tooltip view. Its layout is a <Hint>: what stands in it is stacked and gives the panel its size.
class HintBase : public ViewBase {
  public:
    // On that side of a node, or of a point of the screen; without one towards the screen's middle. Where the tooltip has
    // no room it opens elsewhere: it is always whole on the screen.
    void ShowBeside(const engine::Node& node, HintSide side = HintSide::Auto);
    // The point lies in the middle of something of that size, or of its edge on that side.
    void ShowHint(engine::Vec2 point, HintSide side = HintSide::Auto, engine::Size anchorSize = {});
    void HideHint();
    void UpdateContentSize();  // after a change of what a shown tooltip holds

    static std::shared_ptr<HintBase> Shown();  // null: none
    static void CloseHint();
    // Called when a tooltip has opened and when one has gone
    static void OnChange(std::function<void()> listener);
    const script::Methods* ScriptMethods() const override;

  private:
    engine::Rect Anchor() const;
    HintSide ChooseSide(const engine::Rect& anchor, engine::Size panel) const;

    std::optional<engine::Vec2> point_;
    HintSide side_ = HintSide::Auto;
    engine::Size anchorSize_;
    bool closing_ = false;
    std::shared_ptr<void> screen_;  // once it changes, what he has tapped on stands elsewhere
};

// Plain texts, which may hold markup. They are looked up by whoever calls.
void HintString(const std::string& text, engine::Node& anchor, HintSide side = HintSide::Auto,
                float maximumWidth = 0);
void HintTitleString(const std::string& title, const std::string& text, engine::Node& anchor,
                     float maximumWidth = 0);
void SetHintString(engine::Widget& button, const std::string& text, engine::Node& anchor,
                   HintSide side = HintSide::Auto, float maximumWidth = 0);
// A tooltip that was made by name, beside a node with all that it holds.
void HintAutoShow(ViewBase& hint, const engine::Node& node);
