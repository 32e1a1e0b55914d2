// What is sold for real money: products, time-limited packs and monthly cards.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "config/shops.h"
#include "rules/records/records.h"

namespace ACTIVITY_PAYMENT_TYPE {
enum : int { PayType_Monthly = 1, PayType_DailyFirst, PayType_First, PayType_GrowPlan, PayType_TimeLimit };
}

// Packs that are sold together for a limited time.
struct PackGroup {
    struct Pack {
        int64_t tmplId, payTimes;
        config::pack row;
        config::product payTmpl;  // null if no product sells the pack
    };
    int64_t groupId = 0, begintime = 0, endtime = 0;
    bool isWeek = false;
    std::vector<Pack> packs;
    std::string Name() const;        // tab title in the current language; may be empty
    operator script::Value() const;  // the completed rows of the packs, and the group's own fields
};
PackGroup ReadPackGroup(const script::Table& rows);

// True if the next purchase of this product is doubled. Each product is doubled once a month, and the
// player's first purchase always.
bool IsPurchaseDoubled(int64_t product);
bool IsFirstPurchaseOfDay();              // true before the first purchase of a day, which gives a bonus
int64_t FirstOfDayBonus(const config::product& product);  // in gold

class Payments {
  public:
    void Load();

    config::product Template(int64_t id) const;
    const std::map<int64_t, config::product>& AllProducts() const { return all_; }
    // Products that sell a time-limited pack, by the pack's id.
    const std::map<int64_t, config::product>& PackProducts() const { return packProducts_; }
    const config::product& GrowPlan() const { return growPlan_; }
    const std::vector<config::product>& MonthCards() const { return monthCards_; }  // sorted by id
    std::vector<config::product> ProductsForSale() const;  // visible products, sorted by id
    std::string QuessaProducts(int64_t id);  // "channel:product,..."
    bool HaveMonthlyCard() const;

    struct Groups {
        std::vector<PackGroup> dated, weekly;
        operator script::Results() const;
    };
    Groups CurrentPackGroups() const;
    std::map<int64_t, PackGroup> AllPackGroups() const;
    bool AllPacksBought() const;

  private:
    std::map<int64_t, config::product> all_, packProducts_;
    std::map<int64_t, script::Table> products_;
    std::vector<config::product> monthCards_, store_;
    config::product growPlan_;
};
