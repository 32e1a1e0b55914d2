#include "app/controls/app.h"
#include "app/controls/tab.h"
#include "app/controls/usedplaces.h"
#include "app/views/alliance/ways.h"
#include "rules/social/alliancemanager.h"

using namespace engine;

namespace {

// Tabs for browsing, searching and founding alliances.
class UIAllianceList final : public ViewBase {
    enum { Browse = 1, Search, Create };
    Members<Button> btTab{*this, "btTab"};
    Member<Node> lyPage{*this, "lyPage"}, imgNoBack{*this, "imgNoBack"};
    Member<Button> btClose{*this, "btClose"}, btBack{*this, "btBack"};
    Tab tab;
    ViewPtr page;

    void onCreate(CallArgs args) override {  // tab, 1 for alliances of other countries
        const script::Table arguments[] = {script::Table::List({args[1].Int()}), script::Table::New({}),
                                           script::Table::New({})};
        constexpr const char* pages[] = {"alliance.uilistbrowse", "alliance.uilistsearch",
                                         "alliance.uilistcreate"};
        for (int number = 1; number <= HideUnusedAndCountUsed(btTab, std::size(pages)); ++number)
            tab.AddTabButton(btTab[number],
                             [this, name = pages[number - 1], argument = arguments[number - 1]] {
                                 SwitchTab(name, argument);
                             });
        const bool isMember = OwnMembership() != nullptr;
        btTab[Create].SetVisible(!isMember);
        BindExitButtons(*btClose, *btBack, *imgNoBack);
        int first = static_cast<int>(args[0].Int(Browse));
        tab.Select(isMember && first == Create ? Browse : first);
    }

    void SwitchTab(const char* name, const script::Table& argument) {
        if (page) page->RemoveFromParent();
        page = AppStatic->createView(name, argument);
        AddPage(*lyPage, *page);
    }
};

const ViewClass allianceListView{
    "alliance.uialliancelist", {.layout = "ui/alliance/list.csb", .autoLayout = true}, Make<UIAllianceList>};

}  // namespace
