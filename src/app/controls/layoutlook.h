// What an artist says of a node by its property in the layout: "new" marks the newer of two looks, "cellW=120, cellH=96" sizes the
// cells of a list that fills the node.
#pragma once
#include "packages/mvc/scope.h"

bool IsNewLook(const engine::Node& node);
// Where code places a card. An artist's is drawn larger than ours, whose layout bears the mark "small".
float CardScale(const engine::Node& layout, float small, float artists);
bool IsOnOurCard(const engine::Node& part);  // also of its root
engine::Size CellSize(const engine::Node& area, engine::Size plain, engine::Size newer);
// The layout's area, or one of that size in the middle of another node.
engine::Node& AreaIn(const Maybe<engine::Node>& own, engine::Node& other, engine::Size size);
// Shows or hides parts of a layout with what lies around them and belongs to nothing else that has a name: a ground, a sign.
void ShowWithPlate(const std::vector<engine::Node*>& parts, bool shown);
// Where a view stands in an area: its layout begins at the lower left corner, lies around its middle or hangs from the top, as its
// artist has drawn it.
// `centres`: what is smaller than the area stands in the middle, too.
engine::Vec2 PlaceOfView(engine::Size area, const engine::Node& view, bool centres = false);
// Adds a view to an area, to stand there whatever size the area gets later.
void PutInto(engine::Node& area, const engine::NodePtr& view);
// The part of that name that belongs to a node: in it, beside it, or wherever else its view has it.
engine::NodePtr FindAround(engine::Node& node, const std::string& name);
// Where several that code places stand around (0, 0): the node itself, or the middle of an area that an artist has given a size.
engine::Node& MiddleOf(engine::Node& area);
// Where a node stands, in the measure of another that may be anywhere.
engine::Vec2 PlaceIn(const engine::Node& area, const engine::Node& node);
// The way from one node to another, in the first one's measure, whatever an artist has put them into.
engine::Vec2 StepBetween(const engine::Node& from, const engine::Node& to);
// A node gets that box of the screen, whatever its anchor is and what it lies in.
void SetScreenBox(engine::Node& node, const engine::Rect& box);
// Answers the size of an area. If its layout gives it none, it gets this one; without it the area reaches evenly to both sides as far as
// what it lies in, and up and down no further than to the next words or buttons.
engine::Size GiveSize(engine::Node& area, engine::Size size = {});
// A text to which its layout gives no width breaks its lines at this one; without it where what it lies in ends.
void GiveWidth(engine::Node& text, float width = 0);
