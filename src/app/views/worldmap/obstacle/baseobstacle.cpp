#include "app/views/worldmap/obstacle/baseobstacle.h"

using namespace engine;

void BaseObstacle::onUpdate(const ObstacleEntry& entry, const ObstacleTemplate& tmpl) {
    constexpr float artScale = 1 / 0.7f;  // drawn for the camera's usual distance
    const Vec2 place = tmpl.hasPosition ? tmpl.position : entry.position;
    Clear();
    for (size_t i = 0; i < tmpl.images.size(); ++i) {
        if (i == iconAry_.size()) {
            iconAry_.push_back(New<Image>());
            iconAry_[i]->SetAnchor({0, 0});
            iconAry_[i]->SetScale(artScale);
            ground_.AddChild(iconAry_[i]);
        }
        const MapPicture& picture = tmpl.images[i];
        iconAry_[i]->SetPicture(picture.image);
        iconAry_[i]->SetPosition(place + picture.offset);
        iconAry_[i]->SetZ(picture.order.At(ground_.GetSize().height, place.y));
        iconAry_[i]->SetVisible(true);
    }
}

void BaseObstacle::Clear() {
    for (const auto& icon : iconAry_) icon->SetVisible(false);
}
