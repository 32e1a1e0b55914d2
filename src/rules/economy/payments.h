// What the player can buy with money: templates, timed packs, month cards and the way of one purchase.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "rules/records/records.h"

namespace ACTIVITY_PAYMENT_TYPE {
enum : int { PayType_Monthly = 1, PayType_DailyFirst, PayType_First, PayType_GrowPlan, PayType_TimeLimit };
}

// Packs that are sold together for a time.
struct PackGroup {
    struct Pack {
        int64_t tmplId, payTimes;
        script::Table row, payTmpl;  // no payTmpl: nobody sells it
    };
    int64_t groupId = 0, begintime = 0, endtime = 0;
    bool isWeek = false;
    std::vector<Pack> packs;
    std::string Name() const;        // tab title in the language of now, may be empty
    operator script::Value() const;  // the packs' rows, completed, and the group's own fields
};
PackGroup ReadPackGroup(const script::Table& rows);

bool IsDoubled(int64_t product);  // a pack is once a month, the very first one always
bool IsFirstOfDay();              // the day's first purchase brings more

class Payments {
  public:
    void Load();

    script::Table Template(int64_t id) const;
    const std::map<int64_t, script::Table>& All() const { return all_; }
    const std::map<int64_t, script::Table>& Timed() const { return timed_; }  // by the pack that they sell
    const script::Table& GrowPlan() const { return growPlan_; }
    const std::vector<script::Table>& MonthCards() const { return monthCards_; }    // by id
    std::vector<script::Table> Store() const;                                       // shown ones by id
    std::string QuessaProducts(int64_t id);  // "channel:product,..."

    static std::string CostType();  // currency code of the running channel
    static script::Table Cost(const script::Table& tmpl);  // {symbol, value in hundredths}
    static std::string PriceText(const script::Table& tmpl);  // "¥6.00"; "" when the channel doesn't sell it
    bool HaveMonthlyCard() const;

    struct Groups {
        std::vector<PackGroup> dated, weekly;
        operator script::Results() const;
    };
    Groups CurrentPacks() const;
    std::map<int64_t, PackGroup> AllGroups() const;
    bool AllPacksBought() const;

    // Asks for the price and hands the order to the channel; the server delivers as record changes.
    void Buy(const script::Table& tmpl);
    void ContinueBuy();  // after the device's own check, where there is one
    const script::Table& Pending() const { return pending_; }  // the product of the last purchase

  private:
    std::map<int64_t, script::Table> all_, timed_, products_;
    std::vector<script::Table> monthCards_, store_;
    script::Table growPlan_, pending_;
};
