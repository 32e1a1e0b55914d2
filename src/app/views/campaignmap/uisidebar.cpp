// Side bar that slides in from the left edge of the war map: "campaignmap.uisidebar" (the map).
#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/screenturn.h"
#include "app/controls/tab.h"
#include "app/controls/timelineutil.h"
#include "app/models/guide/guidemgr.h"
#include "engine/button.h"

namespace {

class UISideBar final : public ViewBase {
    Member<engine::Button> btPullOut{*this, "btPullOut"}, btPushIn{*this, "btPushIn"};
    Members<engine::Button> btTab{*this, "btTab"};
    Member<Node> ndPage{*this, "ndPage"};
    static constexpr float aside = 11;  // offset of the selected tab's icon
    Tab tabs;
    ViewPtr page;

    void onCreate(CallArgs args) override {
        const auto map = args[0].As<Node>();
        int number = 0;
        for (const char* pageName : {"campaignmap.uisidebarraid", "campaignmap.uisidebarwar"})
            tabs.AddTabButton(
                btTab[++number],
                [this, map, pageName](int tab) {
                    MoveIcon(tab, aside);
                    if (page) page->RemoveFromParent();
                    PutInto(*ndPage, page = AppStatic->createView(pageName, map));
                },
                [this](int tab) { MoveIcon(tab, -aside); });
        tabs.Select(1);
        btPullOut->OnClick([this] {
            HoldScreen(*this, ScreenPriority::Guide, ScreenPriority::Guide);  // blocks guides, but not news
            PlayTimeline(*this, "pullout", [] {});
        });
        btPushIn->OnClick([this] { PushIn(); });
        ListenPlayerDataChange(*this, {GuideMgr::AskedForWay}, [this] {
            if (HoldsScreen(*this)) PushIn();
        });
    }

    void MoveIcon(int tab, float way) {
        for (const char* name : {"ndIcon", "imgIcon", "icon"})
            if (const engine::NodePtr icon = btTab[tab].Find(name))
                return icon->SetPosition(icon->Position() + engine::Vec2{way, 0});
    }

    void PushIn() {
        PlayTimeline(*this, "pushin", [this] { ReleaseScreen(*this); });
    }
};

const ViewClass sideBarView{"campaignmap.uisidebar",
                            {.layout = "ui/campaign_battle/map_sidebar.csb", .autoLayout = true},
                            Make<UISideBar>};

}  // namespace
