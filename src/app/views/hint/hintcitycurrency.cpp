#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "engine/text.h"
#include "rules/city/citywork.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"

using engine::Text;

namespace {

double PerHour(double amount, double seconds) {
    return seconds > 0 ? std::floor(amount * 3600 / seconds) : 0;
}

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

        double city = CityYield(), outside = FieldYield(), country = 0;
        SetLocalString(*currencyBuildCity, city);
        SetLocalString(*currencyBuildOutside, outside);
        if (RecordPtr joiner = OneRecord("warjoiner", {{"warPlayerId", PlayerId()}})) {
            if (RecordPtr war = OneRecord("warcountry", {{"countryId", joiner->Int("countryId")}})) {
                if (const Datum* amount = war->Find(key)) country = amount->AsDouble();
                SetLocalString(*currencyBuildCountry, country);
            }
        } else {
            SetLocalString(*currencyBuildCountry, GetDesc("暂无城市"));
        }
        SetLocalString(*currencyBuild, city + outside + country);
        if (script::Table vault = City().GetVaultTmpl())
            SetLocalString(*currencyKeep, vault.Number(key));
        else
            SetLocalString(*currencyKeep, GetDesc("尚未建造"));
    }

    double CityYield() const {
        double sum = 0;
        std::vector<script::Entry> buildings = City().GetBuildingTmpls().Entries();
        for (const script::Entry& entry : buildings) {
            script::Table building = entry.value.AsTable();
            if (!CityMgr::IsProducer(building) || building.Int("param") != type) continue;
            script::Table row =
                City().GetOreTmpl(building.Int("tmplId")).Sub(City().GetBuildingLevel(building.Int("id")));
            sum += PerHour(row.Number("buildAmt"), row.Number("buildTime"));
        }
        for (const RecordPtr& loan : AllRecords("playerborrow", {{"borrowType", type}}))
            sum += PerHour(loan->Number("buildAmt"), loan->Number("buildTime"));
        return sum;
    }
    double FieldYield() const {
        double sum = 0;
        for (const RecordPtr& held : AllRecords("respoint")) {
            script::Table field =
                Config("worldmap/respoint", Config("worldmap/building", held->Int("buildId")).Int("param"));
            if (field && field.Int("yieldType") == type)
                sum += PerHour(field.Number("yield"), field.Number("yieldPeriod"));
        }
        return sum;
    }
};

const ViewClass hintCityCurrencyView{
    "hint.hintcitycurrency", {.layout = "ui/city/hint_city_currency.csb"}, Make<HintCityCurrency>};

}  // namespace
