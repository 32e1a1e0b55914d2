#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "config/warmap.h"
#include "engine/button.h"
#include "message/warmap.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

// Moves the player's residence to another city.
class UIWarCityTrans final : public ViewBase {
    struct City : Scope {
        Member<Node> ndIcon{*this, "ndIcon"}, lyRes{*this, "lyRes"};
        Member<Text> lbName{*this, "lbName"};
    };
    Members<City> city{*this, "city"};
    Member<Node> ndIcon{*this, "ndIcon"}, lbTitle{*this, "lbTitle"};
    Member<Text> lbTime{*this, "lbTime"};
    Member<Button> btTrans{*this, "btTrans"}, btClose{*this, "btClose"};

    void onCreate(CallArgs args) override {  // args: target city
        const int64_t target = args[0].Int();
        ShowCity(city[1], War().GetPlayerHomeCityId());
        ShowCity(city[2], target);
        ShowCooldown();
        btTrans->OnClick([this, target] {
            if (IsHastyTap()) return;
            if (CooldownEnd() > ServerTime()) return FloatMsg("转移冷却中", false);
            TellServer(request::War_MoveCity{.cityId = target});
            CloseSecondaryView(*this);
        });
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }

    static void ShowCity(City& slot, int64_t id) {
        const config::warcity row = War().GetWarMapTmpl(id);
        if (const WarMapConfig::City* place = War().GetCityConfig(id))
            SetIcon(*slot.ndIcon, "#" + place->icon);
        SetLocalString(*slot.lbName, GetDesc(row.name()), row.level());
        slot.lyRes->SetVisible(false);
    }

    static int64_t CooldownEnd() {
        const auto joiner = War().Joiner();
        return joiner ? joiner->moveCdTime() : 0;
    }

    void ShowCooldown() {
        const KeepCurrent kept(*this, [this] { ShowCooldown(); });
        const int64_t end = CooldownEnd();
        const bool waits = IsInFuture(end);
        lbTime->SetVisible(waits);
        lbTitle->SetVisible(!waits);
        SetIcon(*ndIcon, waits ? "other/sandglass" : "");
        if (waits)
            SetTimeCountDown(*lbTime, {}, end);
        else
            StopTimeCountDown(*lbTime);
    }
};

const ViewClass warCityTransView{"war.uiwarcitytrans",
                                 {.layout = "ui/campaign_battle/nation/holycity_transfer.csb", .popup = true},
                                 Make<UIWarCityTrans>};

}  // namespace
