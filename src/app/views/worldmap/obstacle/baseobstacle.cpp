#include "app/views/worldmap/obstacle/baseobstacle.h"

#include "engine/picture.h"

using namespace engine;

void BaseObstacle::onUpdate(const ObstacleEntry& entry, const ObstacleTemplate& tmpl) {
    constexpr float artScale = 1 / 0.7f;  // the pictures are drawn for the camera's usual scale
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
        Image& icon = *iconAry_[i];
        icon.SetPosition(place + picture.offset);
        icon.SetZ(picture.order.At(ground_.GetSize().height, place.y));
        ThePictures().LoadInBackground(
            picture.image, icon.WeakCallback([this, &icon, file = picture.image, use = uses_](bool) {
                                           // The obstacle has been reused meanwhile.
                if (use != uses_) return;
                icon.SetPicture(file);
                icon.SetVisible(true);
            }));
    }
}

void BaseObstacle::Clear() {
    ++uses_;
    for (const auto& icon : iconAry_) icon->SetVisible(false);
}
