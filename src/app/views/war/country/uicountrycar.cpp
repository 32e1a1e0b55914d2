#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/dotscript.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/signalcolors.h"
#include "app/controls/tab.h"
#include "app/controls/usedplaces.h"
#include "app/models/askforpayment.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/features.h"
#include "config/season.h"
#include "config/warmap.h"
#include "message/country.h"
#include "record/season.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

// One of the player's two chariots.
struct Chariot {
    int64_t level, limit;
    double price;
    config::chariot tmpl;

    Chariot(const record::warjoiner& joiner, int kind) : tmpl(War().GetWarCarTmpl(kind)) {
        level = std::max<int64_t>(1, joiner.Int(kind == 1 ? "crossbowChariotLv" : "attackCityChariotLv"));
        limit = War().GetWarTitleTmpl(joiner.workId()).chariotlvlimit();
        price = LevelRow().costVal();
    }
    config::chariotlevel LevelRow() const { return tmpl.levelcost().Sub(level); }
    bool IsAffordable() const { return price <= Currencies().GetCurrency(CURRENCY_TYPE::Silver); }
    bool CanUpgrade() const { return level < limit && IsAffordable(); }
};

struct ChariotCard : Scope {
    Member<Text> lbLevel{*this, "lbLevel"}, lbVal{*this, "lbVal"};
    Member<Node> lbTop{*this, "lbTop"}, lyCost{*this, "lyCost"}, ndType{*this, "ndType"};
    Member<Button> btUpgrade{*this, "btUpgrade"}, btHelp{*this, "btHelp"};
    Members<Text> lbEffect{*this, "lbEffect"};

    void Show(const Chariot& chariot) const {
        SetLocalString(*lbLevel, chariot.level, chariot.limit);
        ShowInPlaces(lbEffect, chariot.LevelRow().desc().Texts(),
                     [](Text& line, const std::string& effect) { line.SetText(GetDesc(effect)); });
        lbTop->SetVisible(chariot.level >= chariot.limit);
        SetCurrency(CURRENCY_TYPE::Silver, chariot.price, {&*ndType, &*lbVal});
        lbVal->SetSignalColor(chariot.IsAffordable() ? enoughColor : lackingColor);
        GrayNode(*btUpgrade, !chariot.CanUpgrade());
    }
};

// The player's crossbow chariot and siege chariot.
class UICountryCar final : public ViewBase {
    Members<ChariotCard> lyCard{*this, "lyCard"};
    Member<Widget> lySilver{*this, "lySilver"};
    Member<Text> lbSilver{*this, "lbSilver"};

    void onCreate(CallArgs) override {
        for (int kind = 1; kind <= lyCard.Count(); ++kind) {
            lyCard[kind].btUpgrade->OnClick([this, kind] { Upgrade(kind); });
            SetHintString(*lyCard[kind].btHelp, GetDesc(War().GetWarCarTmpl(kind).hint()),
                          *lyCard[kind].btHelp, HintSide::Down);
        }
        lySilver->OnClick([this] {
            OpenHint(*lySilver, HintSide::Down, "hint.hintcost",
                     Drop(DROP_TYPE::Currency, CURRENCY_TYPE::Silver, 1));
        });
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        SetCurrency(CURRENCY_TYPE::Silver, Currencies().GetCurrency(CURRENCY_TYPE::Silver),
                    {.value = &*lbSilver});
        auto joiner = CampaignMapMgr::Joiner();
        if (!joiner) return;
        for (int kind = 1; kind <= lyCard.Count(); ++kind) lyCard[kind].Show(Chariot(*joiner, kind));
    }

    void Upgrade(int kind) {
        auto joiner = CampaignMapMgr::Joiner();
        if (!joiner || !Chariot(*joiner, kind).CanUpgrade()) return;
        const Cost price{DROP_TYPE::Currency, CURRENCY_TYPE::Silver, Chariot(*joiner, kind).price};
        if (AskForPayment(price))
            AskServer(request::War_UpgradeChariot{.playerId = PlayerId(), .kind = kind});
    }
};

const ViewClass countryCarView{
    "war.country.uicountrycar", {.layout = "ui/country/chariots.csb"}, Make<UICountryCar>};
const ViewDot countryCarDot{"war.country.uicountrycar", [] {
                                auto joiner = CampaignMapMgr::Joiner();
                                return joiner &&
                                       (Chariot(*joiner, 1).CanUpgrade() || Chariot(*joiner, 2).CanUpgrade());
                            }};
const DotModule<"war.country.uicountrycar"> countryCarModule{"UICountryCar", "IsDot"};

}  // namespace
