#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/musicutil.h"
#include "app/controls/reports.h"
#include "app/models/channel/channelmanager.h"
#include "app/views/base/features.h"
#include "engine/button.h"
#include "engine/clipboard.h"
#include "engine/engine.h"
#include "rules/records/notifydispatch.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

enum Support : int64_t { SwitchesAccounts = 1, BindsGuests = 8 };  // functions that a channel's kit supports

// Settings for sound, language and account. Each switch is saved when it is tapped.
class UIPlayerSetting final : public ViewBase {
    Member<Button> btMusicOn{*this, "btMusicOn"}, btMusicOff{*this, "btMusicOff"},
        btSoundOn{*this, "btSoundOn"}, btSoundOff{*this, "btSoundOff"};
    Member<engine::Text> lbPlayerId{*this, "lbPlayerId"}, lbLanguage{*this, "lbLanguage"},
        lbGuest{*this, "lbGuest"}, lbArea{*this, "lbArea"};
    Member<Node> lyLanguage{*this, "lyLanguage"}, lyGuest{*this, "lyGuest"}, lyArea{*this, "lyArea"},
        ndSharpText{*this, "ndSharpText"};
    Member<Button> btCopy{*this, "btCopy"}, btLanguage{*this, "btLanguage"}, btBind{*this, "btBind"},
        btArea{*this, "btArea"}, btSwitch{*this, "btSwitch"};

    void onCreate(CallArgs) override {
        BindSwitch(*btMusicOn, *btMusicOff, IsBGMEnabled, EnableBGM);
        BindSwitch(*btSoundOn, *btSoundOff, IsSoundEnabled, EnableSound);
        lbPlayerId->SetText(std::to_string(PlayerId()));
        btCopy->OnClick([] {
            if (CopyToClipboard(std::to_string(PlayerId()))) FloatMsg("复制成功", true);
        });
        lyLanguage->SetVisible(localization.isMultiLanguage());
        SetLocalString(*lbLanguage, GetDesc(localization.GetLanguageName()));
        btLanguage->OnClick([] { OpenFeature("player.uisettinglanguage"); });
        ShowAccountOptions();
        ndSharpText->SetVisible(Hooks().testServer);
        if (Hooks().testServer) AddSharpTextButton();
    }

    void AddSharpTextButton() {
        const ViewPtr holder = AppStatic->createView("base.view.uiemptyview", "ui/base/base_button.csb");
        holder->SetPosition(ndSharpText->GetSize().width / 2, ndSharpText->GetSize().height / 2);
        ndSharpText->AddChild(holder);
        auto& button = holder->Part<Button>("button");
        const auto show = [&button] {
            button.SetTitle(GetDesc(AppStatic->isTxtSharp ? "锐化文字" : "普通文字"));
        };
        button.OnClick([show] {
            AppStatic->isTxtSharp = !AppStatic->isTxtSharp;
            show();
        });
        show();
    }

    static void BindSwitch(Button& on, Button& off, bool (*isOn)(), void (*enable)(bool)) {
        auto show = [&on, &off, isOn] {
            on.SetVisible(isOn());
            off.SetVisible(!isOn());
        };
        on.OnClick([=] { enable(false), show(); });
        off.OnClick([=] { enable(true), show(); });
        show();
    }

    void ShowAccountOptions() {
        int64_t support = Channel().IsUsePlatform() ? Channel().platformInfo.params.Int("platSupport") : 0;
        btSwitch->SetVisible(Hooks().testServer || (support & SwitchesAccounts));
        btSwitch->OnClick([] {
            Confirm({.text = GetDesc("你确定要切换账号吗？"),
                     .ok = [] { GetManager<LoginManager>().DoReturnToLoginScene(true); },
                     .okTitle = "切换账号"});
        });
        bool guests = support & BindsGuests;
        lyGuest->SetVisible(guests);
        // The area is only known if the account server has two areas.
        lyArea->SetVisible(!guests && Channel().IsUsePlatform() && Channel().area.gameSvrGrp);
        if (guests) ShowGuestOptions();
        if (lyArea->IsVisible()) ShowAreaOption(*Channel().area.gameSvrGrp);
    }

    void ShowGuestOptions() {
        ShowGuest();
        btBind->OnClick([] { Channel().DoPlatformOpt(OptTp_Binding); });
        auto id = NotifyDispatch.AddNotifyListener(
            NOTIFY_TAG::BINDING_SUCCESS, WeakCallback([this](const Notification&) { ShowGuest(); }), this);
        OnCleanup([id] { NotifyDispatch.RemoveNotifyListener(NOTIFY_TAG::BINDING_SUCCESS, id); });
    }
    void ShowGuest() {
        bool guest = Channel().platformInfo.params.Int("isguest") == 1;
        lbGuest->SetText(GetDesc(guest ? "游客登录" : "账号登录"));
        btBind->SetVisible(guest);
    }

    void ShowAreaOption(int current) {
        lbArea->SetText(GetDesc(current == 0 ? "1区  遗忘森林" : "2区  希望之光"));
        btArea->OnClick([current] {
            OpenAreaChoice([current](int area) {
                if (area == current) return;
                AccountArea::Save(area);
                TheEngine().ending = true;  // the next start logs in to the new area
            });
        });
    }
    static void OpenAreaChoice(Kept<void(int area)> chosen) {
        AppStatic->createView("uiplayerareachoose", [chosen = std::move(chosen)](CallArgs args) {
            chosen(static_cast<int>(args[0].Int()));
        });
    }
};

const ViewClass playerSettingView{
    "player.uiplayersetting", {.layout = "ui/playerinfo/playerinfo_settings.csb"}, Make<UIPlayerSetting>};

}  // namespace
