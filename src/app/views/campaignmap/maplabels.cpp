#include "app/views/campaignmap/maplabels.h"

#include <algorithm>

void HideOverlappingLabels(const std::vector<LabelOwner*>& places) {
    struct Shown {
        LabelLevel level = LabelLevel::None;
        base::Rect box;
    };
    std::vector<Shown> shown(places.size());
    for (const LabelLevel most :
         {LabelLevel::Events, LabelLevel::Countdowns, LabelLevel::States, LabelLevel::All})
        for (size_t i = 0; i < places.size(); ++i) {
            const base::Rect box = places[i]->ShowLabels(most);
            if (box == shown[i].box) continue;
            const bool isFree = std::ranges::none_of(shown, [&](const Shown& other) {
                return &other != &shown[i] && other.level != LabelLevel::None && other.box.Intersects(box);
            });
            if (isFree)
                shown[i] = {most, box};
            else
                places[i]->ShowLabels(shown[i].level);
        }
}
