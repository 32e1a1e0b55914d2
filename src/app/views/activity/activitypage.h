// Pages of the activity centre. Each page's source file registers when its tab is shown and when the tab has
// a red dot:
//
//     const ActivityPage signPage{
//         "sign", {.shows = [] { return ...; }, .dot = [] { return ...; }}};
//
// Without `shows` the tab is always there. An activity that can run several times at once returns its tabs
// from `tabs` instead; the page view gets the tab's id as its argument.
#pragma once
#include "app/controls/askserver.h"
#include "packages/mvc/viewbase.h"

struct ActivityTab {
    int64_t id = 0;
    std::string name = {};  // empty: the activity's name
    std::function<bool()> dot = nullptr;
    std::string acname = {}, pageview = {};  // filled in by ActivityTabs

    bool IsSame(const ActivityTab& other) const { return acname == other.acname && id == other.id; }
};

struct ActivityRules {
    std::function<bool()> shows = nullptr, dot = nullptr;
    std::function<std::vector<ActivityTab>()> tabs = nullptr;
};

class ActivityPage {
  public:
    ActivityPage(const char* acname, ActivityRules rules);
    ActivityPage(const ActivityPage&) = delete;
};

std::vector<ActivityTab> ActivityTabs();  // currently visible tabs, in display order

// These functions are called by pages whose activity has ended. They do nothing while the activity centre is
// closed.
void CloseActivities();
void ReturnToPreviousPage();
