// Lines up nodes of which only some are visible. Nodes in a Row or a Column close gaps by themselves; these
// functions are for nodes that a layout has placed one by one.
#pragma once
#include <optional>
#include <vector>

#include "engine/node.h"

using RowNodes = std::vector<engine::Node*>;
bool IsPlacedByParent(const engine::Node& node);  // whether a Row, a Column or a Grid places the node

template <class List>
RowNodes NodesOf(const List& list) {  // the elements of a Members list
    RowNodes nodes;
    for (auto& element : list)
        if constexpr (requires { element.Root(); } && !requires { element.Parent(); })
            nodes.push_back(&element.Root());
        else
            nodes.push_back(&element);
    return nodes;
}

// Centres the visible nodes side by side in their parent.
void CenterWithParent(const RowNodes& nodes);
// Centres the visible nodes around `middle` or, without it, in the node that contains all of them. `apart` is
// the distance between them; by default that of the first two in the layout.
void CenterVisibleNodes(const RowNodes& nodes, std::optional<float> middle, std::optional<float> apart = {});
// Moves the visible nodes to the first places that the nodes have in the layout.
void MoveToFirstPlaces(const RowNodes& nodes);
// Stacks the visible buttons of a scrolling column at this distance, starting at its top. The column ends
// with the last of them.
void StackButtons(const RowNodes& buttons, float apart);

// Texts below each other, which may need more lines than the layout has room for. Create this before the
// texts are filled, and call Place afterwards: the visible texts then have the distance that the layout has
// between the first two. A scroll area that holds them becomes as long as they need.
class TextStack {
  public:
    explicit TextStack(RowNodes texts);
    void Place() const;

  private:
    RowNodes texts_;
    float top_ = 0, gap_ = 0;
};
// Stacks the texts in each scroll area of the layout with this gap, and returns them area by area. For texts
// whose names the code doesn't know.
std::vector<RowNodes> StackTexts(engine::Node& layout, float gap);
// TextTail, PlaceAfter and AvoidOverlap place a node behind a text in the same line. New screens put both
// into a Row, and call AvoidOverlap for layouts without one. TextTail and PlaceAfter also move the node
// closer to a shorter text, for players who read both as one, like a name and a level.

// Keeps a node as far behind a text as in the layout, however long the text gets. Create this before the text
// is filled, and call Place afterwards.
class TextTail {
  public:
    TextTail(engine::Node& text, engine::Node& tail);
    void Place() const;

  private:
    engine::Node &text_, &tail_;
    float gap_ = 0;
};
inline constexpr float textGap = 8;
// Places a node right behind another one, or behind the letters of a text, wherever both are in the tree.
void PlaceAfter(engine::Node& tail, const engine::Node& first, float gap = 0);
// While `first` is hidden, `next` takes its place. Otherwise, `next` is at its own place in the layout.
void MoveUpIfHidden(engine::Node& next, const engine::Node& first);
// Moves a node in a text's line only if the text is so long that it would cover the node. It moves back when
// the text is shorter again.
void AvoidOverlap(engine::Node& next, const engine::Node& text);

// The column for rows that code creates. This is the node itself if it is a Column, else a new Column inside
// it, at the top of its scroll area.
engine::Node& FindOrAddColumn(engine::Node& holder);
// Stacks sections of a list's cell that a layout has placed one by one, starting at the place of the first
// one. The cell becomes as high as they need.
void StackInCell(const RowNodes& sections, float gap);
