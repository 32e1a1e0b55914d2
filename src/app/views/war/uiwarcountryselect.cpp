#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/views/base/animationutil.h"
#include "engine/button.h"
#include "record/country.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

struct CountrySlot : Scope {
    Member<Node> imgChosen{*this, "imgChosen"}, ndFlag{*this, "ndFlag"};
    Member<Text> lbName{*this, "lbName"};
    int64_t country = 0;
};

// Lets the player choose one of the countries.
class UIWarCountrySelect final : public ViewBase {
    Members<CountrySlot> lyCountry{*this, "lyCountry"};
    Member<Node> ndFlag{*this, "ndFlag"};
    Member<Text> lbName{*this, "lbName"};
    Member<Button> btClose{*this, "btClose"}, btChoose{*this, "btChoose"};
    int64_t chosen = 0;

    // args: chosen country, callback, whether the popup can be closed.
    void onCreate(CallArgs args) override {
        bool allHere = AllRecords<record::warcountry>().size() == static_cast<size_t>(lyCountry.Count());
        int64_t number = 0;
        for (CountrySlot& slot : lyCountry) {
            auto country = OneRecord<record::warcountry>({.homeCity = ++number});
            slot.country = allHere && country ? country->countryId() : number;
            SetIcon(*slot.ndFlag, "nation/miniflag" + std::to_string(slot.country));
            slot.lbName->SetText(War().GetHomePlaceName(slot.country));
            slot.RootAs<Widget>().OnClick([this, &slot] { Choose(slot.country); });
        }
        Choose(args[0].Int());
        btClose->SetVisible(args[2].IsTrue());
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btChoose->OnClick([this, done = args[1].AsFunction()] {
            if (done) done(chosen);
            CloseSecondaryView(*this);
        });
    }

    void Choose(int64_t country) {
        chosen = country;
        for (CountrySlot& slot : lyCountry) {
            slot.imgChosen->StopActions();
            slot.imgChosen->SetOpacity(0);
            if (slot.country == country) blinkFade(*slot.imgChosen);
        }
        SetIcon(*ndFlag, "nation/flag" + std::to_string(country));
        lbName->SetText(War().GetHomePlaceName(country));
    }
};

const ViewClass warCountrySelectView{"war.uiwarcountryselect",
                                     {.layout = "ui/country/info_select.csb", .popup = true},
                                     Make<UIWarCountrySelect>};

}  // namespace
