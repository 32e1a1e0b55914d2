#include <cmath>

#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/usedplaces.h"
#include "engine/text.h"
#include "rules/war/warshop.h"

using namespace engine;

namespace {

struct TierRow : Scope {
    Member<Text> lbCount{*this, "lbCount"};
    Maybe<Text> lbRise{*this, "lbRise"};  // if it is missing, `lbCount` shows both values
};

// How prices rise with the number of purchases on the same day.
class UICountryWarshopRule final : public ViewBase {
    Member<Text> lbToday{*this, "lbToday"};
    PlacesInOrder<TierRow> lyTier{*this, "lyTier"};

    void onCreate(CallArgs) override { Redraw(); }

    void Redraw() {
        const KeepCurrent kept(*this, [this] { Redraw(); });
        SetLocalString(*lbToday, warshop::BoughtToday());
        std::vector<warshop::Tier> tiers = warshop::Tiers();
        for (int i = 1; i <= lyTier.Count(); ++i) {
            bool used = static_cast<size_t>(i) < tiers.size();
            lyTier[i].Root().SetVisible(used);
            if (!used) continue;
            const warshop::Tier& tier = tiers[static_cast<size_t>(i)];
            const double rise = std::round((tier.factor - 1) * 100);
            if (!lyTier[i].lbRise) {
                SetLocalString(*lyTier[i].lbCount, tier.from, rise);
                continue;
            }
            SetLocalString(*lyTier[i].lbCount, tier.from);
            SetLocalString(*lyTier[i].lbRise, rise);
        }
    }
};

const ViewClass countryWarshopRuleView{"war.country.uicountrywarshoprule",
                                       {.layout = "ui/country/warshop_rule.csb", .popup = true},
                                       Make<UICountryWarshopRule>};

}  // namespace
