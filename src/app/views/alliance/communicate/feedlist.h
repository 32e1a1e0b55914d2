// The list of a feed: the newest entry stands lowest, times stand between the entries, and a button leads
// back down.
#pragma once
#include "app/controls/hugelistutil.h"
#include "app/views/alliance/communicate/feeditem.h"
#include "engine/widget.h"

class FeedList {
  public:
    // `refresh` builds the feed anew, `loadMore` asks the server for what is older. Both end with Update.
    FeedList(engine::Node& area, engine::Widget& toNewest, std::function<void()> refresh,
             std::function<void()> loadMore);
    FeedList(const FeedList&) = delete;
    void Update(FeedItems items, bool complete);  // in any order
    void LoadFailed() { list_->LoadFailed(); }
    void ShowNewest(bool animated);

  private:
    void ShowButton(bool shown);
    std::shared_ptr<HugeList> list_;
    engine::Widget& toNewest_;
    bool buttonShown_ = false;
};
