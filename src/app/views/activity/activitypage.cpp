#include "app/views/activity/activitypage.h"

#include "base/log.h"
#include "rules/economy/activitymgr.h"

namespace {
auto& Pages() {
    static auto* pages = new std::map<std::string, ActivityRules>;
    return *pages;
}
}  // namespace

ActivityPage::ActivityPage(const char* acname, ActivityRules rules) { Pages()[acname] = std::move(rules); }

// Logs each page without an entry in the rules' activity list. The entry defines the tab's position, title
// and view.
static void LogPagesWithoutTab() {
    const auto& listed = Activities().GetActivityList();
    const auto key = [](const script::Table& tab) { return tab.Text("acname"); };
    for (const auto& [name, rules] : Pages())
        if (std::ranges::find(listed, name, key) == listed.end())
            printMismatch("the page %s has no tab: add it to src/rules/economy/activitymgr.cpp", name);
}

std::vector<ActivityTab> ActivityTabs() {
    static const bool isChecked = (LogPagesWithoutTab(), true);
    (void)isChecked;
    std::vector<ActivityTab> tabs;
    for (const script::Table& entry : Activities().GetActivityList()) {
        auto page = Pages().find(entry.Text("acname"));
        if (page == Pages().end()) continue;
        const ActivityRules& rules = page->second;
        std::vector<ActivityTab> own;
        if (rules.tabs)
            own = rules.tabs();
        else if (!rules.shows || rules.shows())
            own.push_back({.dot = rules.dot});
        for (ActivityTab& tab : own) {
            tab.acname = page->first;
            tab.pageview = entry.Text("pageview");
            if (tab.name.empty()) tab.name = entry.Text("name");
            tabs.push_back(std::move(tab));
        }
    }
    return tabs;
}
