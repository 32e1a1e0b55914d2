#pragma once
#include "app/views/alliance/communicate/feeditem.h"
#include "packages/mvc/viewbase.h"

// Implemented by the view of each entry type. Views are reused for
// other entries of their type during scrolling.
struct FeedCell {
    virtual ~FeedCell() = default;
    virtual void onUpdate(const FeedItem& item) = 0;
};

// A row of a feed, which contains the view for its entry's type.
class UIBaseNode final : public ViewBase {
  public:
    static float CalculateCellH(const FeedItem& item);
    void onUpdate(const FeedItem& item);

  private:
    int type_ = 0;
    ViewPtr cell_;
};
