// Popup for claiming a fief in a city or giving it up: "campaignmap.uiwarcitypower" (city).
#include <numeric>

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/features.h"
#include "config/warmap.h"
#include "engine/button.h"
#include "message/warmap.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/fiefclaim.h"
#include "rules/war/guidewarmgr.h"

using namespace engine;

namespace {

class UIWarCityPower final : public ViewBase {
    struct Farm : Scope {
        Member<Node> ndIcon{*this, "ndIcon"};
        Member<engine::Text> lbName{*this, "lbName"};
    };
    struct Condition : Scope {
        Member<engine::Text> lbMatch{*this, "lbMatch"}, lbNotMatch{*this, "lbNotMatch"};
        Member<Button> btHint{*this, "btHint"};
        Maybe<engine::Text> lbVal{*this, "lbVal"};
    };
    Members<Farm> lyFarm{*this, "lyFarm"};
    Members<Condition> ndCond{*this, "ndCond"};  // first: devotion, last: distance from the capital
    Member<engine::Text> lbStaNor{*this, "lbStaNor"}, lbStaCd{*this, "lbStaCd"},
        lbStaFull{*this, "lbStaFull"}, btBePowerTitle{*this, "btBePowerTitle"};
    Member<Button> btBePower{*this, "btBePower"}, btClose{*this, "btClose"};

    using State = FiefClaim::State;
    int64_t city = 0;

    void onCreate(CallArgs args) override {
        city = WarTutorial().RealCityOf(args[0].Int());
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btBePower->OnClick([this] { ClaimOrGiveUp(); });
        SetHintString(*ndCond[1].btHint, GetDesc("可以通过国战战斗获得贡献"), *ndCond[1].btHint,
                      HintSide::Up);
        Condition& way = ndCond[ndCond.Count()];
        SetHintString(*way.btHint, GetDesc("清理黑暗守军或占领城市保持连通性"), *way.btHint, HintSide::Up);
        for (int i = 2; i < ndCond.Count(); ++i) ndCond[i].Root().SetVisible(false);
        AskServer(*this, request::War_ReqPublicBuild{.cityId = city}, [this] { Refresh(); });
        RegisterGuidePlace(*this, "claim", [this](int64_t) {
            return FiefClaim::Of(city).state == State::Open ? GuidePlace{btBePower->Self()} : GuidePlace{};
        });
        ShowFarms();
        Refresh();
    }

    void ShowFarms() {
        const KeepCurrent kept(*this, [this] { ShowFarms(); });
        const auto rows = War().GetWarCityBuildingTmpls(city, WarTables::Buildings::Private);
        ShowInPlaces(lyFarm, rows, [this](Farm& place, const config::warbuilding& row) {
            const WarMapConfig::Plot* plot = War().GetWarCitySubTmpl(row.tmplid());
            if (plot) SetIcon(*place.ndIcon, "#" + plot->icon, {.ext = ""});
            place.lbName->SetText(GetDesc(row.name()));
            place.RootAs<Widget>().OnClick([this, &place, row] {
                const int64_t highest = War().GetWarCityBuildingUpgradeTmpl(row.tmplid(), city).Length();
                AppStatic->createViewAs<HintBase>("campaignmap.hintcityfarm", row, highest)
                    ->ShowBeside(place.Root(), HintSide::Down);
            });
        });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const FiefClaim claim = FiefClaim::Of(city);
        const State state = claim.state;
        lbStaNor->SetVisible(state == State::Open || state == State::Closed);
        lbStaFull->SetVisible(state == State::Full);
        lbStaCd->SetVisible(state == State::CoolingDown);
        StopTimeCountDown(*lbStaCd);
        if (state == State::CoolingDown) SetTimeCountDown(*lbStaCd, {}, War().Joiner()->occupyColdTime());
        btBePowerTitle->SetText(GetDesc(state == State::Held ? "放弃封地" : "开辟封地"));
        GrayNode(*btBePower, state != State::Held && state != State::Open);
        SetLocalString(*ndCond[1].lbVal, claim.devotion, claim.devotionNeeded);
        for (const auto& [row, holds] : {std::pair(1, claim.devotion >= claim.devotionNeeded),
                                         std::pair(ndCond.Count(), claim.hasWay)}) {
            Condition& condition = ndCond[row];
            condition.lbMatch->SetVisible(holds);
            condition.lbNotMatch->SetVisible(!holds);
            condition.btHint->SetVisible(!holds);
            if (condition.lbVal)
                condition.lbVal->SetTextColor(
                    (holds ? condition.lbMatch : condition.lbNotMatch)->TextColor());
        }
    }

    void ClaimOrGiveUp() {
        const State state = FiefClaim::Of(city).state;
        if (state == State::Held) return GiveUp();
        if (state != State::Open || IsHastyTap()) return;
        AskServer(
            *this, request::War_BeCityPower{.playerId = PlayerId(), .cityId = city},
            [this] {
                FloatMsg("成功获得该城封地", true);
                CloseSecondaryView(*this);
            },
            [this] { CloseSecondaryView(*this); });
    }

    void GiveUp() {
        const auto record = War().City(city);
        const auto devotion = record ? OneRecord<record::warDevotePlayer>(
                                           {.warcityId = record->dataId(), .cityPlayerId = PlayerId()})
                                     : nullptr;
        const double silver = devotion ? FiefRefund(*devotion) : 0;
        Confirm(
            {.text = GetDesc("放弃封地后，该城的封地建筑将消失，你可获得{1}银币的补偿，是否放弃?", silver),
             .ok = WeakCallback([this] {
                 TellServer(request::War_GiveupCityPower{.cityId = city});
                 CloseSecondaryView(*this);
             })});
    }
};

const ViewClass warCityPowerView{"campaignmap.uiwarcitypower",
                                 {.layout = "ui/campaign_battle/nation/holycity_leader.csb", .popup = true},
                                 Make<UIWarCityPower>};

}  // namespace
