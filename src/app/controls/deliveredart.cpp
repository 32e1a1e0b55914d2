#include "app/controls/deliveredart.h"

#include "engine/picture.h"
#include "rules/economy/currencytypes.h"

std::string DeliveredOrDrawnIcon(const std::string& name, const std::string& drawn) {
    const std::string picture = name.starts_with('#') ? name.substr(1) : "icon/" + name + ".png";
    return engine::ThePictures().Has(picture) ? name : drawn;
}

std::string SmallCurrencyIcon(int64_t type, const std::string& sheet) {
    const char* name = CURRENCY_NAME(type);
    return name ? DeliveredOrDrawnIcon("#" + sheet + "/" + name + ".png", CurrencyIcon(type)) : "";
}

std::string HeroHeadIcon(const std::string& icon) {
    return DeliveredOrDrawnIcon("hero1/" + icon, "head/" + icon);
}
