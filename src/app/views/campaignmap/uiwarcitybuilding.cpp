// Popup for donating silver to the public buildings of a large city: "campaignmap.uiwarcitybuilding"
// (city).
#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/signalcolors.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/models/askforpayment.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/purchase.h"
#include "app/views/campaignmap/buildinglines.h"
#include "config/warmap.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "engine/richtext.h"
#include "message/warmap.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/citygifts.h"
#include "rules/war/guidewarmgr.h"

using namespace engine;

namespace {

struct PublicBuilding {
    PublicBuilding(const config::warbuilding& row, int64_t city)
        : row(row), levels(War().GetWarCityBuildingUpgradeTmpl(row.tmplid(), city)) {
        if (const auto record = OneRecord<record::warPublicBuild>({.tmplId = row.tmplid()}))
            level = record->level(), points = record->exp();
        needed = levels.Sub(level).exp();
    }
    void ShowPoints(LoadingBar& bar, engine::Text& text) const {
        bar.SetPercent(needed > 0 ? static_cast<float>(points * 100 / needed) : 100);
        SetLocalString(text, points, needed);
    }
    std::string Name() const { return GetDesc(row.name()); }
    std::string Icon() const { return levels.Sub(level).icon(); }

    config::warbuilding row;
    ConfigTable<config::warbuildinglevel> levels;
    int64_t level = 1, points = 0, needed = 0;
};

class UIWarCityBuilding final : public ViewBase {
    Member<engine::Text> lbCityDevote{*this, "lbCityDevote"}, lbBuildName{*this, "lbBuildName"},
        lbExp{*this, "lbExp"}, lbCostVal{*this, "lbCostVal"}, lbCdTime{*this, "lbCdTime"};
    Member<RichText> lbDesc{*this, "lbDesc"}, lbNextDesc{*this, "lbNextDesc"};
    Member<Node> lyList{*this, "lyList"}, ndIcon{*this, "ndIcon"}, lyNextDesc{*this, "lyNextDesc"},
        cdTimeBg{*this, "cdTimeBg"};
    Member<LoadingBar> pgExp{*this, "pgExp"};
    Member<Button> btClose{*this, "btClose"}, btClearCd{*this, "btClearCd"}, btUpgrade{*this, "btUpgrade"};
    std::shared_ptr<ListView> list;
    int64_t city = 0;
    config::warbuilding chosen;
    Color plain;

    void onCreate(CallArgs args) override {
        city = WarTutorial().RealCityOf(args[0].Int());
        plain = lbCdTime->TextColor();
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btUpgrade->OnClick([this] { Donate(); });
        btClearCd->OnClick([this] { ClearCooldown(); });
        RegisterGuidePlace(*this, "gift", [this](int64_t keeps) {
            if (CityDonations::CanDonate(keeps)) return GuidePlace{btUpgrade->Self()};
            return keeps || CityDonations::IsCoolingDown() ? GuidePlace{}
                                                           : UnaffordablePlace({CityDonations::Price()});
        });
        list = AddGrid(*lyList,
                       {.make =
                            [] {
                                return AppStatic->createView("base.view.uiemptyview",
                                                             "ui/city/city_building_personal_node.csb");
                            },
                        .cellSize = {200, 200},
                        .update = [this](ViewBase& cell, const config::warbuilding& row) { Fill(cell, row); },
                        .touched =
                            [this](const config::warbuilding& row) {
                                chosen = row;
                                Refresh();
                            }});
        const auto rows = War().GetWarCityBuildingTmpls(city, WarTables::Buildings::Public);
        if (!rows.empty()) chosen = rows.front();
        list->UpdateData(ListRows(rows.begin(), rows.end()));
        TellServer(request::War_ReqPublicBuild{.cityId = city});
        ShowDevotion();
        Refresh();
    }

    void ShowDevotion() {
        const KeepCurrent kept(*this, [this] { ShowDevotion(); });
        const auto record = War().City(city);
        const auto devotion = record ? OneRecord<record::warDevotePlayer>(
                                           {.warcityId = record->dataId(), .cityPlayerId = PlayerId()})
                                     : nullptr;
        SetLocalString(*lbCityDevote, devotion ? devotion->cityDevote() : 0);
    }

    void Fill(ViewBase& cell, const config::warbuilding& row) {
        const PublicBuilding building(row, city);
        const auto text = [&](const char* name) -> engine::Text& { return cell.Part<engine::Text>(name); };
        SetLocalString(text("lbLevel"), building.Name(), building.level, building.levels.Length());
        building.ShowPoints(cell.Part<LoadingBar>("pgExp"), text("lbExp"));
        SetIcon(cell.Part("ndIcon"), building.Icon());
        cell.Part("imgSel").SetVisible(row == chosen);
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        if (!chosen) return;
        list->UpdateData(list->Rows());
        const PublicBuilding building(chosen, city);
        SetLocalString(*lbBuildName, building.Name(), building.level);
        SetIcon(*ndIcon, building.Icon());
        building.ShowPoints(*pgExp, *lbExp);
        lbDesc->SetText(GetUpgradeInfo(chosen, building.level, 1));
        const bool hasNext = static_cast<bool>(building.levels.Sub(building.level + 1));
        lyNextDesc->SetVisible(hasNext);
        if (hasNext) lbNextDesc->SetText(GetUpgradeInfo(chosen, building.level + 1, 1));
        SetCostComp({.amount = &*lbCostVal}, CityDonations::Price());
        ShowCooldownLeft();
    }

    void ShowCooldownLeft() {
        cdTimeBg->SetVisible(IsInFuture(CityDonations::CooldownEnd()));
        SetTimeCountDown(*lbCdTime, {}, CityDonations::CooldownEnd());
        lbCdTime->SetSignalColor(CityDonations::IsCoolingDown() ? lackingColor : plain);
    }

    void Donate() {
        if (CityDonations::IsCoolingDown()) return FloatMsg("建造冷却中", false);
        const Cost price = CityDonations::Price();
        if (!AskForPayment(price)) return;
        AskServer(
            request::War_UpgradeCityBuilding{
                .playerId = PlayerId(), .cityId = city, .tmplId = chosen.tmplid()},
            [] {
                for (const auto& [text, gain] : {std::pair{"建设度+{1}", "War_Upgradebuild_AddExp"},
                                                 {"本城贡献+{1}", "War_Upgradebuild_CityDevote"},
                                                 {"国家贡献+{1}", "War_Upgradebuild_CountryDevote"}})
                    FloatMsg(GetDesc(text, LogicGlobalDef.Int(gain)), true);
            });
    }

    void ClearCooldown() {
        const double price = CityDonations::PriceToEndCooldown();
        const auto clear =
            WeakCallback([this] { AskServer(*this, request::War_ClearBuildCd{.playerId = PlayerId()}); });
        if (price <= 0) return clear();
        AlertBuy(GetDesc("您确定要花费{1}{2}来清除冷却吗？", price,
                         Currencies().GetCurrencyName(CURRENCY_TYPE::RMB)),
                 CURRENCY_TYPE::RMB, price, [price, clear] {
                     if (AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price})) clear();
                 });
    }
};

const ViewClass warCityBuildingView{"campaignmap.uiwarcitybuilding",
                                    {.layout = "ui/city/city_building_personal.csb", .popup = true},
                                    Make<UIWarCityBuilding>};

}  // namespace
