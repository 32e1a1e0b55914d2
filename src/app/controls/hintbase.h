// Tooltips: small panels with an arrow beside their anchor, the node or point that the player has touched.
// Only one is shown at a time; the next touch closes it.
#pragma once
#include <optional>
#include <string>

#include "base/kept.h"
#include "engine/widget.h"
#include "packages/mvc/viewbase.h"

enum class HintSide { Auto, Left, Right, Up, Down };  // the side of its anchor on which the panel opens

// The base of all tooltip views. Their layout is a <Hint>, which stacks its content and takes its size.
class HintBase : public ViewBase {
  public:
    // Shows the tooltip on this side of a node, by default towards the middle of the screen. If there is no
    // room, it opens on another side, so that all of it is visible.
    void ShowBeside(const engine::Node& node, HintSide side = HintSide::Auto);
    // Shows the tooltip beside an anchor of this size. `point` is the middle of the anchor or, with a side,
    // the middle of its edge on that side.
    void ShowHint(engine::Vec2 point, HintSide side = HintSide::Auto, engine::Size anchorSize = {});
    void HideHint();
    void UpdateContentSize();  // call after the content of a shown tooltip has changed

    static std::shared_ptr<HintBase> ShownHint();  // null if none is shown
    static void CloseHint();
    // `listener` is called when a tooltip has opened and when one has closed.
    static void OnChange(Kept<void()> listener);
    const script::Methods* ScriptMethods() const override;

  private:
    engine::Rect Anchor() const;
    HintSide ChooseSide(const engine::Rect& anchor, engine::Size panel) const;

    std::optional<engine::Vec2> point_;
    HintSide side_ = HintSide::Auto;
    engine::Size anchorSize_;
    bool closing_ = false;
    std::shared_ptr<void> screen_;  // closes the tooltip when the screen changes, because its anchor moves
};

// Tooltips with a text that may contain markup. The caller translates it.
void HintString(const std::string& text, engine::Node& anchor, HintSide side = HintSide::Auto,
                float maximumWidth = 0);
void HintTitleString(const std::string& title, const std::string& text, engine::Node& anchor,
                     float maximumWidth = 0);
void SetHintString(engine::Widget& button, const std::string& text, engine::Node& anchor,
                   HintSide side = HintSide::Auto, float maximumWidth = 0);
// Shows a tooltip that was created by name beside a node and its descendants.
void HintAutoShow(ViewBase& hint, const engine::Node& node);
