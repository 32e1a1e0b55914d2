#include "app/controls/app.h"
#include "app/controls/popup.h"
#include "engine/widget.h"

using namespace engine;

namespace {

class UITavernExhibitionDetail final : public ViewBase {
    Member<Widget> btClose{*this, "btClose"};

    void onCreate(CallArgs args) override {  // args: entries {tmplId}, number of the first one to show
        AddChild(AppStatic->createView("tavern.uitavernexhibitiondetailinfo", args[0], args[1]));
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }
};

const ViewClass tavernExhibitionDetailView{
    "tavern.uitavernexhibitiondetail",
    {.layout = "ui/tavern/tavern_exhibition_detail.csb", .popup = true},
    Make<UITavernExhibitionDetail>};

}  // namespace
