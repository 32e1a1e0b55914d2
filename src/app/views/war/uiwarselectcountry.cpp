#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/controls/recordwait.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/features.h"
#include "app/views/war/seasonpopup.h"
#include "base/files.h"
#include "config/season.h"
#include "engine/action.h"
#include "message/season.h"
#include "record/country.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countryplaces.h"

using namespace engine;

namespace {

constexpr int glowTag = 1;

struct CountryCard : Scope {
    Member<Button> btCountry{*this, "btCountry"};
    Member<Node> ndFlag{*this, "ndFlag"}, ndMiniFlag{*this, "ndMiniFlag"}, imgSelect{*this, "imgSelect"},
        imgGlow{*this, "imgGlow"};
    Member<engine::Text> lbName{*this, "lbName"};
};

struct Slot {
    int64_t country;
    bool isDead, isOpen;
};

// Seasons with four or three countries can have a layout of their own.
std::string LayoutOfSeason() {
    const config::season season = War().GetWarCampaignTmpl();
    const int64_t countries = season ? season.countryAmt() : 0;
    const std::string usual = "ui/nation/nation_select_normal.csb";
    std::string own = usual;
    own.insert(own.rfind('.'), countries == 4 ? "_f" : countries == 3 ? "_s" : "");
    return base::TheFiles().Exists(own) ? own : usual;
}

// Before the first season the player chooses a country, or lets the server choose one.
class UIWarSelectCountry final : public SeasonPopup {
    PlacesInOrder<CountryCard> cards{*this, "country"};
    Member<Button> btSelect{*this, "btSelect"}, btRandom{*this, "btRandom"};
    std::vector<Slot> slots;
    const std::string layout = LayoutOfSeason();
    int64_t chosen = 0;
    bool knowsFreePlaces = false, hasPlayerChosen = false;

    void onCreate(CallArgs args) override {  // args: callback
        createResourceNode(layout);
        BindLayout();
        for (int i = 1; i <= cards.Count(); ++i)
            for (Widget* place : {&cards[i].RootAs<Widget>(), static_cast<Widget*>(&*cards[i].btCountry)})
                place->OnClick([this, i] { Choose(slots[static_cast<size_t>(i) - 1]); });
        btSelect->OnClick([this] { Select(chosen); });
        btRandom->OnClick([this] { Select(0); });
        Refresh();
        ListenPlayerDataChange(*this, {"dsplayerinfo"}, [this] {
            if (War().CountryId() > 0) CloseAndContinue();
        });
        SetCloseAction(args[0].AsFunction(), false);
        AskServer(*this, request::War_SelectCountryInfo(), [this] {
            knowsFreePlaces = true;
            Refresh();
        });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        if (IsClosing(*this)) return;
        if (LayoutOfSeason() != layout)  // the data of a new player's season arrives only now
            return void(OpenFeature("war.uiwarselectcountry", CloseAndTakeCallback()));
        ReadCountries();
        if (knowsFreePlaces) ReadFreePlaces();
        Show();
    }

    void ReadCountries() {
        config::season season = War().GetWarCampaignTmpl();
        slots.clear();
        for (int64_t country = 1; country <= (season ? season.countryAmt() : cards.Count()); ++country)
            slots.push_back({country, IsCountryDead(country), !IsCountryDead(country)});
    }

    void ReadFreePlaces() {
        for (const auto& country : AllRecords<record::warcountry>()) {
            int64_t place = country->homeCity(), id = country->countryId();
            if (place >= 1 && place <= std::ssize(slots))
                slots[static_cast<size_t>(place) - 1] = {id, IsCountryDead(id), IsCountryOpen(id)};
        }
        if (!hasPlayerChosen) chosen = EmptiestCountry();
    }

    void Show() {
        ShowInPlaces(cards, slots, [this](CountryCard& card, const Slot& slot) {
            SetIcon(*card.ndFlag, "nation/flag" + std::to_string(slot.country));
            SetIcon(*card.ndMiniFlag, "nation/miniflag" + std::to_string(slot.country));
            card.lbName->SetText(War().GetHomePlaceName(slot.country));
            GrayNode(card.Root(), !slot.isOpen);
            bool isChosen = slot.country == chosen;
            card.imgSelect->SetVisible(isChosen);
            if (isChosen && card.imgGlow->IsRunningAction(glowTag)) return;
            card.imgGlow->StopActions();
            card.imgGlow->SetOpacity(0);
            if (isChosen) card.imgGlow->Run(Forever(Sequence({FadeIn(0.5), FadeOut(0.5)})), glowTag);
        });
    }

    void Choose(const Slot& slot) {
        if (slot.isDead) return FloatMsg("该国家已被消灭，请选择其他国家", false);
        if (!slot.isOpen) return FloatMsg("该国家人数已满，请选择其他国家", false);
        chosen = slot.country;
        hasPlayerChosen = true;
        Show();
    }

    void Select(int64_t country) {
        if (IsHastyTap()) return;
        AskServer(*this, request::War_SelectCountry{.playerId = PlayerId(), .countryId = country}, [this] {
            AwaitRecords([] { return War().CountryId() > 0; }, WeakCallback([this] { CloseAndContinue(); }),
                         WaitMode::PlayerWaits);
        });
    }
};

const ViewClass warSelectCountryView{"war.uiwarselectcountry", {.popup = true}, Make<UIWarSelectCountry>};

}  // namespace
