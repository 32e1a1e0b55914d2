#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/models/channel/channelmanager.h"
#include "app/views/activity/activitypage.h"
#include "app/views/base/features.h"
#include "config/activities.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "message/activity.h"
#include "rules/tables/config.h"

using namespace engine;

namespace {

// Redeems a gift code for a pack. The server's reason for a refusal isn't shown.
class UIActivityCode final : public ViewBase {
    Member<EditBox> editTalk{*this, "editTalk"};
    Member<Button> btJoin{*this, "btJoin"};

    void onCreate(CallArgs) override {
        btJoin->OnClick([this] { RedeemCode(); });
    }

    void RedeemCode() {
        constexpr const char* wrong = "请输入正确的兑换码";
        std::string code = editTalk->GetText();
        if (code.empty()) return FloatMsg(wrong, false);
        AskServerQuietly(
            *this, request::Activity_GiftCode{.code = code},
            [this](const reply::Activity_GiftCode& gift) {
                enum { Received };
                if (const auto pack = Config<config::giftcode>(gift.pack))
                    OpenFeature("activity.uiactivityget", pack.dropList(), int{Received});
                editTalk->SetText("");
            },
            [](const std::string&) { FloatMsg(wrong, false); });
    }
};

const ViewClass activityCodeView{
    "activity.uiactivitycode", {.layout = "ui/activity/activity_code.csb"}, Make<UIActivityCode>};
const ActivityPage activityCodePage{"code", {.shows = [] { return !Channel().isExamine; }}};

}  // namespace
