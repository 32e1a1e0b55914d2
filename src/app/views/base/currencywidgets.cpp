#include "app/views/base/currencywidgets.h"

#include "app/controls/portraitutil.h"
#include "app/controls/signalcolors.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"

void SetCurrency(int64_t type, double value, const AmountNodes& nodes, bool redWhenShort) {
    if (nodes.icon) SetIcon(*nodes.icon, CurrencyIcon(type), {.async = false});
    if (nodes.value) {
        if (redWhenShort && !Currencies().CheckCurrency(type, value))
            nodes.value->SetSignalColor(lackingColor);
        nodes.value->SetText(ShortAmountText(value));
    }
    if (nodes.name) nodes.name->SetText(Currencies().GetCurrencyName(type));
}

void SetSpeCurrency(int64_t dropType, double value, const AmountNodes& nodes) {
    const char *icon = "currency/skillExp", *name = nullptr;
    switch (dropType) {
        case DROP_TYPE::PlayerXP: icon = "other/playerxp", name = "玩家经验"; break;
        case DROP_TYPE::TeamHeroEXP: icon = "other/heroxp", name = "英雄经验"; break;
        case DROP_TYPE::WarjoinerDevote:
        case DROP_TYPE::WarDevote: icon = "other/contribution", name = "国家贡献"; break;
        case DROP_TYPE::Guwu: icon = "other/guwu", name = "鼓舞次数"; break;
    }
    if (nodes.icon) SetIcon(*nodes.icon, icon, {.async = false});
    if (nodes.value) nodes.value->SetText(ShortAmountText(value));
    if (nodes.name && name) nodes.name->SetText(GetDesc(name));
}
