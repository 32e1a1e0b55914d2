#pragma once
#include "app/views/alliance/communicate/feeditem.h"
#include "packages/mvc/viewbase.h"

// What the view of each kind of entry is too. It serves for other entries of its kind as the feed scrolls.
struct FeedCell {
    virtual ~FeedCell() = default;
    virtual void onUpdate(const FeedItem& item) = 0;
};

// A row of a feed: holds the cell that its entry needs.
class UIBaseNode final : public ViewBase {
  public:
    static float CalculateCellH(const FeedItem& item);
    // `refresh` builds the feed anew.
    void onUpdate(const FeedItem& item, const std::function<void()>& refresh);

  private:
    int type_ = 0;
    ViewPtr cell_;
};
