#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/base/features.h"
#include "app/views/war/castellan.h"
#include "app/views/war/citylooks.h"
#include "config/warmap.h"
#include "engine/loadingbar.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

using namespace engine;

namespace {

constexpr int64_t unlimitedFiefs = 10000000;

// A big city of the player's own country: its state, its castellan, and the shadows that defend it.
class UIWarCityDetail final : public ViewBase {
    CastellanBlock castellan{*this};
    CityState state{*this};
    Member<Node> ndIcon{*this, "ndIcon"}, lyPower{*this, "lyPower"}, lyPowerNoLimit{*this, "lyPowerNoLimit"};
    Member<LoadingBar> pgPower{*this, "pgPower"};
    Member<Text> lbPower{*this, "lbPower"};
    Member<Button> btClose{*this, "btClose"}, btShadow{*this, "btShadow"};
    Maybe<Button> btMove{*this, "btMove"};
    int64_t cityId = 0, fiefs = 0;  // `fiefs`: number of fiefs that players have taken

    void onCreate(CallArgs args) override {  // args: city
        cityId = args[0].Int();
        state.Start(cityId);
        ShowCityPicture(*ndIcon, cityId);
        castellan.Start(*this, cityId, "achieve", CURRENCY_TYPE::Achieve);
        Refresh();
        RequestTakenFiefCount(*this, cityId, [this](int64_t taken) {
            fiefs = taken;
            Refresh();
        });

        castellan.Challenge().OnClick([this] {
            if (!HasFief(cityId)) return FloatMsg("领主才能争夺城主", false);
            ConfirmChallenge(cityId, WeakCallback([this] { Challenge(); }));
        });
        btShadow->OnClick([this] { OpenShadows(cityId); });
        btMove->OnClick([this] { Campaign().triggerWarCityOpt(CITY_OPT_TYPE::MOVECITY, cityId); });
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        state.Show();
        GrayNode(castellan.Challenge(), !HasFief(cityId));
        GrayNode(*btShadow, WarStage() > SeasonStage::First);
        btMove->SetVisible(War().GetPlayerHomeCityId() != cityId);
        const int64_t room = War().GetWarCityBuildingPowerTmpl(cityId).allpowernum();
        lyPower->SetVisible(room < unlimitedFiefs);
        lyPowerNoLimit->SetVisible(room >= unlimitedFiefs);
        const int64_t all =
            room + static_cast<int64_t>(War().SumWarCityPublicBuild(cityId, CityBuilding::Fiefs, "amount"));
        ShowFraction(*pgPower, *lbPower, fiefs, all);
    }

    void Challenge() {
        const CastellanSeat seat(cityId);
        if (seat.IsOwn()) return;
        if (seat.ProtectedUntil() > ServerTime()) return FloatMsg("保护期内无法争夺", false);
        OpenFeature("combat.uipreparemanypeople", seat.Hero(), cityId, seat.Holder() ? 2 : 1,
                    WeakCallback([this](CallArgs) { CloseSecondaryView(*this); }));
    }
};

const ViewClass warCityDetailView{
    "war.uiwarcitydetail",
    {.layout = "ui/campaign_battle/nation/nation_cityinfo_detail.csb", .popup = true},
    Make<UIWarCityDetail>};

}  // namespace
