// A fief beside its city on the war map: "campaignmap.uiwarcityfarm".
#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/deliveredart.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/letters.h"
#include "app/controls/portraitutil.h"
#include "app/controls/signalcolors.h"
#include "app/views/base/features.h"
#include "app/views/campaignmap/fief.h"
#include "app/views/campaignmap/uicampaigncity.h"
#include "config/warmap.h"
#include "engine/text.h"
#include "engine/timeline.h"
#include "rules/city/citywork.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

class UIWarCityFarm final : public UICampaignCity {
    // In layouts without this label the level is drawn with the map's picture font.
    Maybe<engine::Text> lbLevel{*this, "lbLevel"};
    Member<Node> ndLevel{*this, "ndLevel"}, imgUpLv{*this, "imgUpLv"};
    ViewPtr bubble;  // shown while there is a yield to collect
    std::weak_ptr<Node> panel;
    bool isOwn = false;

    void onCreate(CallArgs args) override {
        UICampaignCity::onCreate(args);
        SetVisible(false);
        ndIcon->SetCascadeOpacity(true);
        clickViewFunc = [this] {
            if (panel.expired() || !panel.lock()->Parent())
                panel = OpenFeature("campaignmap.uiwarcitypersonalbuilding", cityConfig->id);
        };
    }

    void beforeSetVisible(bool visible) override {
        UICampaignCity::beforeSetVisible(visible);
        if (!visible) RemoveYieldBubble();
    }
    void RemoveYieldBubble() {
        if (bubble) std::exchange(bubble, nullptr)->RemoveFromParent();
    }

    void UpdateScale(float cameraScale) override {
        UICampaignCity::UpdateScale(cameraScale);
        ndLevel->SetScale(LabelScale(cameraScale));
    }

    Rect ShowLabels(LabelLevel most) override {
        ndLevel->SetVisible(most >= (isOwn ? LabelLevel::States : LabelLevel::All));
        return lbLevel && IsVisible() && ndLevel->IsVisible() ? lbLevel->WorldBox() : Rect();
    }

    void onUpdate(const WarPlace& place) override {
        UICampaignCity::onUpdate(place);
        Refresh();
    }

    void ShowLevel(int64_t level) const {
        if (lbLevel) return void(SetLocalString(*lbLevel, level));
        SetSpriteFrameStr(*ndLevel, GetDesc("Lv.{1}", level),
                          {.anchor = {0, 0.5f}, .letters = "campaign/fnt"});
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] {
            if (cityConfig) Refresh();
        });
        const Fief fief(cityConfig->id);
        ShowLevel(fief.level);
        if (!War().Joiner()) return;
        isOwn = fief.record != nullptr;
        imgUpLv->SetVisible(
            fief.CanUpgrade() &&
            CostMgr::CheckCost(DROP_TYPE::Currency, CURRENCY_TYPE::Silver, fief.Row().costVal()).ok);
        if (cityConfig->plot->upPos) imgUpLv->SetPosition(*cityConfig->plot->upPos);
        ShowYield(fief);
        GrayNode(*this, !isOwn);
    }

    void FitTouchPanel() override {
        UICampaignCity::FitTouchPanel();
        PlaceBubble();
    }
    void PlaceBubble() {  // above the picture, unless the layout has a place for it
        if (!bubble || ndBubble) return;
        const Rect panel = lyIcon->Box();
        bubble->SetPosition(panel.x + panel.width / 2, panel.y + panel.height);
    }
    void ShowYield(const Fief& fief) {
        if (!fief.HasYield()) return RemoveYieldBubble();
        if (!bubble) {
            bubble = AppStatic->createView("base.view.uiemptyview",
                                           "ui/campaign_battle/nation/holycity_city_respoint.csb");
            (ndBubble ? *ndBubble : *this).AddChild(bubble, 1);
            Timeline::Of(*bubble->getResourceNode()).Play("shake", true);
            bubble->Part<Widget>("collectContainer").OnClick([this] {
                if (const Fief now(cityConfig->id); now.IsYieldReady() && !now.IsStorageFull())
                    CollectFiefs(*this);
            });
        }
        SetIcon(bubble->Part("collectIcon"), SmallCurrencyIcon(fief.Row().cyType(), "campaign"));
        bubble->Part("collectBg").SetTint(fief.IsStorageFull() ? fullStorageTint : Color{});
        bubble->SetVisible(fief.IsYieldReady());
        PlaceBubble();
    }
};

const ViewClass warCityFarmView{
    "campaignmap.uiwarcityfarm", {.layout = "ui/campaign_battle/city_farm.csb"}, Make<UIWarCityFarm>};

}  // namespace
