// The way back from full-screen views: code that enters one pushes a function that opens the current screen
// again.
#pragma once
#include <vector>

#include "base/kept.h"

class ViewStackList {
  public:
    using Reopen = Kept<void()>;
    static ViewStackList& Instance();

    int size() const { return static_cast<int>(entries_.size()); }
    void pushView(Reopen reopen);
    Reopen popView();   // empty when there is none
    void openTop();     // for the back button: opens the previous view
    void openBottom();  // for the close button: returns to the root scene
    std::vector<Kept<void()>> changeListener;

  private:
    void NotifyChangeListeners();
    std::vector<Reopen> entries_;
};

inline ViewStackList& ViewStack = ViewStackList::Instance();
