#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tab.h"
#include "app/controls/viewstack.h"
#include "rules/economy/shopmgr.h"

using namespace engine;

namespace {

class BarrackScene final : public ViewBase {
    Members<Node> nodeDraw{*this, "nodeDraw"};
    Member<Widget> btnClose{*this, "btnClose"};

    void onCreate(CallArgs) override {
        btnClose->OnClick([] { ViewStack.openBottom(); });
        const ViewPtr draw = AppStatic->createView("barrack.barrackdraw", Self(), ShopType::Camp);
        draw->SetZ(-1);
        PutInto(nodeDraw[1], draw);
    }
};

// The barrack's pages. Selecting a tab creates a new page, which requests its goods from the server.
class BarrackDraw final : public ViewBase {
    Members<Button> btTab{*this, "btTab"};
    Member<Node> viewNode{*this, "viewNode"};
    Tab tab;
    ViewPtr page;

    void onCreate(CallArgs args) override {  // parent (unused), shop: 3 opens the first tab, 4 the second
        int64_t shop = args[1].Int(ShopType::Camp);
        for (Button& button : btTab)
            tab.AddTabButton(button, [this, shop](int number) {
                if (page) page->RemoveFromParent();
                page = AppStatic->createView(
                    number == 1 ? "barrack.uibarrackdrawshop" : "barrack.uibarrackdrawexchange", shop);
                PutInto(*viewNode, page);
            });
        tab.Select(static_cast<int>(shop) - 2);
    }
};

const ViewClass scene{"barrack.barrackscene",
                      {.layout = "ui/barrack/barrack_scene.csb", .autoLayout = true},
                      Make<BarrackScene>};
const ViewClass draw{"barrack.barrackdraw", {.layout = "ui/barrack/barrack_draw.csb"}, Make<BarrackDraw>};

}  // namespace
