#include "app/controls/tab.h"

using namespace engine;

namespace {

// The popup with the player's profile and the settings.
class UIPlayerInfo final : public ViewBase {
    Members<Button> btTab{*this, "btTab"};
    Member<Node> lyTab{*this, "lyTab"};
    Tab tab;

    void onCreate(CallArgs) override {
        for (Button& button : btTab) tab.AddTabButton(button);
        tab.startAutoTabView(*this, *lyTab, {"player.uiplayerprofile", "player.uiplayersetting"});
        tab.Select(1);
    }
};

const ViewClass playerInfoView{
    "player.uiplayerinfo", {.layout = "ui/playerinfo/playerinfo.csb", .popup = true}, Make<UIPlayerInfo>};

}  // namespace
