// Marks that artists write into the layout property of a node. "new" marks the newer of two looks.
// "cellW=120, cellH=96" is the cell size of a list that fills the node.
#pragma once
#include "packages/mvc/scope.h"

bool UsesNewDesign(const engine::Node& node);
// The scale for a card that code places. Cards by artists are drawn larger than our own, whose layouts have
// the mark "small".
float ChooseCardScale(const engine::Node& layout, float small, float artists);
bool IsOnSmallCard(const engine::Node& part);  // whether the node is one of our own cards, or a part of it
engine::Size ChooseCellSize(const engine::Node& area, engine::Size plain, engine::Size newer);
// Returns `own`, the layout's area. If the layout has none, adds an area of this size in the middle of
// `other`.
engine::Node& FindOrAddArea(const Maybe<engine::Node>& own, engine::Node& other, engine::Size size);
// Shows or hides parts of a layout, together with their background: the nodes around them that
// contain no other named nodes.
void ShowWithBackground(const std::vector<engine::Node*>& parts, bool shown);
// The position of a view in an area. Depending on how its artist has drawn it, its layout starts at the lower
// left corner, is centred, or hangs from the top. With `centres`, a view that is smaller than the area is
// centred, too.
engine::Vec2 PositionForView(engine::Size area, const engine::Node& view, bool centres = false);
// Adds a view to an area, and keeps it in place when the area's size changes.
void PutInto(engine::Node& area, const engine::NodePtr& view);
// The part with this name that belongs to a node: inside it, beside it, or elsewhere in its view.
engine::NodePtr FindNearby(engine::Node& node, const std::string& name);
// The parent for nodes that code places around (0, 0). This is the area itself. If an artist has given the
// area a size, it is a node in the area's middle.
engine::Node& FindOrAddCenterNode(engine::Node& area);
// The position of a node in the space of another one, wherever both are in the tree.
engine::Vec2 PositionIn(const engine::Node& area, const engine::Node& node);
// The distance from one node to another, in the space of the first one's parent, wherever both are in the
// tree.
engine::Vec2 OffsetBetween(const engine::Node& from, const engine::Node& to);
// Makes a node fill a box of the screen, whatever its anchor and its parents are.
void SetScreenBox(engine::Node& node, const engine::Rect& box);
// Returns the size of an area. If its layout gives it none, it gets `size`. Without `size`, the area extends
// evenly to both sides within the node around it, and up and down only to the next texts or buttons.
engine::Size EnsureSize(engine::Node& area, engine::Size size = {});
// Sets the width at which a text wraps if its layout gives it none. Without `width`, the text wraps at the
// edge of the node around it.
void EnsureWrapWidth(engine::Node& text, float width = 0);
