#include "app/views/war/cityincome.h"

#include "app/controls/binding.h"
#include "app/views/base/currencywidgets.h"
#include "config/warmap.h"
#include "rules/economy/currencymanager.h"
#include "rules/war/warrecords.h"

void CityIncome::Show(int64_t city, bool withBonus) {
    const config::cityyield yield = War().GetWarMapTmpl(city).ore();
    const bool isHoly = withBonus && HolyCity(city);
    for (int i = 1; i <= ndIncome.Count(); ++i) {
        Slot& slot = ndIncome[i];
        const int currency = CURRENCY_TYPE::RMB + i;
        const double amount = yield.Number(CURRENCY_NAME(currency));
        SetCurrency(currency, amount, {.icon = &*slot.ndIcon, .value = &*slot.lbValue});
        slot.lbHolyValue->SetVisible(isHoly);
        SetLocalString(*slot.lbHolyValue, amount * 50 / 100);
    }
}
