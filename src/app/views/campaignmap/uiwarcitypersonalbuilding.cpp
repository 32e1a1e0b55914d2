// The player's building on a fief: "campaignmap.uiwarcitypersonalbuilding" (the plot or its id).
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/models/askforpayment.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/base/costwidgets.h"
#include "app/views/campaignmap/buildinglines.h"
#include "app/views/campaignmap/fief.h"
#include "config/warmap.h"
#include "engine/button.h"
#include "engine/richtext.h"
#include "message/warmap.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

Cost Silver(double value) { return {DROP_TYPE::Currency, CURRENCY_TYPE::Silver, value}; }

class UIWarCityPersonalBuilding final : public ViewBase {
    Member<Node> ndIcon{*this, "ndIcon"}, ndCost{*this, "ndCost"}, lbMaxleveDesc{*this, "lbMaxleveDesc"},
        lbWorkMatch{*this, "lbWorkMatch"}, lbWorkNotMatch{*this, "lbWorkNotMatch"},
        lbMaxLevel{*this, "lbMaxLevel"}, lbNotCountry{*this, "lbNotCountry"}, lbBecome{*this, "lbBecome"};
    Member<engine::Text> labelFunction{*this, "labelFunction"}, lbLevel{*this, "lbLevel"},
        lbCostVal{*this, "lbCostVal"}, lbleftCostVal{*this, "lbleftCostVal"};
    Members<RichText> upgradeEffect{*this, "upgradeEffect"};
    Member<Button> btUpgrade{*this, "btUpgrade"}, btleftBtn{*this, "btleftBtn"}, btBecome{*this, "btBecome"},
        btClose{*this, "btClose"};
    Maybe<Node> currency{*this, "currency"};
    const WarMapConfig::Plot* plot = nullptr;

    void onCreate(CallArgs args) override {  // the plot or its id
        const script::Value id = args[0]["tmplid"];
        plot = War().GetWarCitySubTmpl((id.IsNil() ? args[0] : id).Int());
        if (!plot) return;
        SetIcon(*ndIcon, "#" + plot->icon, {.ext = ""});
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btUpgrade->OnClick([this] { Upgrade(false); });
        btleftBtn->OnClick([this] { Upgrade(true); });
        btBecome->OnClick([this] {
            CloseSecondaryView(*this);
            Campaign().triggerWarCityOpt(CITY_OPT_TYPE::CITYPOWER, plot->cityId);
        });
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const Fief fief(plot->tmplid);
        const bool isOwned = fief.record != nullptr, canUpgrade = fief.CanUpgrade();
        const auto city = War().City(plot->cityId);
        const auto joiner = War().Joiner();
        const bool isCountrys = city && joiner && city->countryId() == joiner->countryId();
        labelFunction->SetText(GetDesc(fief.building.desc()));
        SetLocalString(*lbLevel, GetDesc(fief.building.name()), fief.level,
                       std::min<int64_t>(fief.limit, fief.levels.Length()));
        for (int i = 1; i <= upgradeEffect.Count(); ++i)
            upgradeEffect[i].SetText(GetUpgradeInfo(fief.building, fief.level, i));

        currency->SetVisible(isOwned);
        btUpgrade->SetVisible(isOwned);
        GrayNode(*btUpgrade, isOwned && !canUpgrade);
        ndCost->SetVisible(isOwned && fief.HasNextLevel());
        SetCostComp({.amount = &*lbCostVal}, Silver(fief.Row().costVal()));
        for (Node* node : {&*lbMaxleveDesc, static_cast<Node*>(&*btleftBtn)}) node->SetVisible(canUpgrade);
        SetCostComp({.amount = &*lbleftCostVal}, Silver(fief.CostToAllowedLevel()));
        lbWorkMatch->SetVisible(canUpgrade);
        lbWorkNotMatch->SetVisible(isOwned && fief.HasNextLevel() && !fief.IsNextLevelAllowed());
        lbMaxLevel->SetVisible(isOwned && !fief.HasNextLevel());
        for (Node* node : {&*lbBecome, static_cast<Node*>(&*btBecome)})
            node->SetVisible(!isOwned && isCountrys);
        lbNotCountry->SetVisible(!isOwned && !isCountrys);
    }

    void Upgrade(bool toLimit) {
        const Fief fief(plot->tmplid);
        if (!fief.HasNextLevel()) return FloatMsg("该设施等级已满，无法继续升级", true);
        const Cost cost = Silver(toLimit ? fief.CostToAllowedLevel() : fief.Row().costVal());
        if (!fief.CanUpgrade() || !AskForPayment(cost)) return;
        request::War_UpgradeCityBuilding upgrade{
            .playerId = PlayerId(), .cityId = plot->cityId, .tmplId = plot->tmplid};
        if (toLimit) upgrade.toLimit = true;
        AskServer(*this, upgrade, [] { FloatMsg("升级成功", true); });
    }
};

const ViewClass warCityPersonalBuildingView{"campaignmap.uiwarcitypersonalbuilding",
                                            {.layout = "ui/city/city_building_w.csb", .popup = true},
                                            Make<UIWarCityPersonalBuilding>};

}  // namespace
