#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/activity/uiactivitymaintab.h"
#include "engine/button.h"
#include "rules/economy/activitymgr.h"
#include "rules/records/cached.h"
#include "rules/records/changes.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr const char* pageOpened = "activity.pageOpened";  // some dots only show until then

// The layout node that holds each page. Layouts without these nodes have a common one, "ndPage".
const std::map<std::string, const char*> hosts{{"sign", "nodeSign"},
                                               {"firstblood", "nodeFirstblood"},
                                               {"dinner", "nodedinner"},
                                               {"aim", "nodeAim"},
                                               {"growup", "nodegrowup"},
                                               {"card", "nodecard"},
                                               {"code", "nodeCode"},
                                               {"notice", "nodenotice"},
                                               {"recharge", "nodeRecharge"},
                                               {"bigwheel", "nodeBigwheel"},
                                               {"jingdongcard", "nodeJingdongcard"},
                                               {"paytimelimit", "nodePaytime"},
                                               {"weektimelimit", "nodePaytime"},
                                               {"greatvalue", "ndgreatvalue"},
                                               {"xiaxiannotice", "ndNext"},
                                               {"buchangnotice", "ndNext"},
                                               {"customerservice", "nodeFirstblood"},
                                               {"orange", "nodeorange"}};

// The activity centre: the tabs of all running activities, and the page of the selected one.
class UIActivityMain final : public ViewBase {
    Member<Node> scrollViewTab{*this, "scrollViewTab"};
    Maybe<Node> ndPage{*this, "ndPage"};
    std::shared_ptr<ListView> list;
    std::vector<ActivityTab> tabs;
    ActivityTab current, previous;
    ViewPtr page;

    void onCreate(CallArgs args) override {  // key of the activity
        list =
            AddGrid(*scrollViewTab, {.viewName = "activity.uiactivitymaintab",
                                     .cellSize = {196, 72},
                                     .update =
                                         [this](UIActivityMainTab& cell, const script::Value&, int index) {
                                             const ActivityTab& tab = tabs.at(static_cast<size_t>(index));
                                             cell.onUpdate(tab, tab.IsSame(current));
                                         },
                                     .touched =
                                         [this](const script::Value&, int number) {
                                             SwitchTab(ActivityTab(tabs.at(static_cast<size_t>(number - 1))));
                                         }});
        UpdateTab();
        auto asked = std::find_if(tabs.begin(), tabs.end(), [key = args[0].Text()](const ActivityTab& tab) {
            return tab.acname == key;
        });
        if (int index = static_cast<int>(asked - tabs.begin()); asked != tabs.end() && !list->ViewAt(index))
            list->ScrollToCell(index);
        if (!tabs.empty()) SwitchTab(ActivityTab(asked == tabs.end() ? tabs.front() : *asked));
        // Guides point to a tab only while it has a red dot and its page isn't shown.
        RegisterGuidePlace(*this, "activity", [this](const std::string& key) {
            const auto tab = std::ranges::find(tabs, key, &ActivityTab::acname);
            const bool leads = tab != tabs.end() && current.acname != key && tab->dot && tab->dot();
            return leads ? FindRowPlace(list, static_cast<int>(tab - tabs.begin())) : GuidePlace{};
        });
    }

    Node& ParentForPage(const std::string& page) const {
        const auto host = hosts.find(page);
        const NodePtr own = host == hosts.end() ? nullptr : BoundNode(host->second);
        return own ? *own : *ndPage;
    }

    // Updates the tab list without rebuilding the page.
    void UpdateTab() {
        const KeepCurrent kept(*this, [this] { UpdateTab(); });
        tabs = ActivityTabs();
        if (!UsesNewDesign(ParentForPage("firstblood")))
            std::erase_if(tabs, [](const ActivityTab& tab) { return tab.acname == "customerservice"; });
        list->UpdateData(ListRows(tabs.size()));
        StoreTabPositions();
    }
    // Stores each tab's position as "index" in the activity list, where scripts in the game data look it up.
    void StoreTabPositions() const {
        int64_t place = 1;
        for (script::Table entry : Activities().GetActivityList()) {
            entry.Set("index", place);
            place += std::ranges::count(tabs, entry.Text("acname"), &ActivityTab::acname);
        }
    }

    void SwitchTab(const ActivityTab& tab) {
        if (!tab.IsSame(current)) previous = std::exchange(current, tab);
        if (page) page->RemoveFromParent();
        page = AppStatic->createView(tab.pageview, tab.id);
        PutInto(ParentForPage(tab.acname), page);
        UpdateTab();
        DispatchPlayerDataChange(pageOpened);
    }

    // Methods for pages that are written as scripts. Such pages look up this view by its name.
    const script::Methods* ScriptMethods() const override {
        using script::Method;
        static const script::Methods methods{{{"closeView", Method<[] { CloseActivities(); }>},
                                              {"UpdateTab", Method<&UIActivityMain::UpdateTab>},
                                              {"BackToPreTab", Method<&UIActivityMain::BackToPreTabIfAny>},
                                              {"SwitchTab", Method<&UIActivityMain::SwitchTo>}},
                                             ViewBase::ScriptMethods()};
        return &methods;
    }
    void SwitchTo(const script::Table& entry) {
        const auto tab = std::ranges::find(tabs, entry.Text("acname"), &ActivityTab::acname);
        if (tab != tabs.end()) SwitchTab(ActivityTab(*tab));
    }
    void BackToPreTabIfAny() {
        if (!previous.acname.empty()) BackToPreTab();
    }

  public:
    void BackToPreTab() {  // goes to the first other tab if the previous one is gone
        UpdateTab();
        auto next =
            std::ranges::find_if(tabs, [this](const ActivityTab& tab) { return tab.IsSame(previous); });
        if (next == tabs.end())
            next =
                std::ranges::find_if(tabs, [this](const ActivityTab& tab) { return !tab.IsSame(current); });
        if (next != tabs.end()) SwitchTab(ActivityTab(*next));
    }
};

constexpr const char* name = "activity.uiactivitymain";
const ViewClass activityMainView{
    name, {.layout = "ui/activity/activity_main.csb", .popup = true}, Make<UIActivityMain>};

const ViewDot activityMainDot{name, [] {
                                  static Cached<bool> news;
                                  return news([] {
                                      ReadTracker::TrackEvent(pageOpened);
                                      std::vector<ActivityTab> tabs = ActivityTabs();
                                      return std::any_of(
                                          tabs.begin(), tabs.end(),
                                          [](const ActivityTab& tab) { return tab.dot && tab.dot(); });
                                  });
                              }};

const ViewClass tabView{
    "activity.uiactivitymaintab", {.layout = "ui/activity/activity_main_tab.csb"}, Make<UIActivityMainTab>};

std::shared_ptr<UIActivityMain> FindActivityCentre() {
    return std::dynamic_pointer_cast<UIActivityMain>(SearchUINode(name));
}

}  // namespace

void UIActivityMainTab::onUpdate(const ActivityTab& tab, bool chosen) {
    lbName->SetText(GetDesc(tab.name));
    MarkTab(*btTab, chosen);
    if (UsesNewDesign(*lbName)) ColorTabName(*lbName, chosen);
    imgDot->SetVisible(tab.dot && tab.dot());
}

void CloseActivities() {
    if (auto centre = FindActivityCentre()) CloseSecondaryView(*centre);
}
void ReturnToPreviousPage() {
    if (auto centre = FindActivityCentre()) centre->BackToPreTab();
}
