// All cities are drawn as wide as the smallest one where they stand beside texts.
#include "app/models/campaignmap/campaigncourse.h"
#include "engine/picture.h"

void CampaignCourse::SetWarCityIconScale(int64_t cityId, engine::Node& node) {
    const WarMapConfig::City* city = War().GetCityConfig(cityId);
    const engine::PicturePtr own = city ? engine::ThePictures().Find(city->icon) : nullptr,
                             smallest = engine::ThePictures().Find("campaign/500.png");
    if (own && smallest) node.SetScale(smallest->size.width / own->size.width);
}
