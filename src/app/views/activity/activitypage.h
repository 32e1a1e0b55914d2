// Pages of the activity centre. A page's own file says when it has a tab, and when that shows a red dot:
//
//     const ActivityPage signPage{
//         "sign", {.shows = [] { return ...; }, .dot = [] { return ...; }}};
//
// Without `shows` there is always a tab. An activity of which several may run at once lists their tabs instead; the page is
// created with the tab's id.
#pragma once
#include "app/controls/askserver.h"
#include "packages/mvc/viewbase.h"

struct ActivityTab {
    int64_t id = 0;
    std::string name = {};  // the activity's own when empty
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

std::vector<ActivityTab> ActivityTabs();  // those that show now, in their order

// For a page whose activity is over. Both do nothing while the centre isn't open.
void CloseActivities();
void LeaveActivity();  // back to the page before
