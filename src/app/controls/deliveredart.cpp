#include "app/controls/deliveredart.h"

#include "base/files.h"

std::string DeliveredIcon(const std::string& name, const std::string& drawn) {
    const size_t slash = name.find('/');
    const std::string file = name.starts_with('#')
                                 ? "spritesheets/" + name.substr(1, slash - 1) + "/" + name.substr(1)
                                 : "icon/" + name + ".png";
    return base::TheFiles().Exists(file) ? name : drawn;
}

std::string HeroIcon(const std::string& icon) { return DeliveredIcon("hero1/" + icon, "head/" + icon); }
