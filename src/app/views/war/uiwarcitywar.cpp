#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/popup.h"
#include "app/models/combat/modebattle.h"
#include "app/views/base/features.h"
#include "app/views/war/castellan.h"
#include "battle/combatenum.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "record/warmap.h"
#include "rules/army/teammgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

using namespace engine;

namespace {

// The holder of a big city's seat, whom the player can challenge with several teams.
class UIWarCityWar final : public ViewBase {
    CastellanBlock castellan{*this};
    Member<Button> btClose{*this, "btClose"};
    int64_t cityId = 0;

    void onCreate(CallArgs args) override {  // args: city
        cityId = args[0].Int();
        castellan.Start(*this, cityId, "honor", CURRENCY_TYPE::Honor);
        castellan.Challenge().OnClick([this] { Challenge(); });
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }

    const char* Refusal(const CastellanSeat& seat) const {
        if (!seat.Holder()) return nullptr;
        if (seat.IsOwn()) return "不能挑战自己";
        const auto city = War().City(cityId);
        if (city && city->attackCountry() != 0) return "城市正在交战";
        if (IsSeatContested(cityId)) return "有人正在争夺中";
        return ServerTime() < seat.ProtectedUntil() ? "保护期内无法争夺" : nullptr;
    }

    void Challenge() {
        const CastellanSeat seat(cityId);
        if (const char* refusal = Refusal(seat)) return FloatMsg(refusal, false);
        const auto start = Callback([panel = std::weak_ptr(Self<ViewBase>()), city = cityId,
                                     defender = seat.Hero()](CallArgs chosen) {
            std::vector<int64_t> teams;
            for (int i = 1; i <= chosen[0].AsTable().Length(); ++i)
                teams.push_back(chosen[0].AsTable().Sub(i).Int("teamId"));
            ::Challenge(city, defender, teams);
            if (ViewPtr order = FindSceneView("combat.uimultiprepare")) CloseSecondaryView(*order);
            if (ViewPtr open = panel.lock()) CloseSecondaryView(*open);
        });
        OpenFeatureWith("combat.uimultiprepare", MultiFight{.own = Teams().GetIdleTeams(),
                                                            .enemies = seat.Defenders(),
                                                            .start = start,
                                                            .allowsBusy = true});
    }
};

const ViewClass warCityWarView{
    "war.uiwarcitywar",
    {.layout = "ui/campaign_battle/nation/nation_cityinfo_citywar.csb", .popup = true},
    Make<UIWarCityWar>};

}  // namespace
