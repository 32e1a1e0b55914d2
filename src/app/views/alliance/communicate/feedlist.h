// The list view of a feed: the newest entry is at the bottom, time headings separate the entries, and a
// button scrolls back to the bottom.
#pragma once
#include "app/controls/hugelistutil.h"
#include "app/views/alliance/communicate/feeditem.h"
#include "engine/widget.h"

class FeedList {
  public:
    // `loadMore` requests older entries from the server, and ends by calling Update.
    FeedList(engine::Node& area, engine::Widget& toNewest, std::function<void()> loadMore);
    FeedList(const FeedList&) = delete;
    void Update(FeedItems items, bool complete);  // `items` in any order
    void OnLoadFailed() { list_->OnLoadFailed(); }
    void ScrollToNewest(bool animated);

  private:
    void ShowNewestButton(bool shown);
    std::shared_ptr<HugeList> list_;
    engine::Widget& toNewest_;
    bool buttonShown_ = false;
};
