#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/usedplaces.h"
#include "app/models/askforpayment.h"
#include "app/views/war/country/rewardslots.h"
#include "config/season.h"
#include "engine/action.h"
#include "engine/button.h"
#include "message/season.h"
#include "record/season.h"
#include "rules/economy/currencytypes.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/wartreasure.h"

using namespace engine;

namespace {

constexpr size_t wishes = 4;
constexpr double offerSeconds = 10;  // how long to wait for the server's new offer
constexpr int awaiting = 1;  // tag of the waiting action

struct OfferSlot : Scope {
    Members<RewardSlot> lyDrop{*this, "lyDrop"};
    Maybe<Node> imgChosen{*this, "imgChosen"};
};

// The player picks wishes from an offer. Every change of the offer clears the choice.
class UIWarTreasureHouse final : public ViewBase {
    PlacesInOrder<OfferSlot> lyOffer{*this, "lyOffer"}, lyChosen{*this, "lyChosen"};
    Member<Text> lbCount{*this, "lbCount"}, lbPrice{*this, "lbPrice"};
    Member<Button> btRefresh{*this, "btRefresh"}, btWish{*this, "btWish"};
    PtrsTo<record::Treasure> offer;
    std::set<size_t> chosen;  // indices in `offer`

    void onCreate(CallArgs) override {
        double price = War().GetWarTreasureConfig().refreshgold();
        SetLocalString(*lbPrice, price);
        btRefresh->OnClick([this, price] {
            if (!AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price})) return;
            TellServer(request::War_WarTreasure_Refresh{.playerId = PlayerId()});
            RefuseHastyNextTap();
            BlockRefresh();
        });
        btWish->OnClick([this] { Wish(); });
        Refresh();
        ListenPlayerDataChange(*this, {"wartreasure", "Treasure"}, [this] { Refresh(); });
    }

    // The request has no reply. The button is disabled until the new offer arrives, or for `offerSeconds`, so
    // that the player doesn't pay twice.
    void BlockRefresh() {
        btRefresh->SetEnabled(false);
        StopAction(awaiting);
        Run(Sequence({Wait(offerSeconds), Call([this] { btRefresh->SetEnabled(true); })}), awaiting);
    }

    static Drop DropOf(const record::Treasure& item) {
        return {item.dropType(), item.dropParam(), static_cast<double>(item.dropValue())};
    }

    void Refresh() {
        WarTreasure treasure = WarTreasure::Of();
        if (!treasure) return;
        btRefresh->SetEnabled(true);
        offer = AllRecords<record::Treasure>({.wartreasureId = treasure.record->dataId()});
        chosen.clear();
        for (int i = 1; i <= lyOffer.Count(); ++i) {
            auto place = static_cast<size_t>(i) - 1;
            lyOffer[i].Root().SetVisible(place < offer.size());
            if (place < offer.size()) ShowOffer(lyOffer[i], place);
        }
        ShowChosenRewards();
    }

    void ShowOffer(const OfferSlot& slot, size_t place) {
        slot.lyDrop[1].Show(DropOf(*offer[place]));
        slot.lyDrop[1].RootAs<Widget>().OnClick([this, place] { Toggle(place); });
    }

    void Toggle(size_t place) {
        if (!chosen.erase(place)) {
            if (chosen.size() >= wishes) return FloatMsg("您只能选择4个奖励", false);
            chosen.insert(place);
        }
        ShowChosenRewards();
    }

    void ShowChosenRewards() {
        for (int i = 1; i <= lyOffer.Count(); ++i)
            lyOffer[i].imgChosen->SetVisible(chosen.contains(static_cast<size_t>(i) - 1));
        auto place = chosen.begin();
        for (OfferSlot& slot : lyChosen) {
            slot.lyDrop[1].Root().SetVisible(place != chosen.end());
            if (place != chosen.end()) ShowOffer(slot, *place++);
        }
        SetLocalString(*lbCount, static_cast<int64_t>(chosen.size()), static_cast<int64_t>(wishes));
    }

    void Wish() {
        if (!WarTreasure::Of()) return;
        if (chosen.size() < wishes) return FloatMsg("您需要选择4个奖励", false);
        request::War_WarTreasure_Wish wish{.offerIds = {}};
        for (size_t place : chosen) wish.offerIds.push_back(offer[place]->dataId());
        AskServer(*this, wish, [this] { CloseSecondaryView(*this); });
    }
};

const ViewClass warTreasureHouseView{"war.season.uiwartreasurehouse",
                                     {.layout = "ui/campaign_battle/nation_wish_house.csb", .popup = true},
                                     Make<UIWarTreasureHouse>};

}  // namespace
