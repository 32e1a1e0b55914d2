#include "app/controls/popup.h"
#include "app/views/base/features.h"
#include "engine/button.h"

namespace {

// A partner's offer. The button opens its web page.
class UIActivityOfo final : public ViewBase {
    Member<engine::Button> btJoin{*this, "btJoin"};

    void onCreate(CallArgs args) override {  // web address
        btJoin->OnClick([this, address = args[0].Text()] {
            CloseSecondaryView(*this);
            OpenFeature("activity.uiweb", address);
        });
    }
};

const ViewClass activityOfoView{
    "activity.uiactivityofo", {.layout = "ui/worldmap/map_main_ofo.csb", .popup = true}, Make<UIActivityOfo>};

}  // namespace
