// Scales the icon of a city that stands next to a text. All icons are then as wide as that of the smallest
// city.
#include "app/models/campaignmap/campaigncourse.h"
#include "engine/picture.h"

void CampaignCourse::SetWarCityIconScale(int64_t cityId, engine::Node& node) {
    const WarMapConfig::City* city = War().GetCityConfig(cityId);
    const engine::PicturePtr own = city ? engine::ThePictures().Find(city->icon) : nullptr;
    static const float smallest = engine::ThePictures().Get("campaign/500.png")->size.width;
    if (own) node.SetScale(smallest / own->size.width);
}
