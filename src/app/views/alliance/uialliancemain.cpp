#include "app/controls/app.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/tab.h"
#include "app/controls/usedplaces.h"
#include "app/models/alliancenews.h"
#include "app/views/alliance/ways.h"
#include "native/tags/people.h"
#include "rules/social/alliancemanager.h"

using namespace engine;

namespace {

struct Page {
    const char* view;
    bool (*isNew)();
    void (*visit)();  // marks the page's news as seen
};
const Page pages[] = {
    {"alliance.uimainmember", &AllianceNews::IsHaveDevoteReward, nullptr},
    {"alliance.uimaincommunicate", &AllianceNews::IsHaveNewCommunicate, &AllianceNews::WatchNewCommunicate},
    {"alliance.uimainwar", nullptr, nullptr},
    {"alliance.uimainmanage", &AllianceNews::IsHaveApply, nullptr}};

// The screen of the player's own alliance.
class UIAllianceMain final : public ViewBase {
    Members<Button> btTab{*this, "btTab"};
    Member<Node> lyPage{*this, "lyPage"};
    Member<Button> btClose{*this, "btClose"};
    Tab tab;
    ViewPtr page;

    void onCreate(CallArgs args) override {  // tab
        btClose->OnClick([] { ViewStack.openBottom(); });
        for (Button& button : btTab) tab.AddTabButton(button, [this](int number) { SwitchTab(number); });
        tab.Select(static_cast<int>(args[0].Int(1)));
        ListenPlayerDataChange(*this, {"guild", "guildmember"}, [this, isIn = IsInAlliance()]() mutable {
            const bool wasIn = std::exchange(isIn, IsInAlliance());
            if (wasIn == isIn) return;
            isIn ? SwitchTab(tab.GetIdx()) : CloseAfterRemoval();
        });
    }

    static bool IsInAlliance() { return OwnMembership() && OwnAlliance(); }

    // Closes the screen after the player was removed from the alliance. If the player leaves voluntarily, the
    // reply closes it instead.
    void CloseAfterRemoval() {
        if (MsgDelegate.IsWaiting(MSG_TAG::Guild_Member)) return;
        ViewStack.openBottom();
        FloatMsg("您被请出了联盟", false);
    }

    void SwitchTab(int number) {
        if (page) page->RemoveFromParent();
        page = AppStatic->createView(pages[number - 1].view);
        AddPage(*lyPage, *page);
        ShowDots(number);
    }
    void ShowDots(int shown) {
        const KeepCurrent kept(*this, [this] { ShowDots(tab.GetIdx()); });
        if (auto visit = pages[shown - 1].visit) visit();
        for (int number = 1; number <= HideUnusedAndCountUsed(btTab, std::size(pages)); ++number) {
            auto isNew = pages[number - 1].isNew;
            ShowDot(btTab[number], isNew && isNew());
        }
    }
};

const ViewClass allianceMainView{
    "alliance.uialliancemain", {.layout = "ui/alliance/main.csb", .autoLayout = true}, Make<UIAllianceMain>};

}  // namespace
