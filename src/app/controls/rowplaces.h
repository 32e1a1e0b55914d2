// Of some rows only a part shows. What a layout has put into a Row or a Column closes up by itself; what it has put one by one is
// lined up by these.
#pragma once
#include <optional>
#include <vector>

#include "engine/node.h"

using RowNodes = std::vector<engine::Node*>;
bool IsPlacedByParent(const engine::Node& node);  // by a Row, a Column or a Grid

template <class List>
RowNodes NodesOf(const List& list) {  // of Members
    RowNodes nodes;
    for (auto& element : list)
        if constexpr (requires { element.Root(); } && !requires { element.Parent(); })
            nodes.push_back(&element.Root());
        else
            nodes.push_back(&element);
    return nodes;
}

// The visible ones side by side in the middle of their parent, as wide as they are.
void CenterWithParent(const RowNodes& nodes);
// The visible ones around that place, as far apart as the layout has the first two or as is given. Without a place: around the middle of
// what they all lie in.
void CenterShown(const RowNodes& nodes, std::optional<float> middle, std::optional<float> apart = {});
// The visible ones where the layout has the first of them.
void CloseUp(const RowNodes& nodes);
// Buttons of a column that scrolls: the visible ones from its top without gaps, and it ends with the last of them.
void StackButtons(const RowNodes& buttons, float apart);

// Texts below each other, which may need more lines than the layout has room for. Made before they are filled, placed after it:
// each of the visible ones then stands as far below the one before as the layout has the second below the first. A scroll area that
// holds them is as long as they need.
class TextStack {
  public:
    explicit TextStack(RowNodes texts);
    void Place() const;

  private:
    RowNodes texts_;
    float top_ = 0, gap_ = 0;
};
// Texts that code doesn't know: those that a scroll area of the layout holds stand below each other, that far apart. Gives them, area by
// area.
std::vector<RowNodes> StackTexts(engine::Node& layout, float gap);
// What follows a text in its line: a new screen lays both into a Row, and calls GiveWay for other layouts. StandBehind and TextTail move it
// also when the text is shorter, for what is read together with it.

// As far behind the text as in the layout, however long that gets. Made before they are filled, placed after it.
class TextTail {
  public:
    TextTail(engine::Node& text, engine::Node& tail);
    void Place() const;

  private:
    engine::Node &text_, &tail_;
    float gap_ = 0;
};
inline constexpr float behindWords = 8;
// Right behind another one, or behind the letters of a text, whatever the two lie in.
void StandBehind(engine::Node& tail, const engine::Node& first, float gap = 0);
// Where the first of them begins while that one is hidden, else at its own place.
void CloseGap(engine::Node& next, const engine::Node& first);
// What a layout has on a text's line stays there, unless the text has grown into it: then it moves on, until the text is shorter again.
void GiveWay(engine::Node& next, const engine::Node& text);

// Where rows that code makes stand below each other: the node itself if it is a Column, else one in it, at the top of what scrolls.
engine::Node& ColumnIn(engine::Node& holder);
// Sections of a list's cell that a layout has put one by one: they stand below each other from the place of the first one on, and the
// cell is as high as they need.
void StackInCell(const RowNodes& sections, float gap);
