#pragma once
#include "engine/panel.h"

namespace engine {

// Places its visible children side by side and takes the size of all of them together. Does so again whenever
// a child changes its size, is shown or hidden. With one column, the children are below each other.
class Grid : public Panel {
  public:
    void SetColumns(int columns) { columns_ = columns, ChildChanged(); }  // 0: all in one row
    void SetGap(Vec2 gap) { gap_ = gap, ChildChanged(); }
    void SetPadding(const Slice& padding) { padding_ = padding, ChildChanged(); }
    // The place of a child in its cell: (0, 0) lower left, (1, 1) upper right.
    void SetAlign(Vec2 align) { align_ = align, ChildChanged(); }

  protected:
    void ChildChanged() override;
    NodePtr MakeEmptyCopy() const override { return New<Grid>(); }
    void CopyFrom(const Node& other) override;

  private:
    int columns_ = 0;
    Vec2 gap_, align_{0.5f, 0.5f};
    Slice padding_;
    bool placing_ = false;
};

}  // namespace engine
