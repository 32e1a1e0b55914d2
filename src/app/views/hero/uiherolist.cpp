#include "app/controls/app.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/tab.h"
#include "app/controls/tabtags.h"
#include "app/controls/viewstack.h"
#include "app/models/guide/guidemgr.h"
#include "script/bind.h"

using namespace engine;

namespace {

const std::vector<std::string> pages{"hero.uiherolistpagehero", "hero.uiherolistpagesoul"};

// The list of the player's heroes, and the shop for hero souls.
class UIHeroList final : public ViewBase {
    Members<Button> btTab{*this, "btTab"};
    Members<Node> ndPurse{*this, "ndPurse"};  // one for each tab
    Member<Node> lyTab{*this, "lyTab"};
    Member<Widget> btnClose{*this, "btnClose"};
    Tab tab;

    void onCreate(CallArgs args) override {  // args: number of the tab
        for (Button& button : btTab)
            tab.AddTabButton(button, [this](int number) { ndPurse.ShowOnly(number); });
        tab.startAutoTabView(*this, *lyTab, pages);
        tab.Select(static_cast<int>(args[0].Int(1)));
        btTab[2].SetVisible(GetManager<GuideMgr>().IsFuncOpen(GuideMgr::FuncDef_HeroExchange));
        btnClose->OnClick([] { ViewStack.openBottom(); });
    }
};

const ViewClass heroListView{
    "hero.uiherolist", {.layout = "ui/hero/hero_list.csb", .autoLayout = true}, Make<UIHeroList>};
const ViewDot heroListDot{"hero.uiherolist", pages};
const ScriptModule heroListModule{"UIHeroList",
                                  {{"IsHaveDot", script::Method<[] { return IsHaveDot("hero.uiherolist"); }>},
                                   {"ListenTag", script::Method<[] { return CombineListenTags(pages); }>}}};

}  // namespace
