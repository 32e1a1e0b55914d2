#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "engine/text.h"
#include "record/country.h"
#include "record/season.h"
#include "rules/city/citywork.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"
#include "rules/world/gathering.h"

using engine::Text;

namespace {

// Shows where a resource of the city comes from and how much of it is protected.
class HintCityCurrency final : public HintBase {
    Member<Text> currencyAmount{*this, "currencyAmount"}, currencyStorage{*this, "currencyStorage"},
        currencyBuild{*this, "currencyBuild"}, currencyBuildCity{*this, "currencyBuildCity"},
        currencyBuildOutside{*this, "currencyBuildOutside"},
        currencyBuildCountry{*this, "currencyBuildCountry"}, currencyKeep{*this, "currencyKeep"};
    int64_t type = 0;
    std::string key;

    void onCreate(CallArgs args) override {  // args: currency
        type = args[0].Int();
        if (!CURRENCY_NAME(type)) args.ThrowWrongArgument(0, "a currency");
        key = CURRENCY_NAME(type);
        auto whole = [](double amount) { return Currencies().GetCurrencyTotleString(amount); };
        SetLocalString(*currencyAmount, GetDesc(key), whole(Currencies().GetCurrency(type)));
        SetLocalString(*currencyStorage, whole(StorageCapacity(type)));

        constexpr double hour = 3600;
        const Production own = ProductionDuring(static_cast<int>(type), hour);
        double country = 0;
        SetLocalString(*currencyBuildCity, own.city);
        SetLocalString(*currencyBuildOutside, own.fields);
        if (auto joiner = OneRecord<record::warjoiner>({.warPlayerId = PlayerId()})) {
            if (auto war = OneRecord<record::warcountry>({.countryId = joiner->countryId()})) {
                if (const Datum* amount = war->Find(key)) country = amount->AsDouble();
                SetLocalString(*currencyBuildCountry, country);
            }
        } else {
            SetLocalString(*currencyBuildCountry, GetDesc("暂无城市"));
        }
        SetLocalString(*currencyBuild, own.city + own.fields + country);
        if (script::Table vault = City().GetVaultTmpl())
            SetLocalString(*currencyKeep, vault.Number(key));
        else
            SetLocalString(*currencyKeep, GetDesc("尚未建造"));
    }
};

const ViewClass hintCityCurrencyView{
    "hint.hintcitycurrency", {.layout = "ui/city/hint_city_currency.csb"}, Make<HintCityCurrency>};

}  // namespace
