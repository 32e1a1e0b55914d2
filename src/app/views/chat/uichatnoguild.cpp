#include "app/views/city/cityviews.h"
#include "engine/button.h"
#include "packages/mvc/viewbase.h"
#include "rules/city/citymgr.h"

namespace {

// Page for players without an alliance, with a button for joining one.
class UIChatNoGuild final : public ViewBase {
    Member<engine::Button> btJoinGuild{*this, "btJoinGuild"};

    void onCreate(CallArgs args) override {  // callback that closes the chat
        btJoinGuild->OnClick([close = args[0].AsFunction()] {
            CityViews().OpenFuncView(CityMgr::BuildingFunc_Embassy);
            if (close) close();
        });
    }
};

const ViewClass chatNoGuildView{
    "chat.uichatnoguild", {.layout = "ui/chat/chat_alln.csb"}, Make<UIChatNoGuild>};

}  // namespace
