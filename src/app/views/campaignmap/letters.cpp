#include "app/views/campaignmap/letters.h"

#include <algorithm>

void MakeRoom(const std::vector<Lettered*>& places) {
    struct Shown {
        Lettering letters = Lettering::None;
        base::Rect box;
    };
    std::vector<Shown> shown(places.size());
    for (const Lettering most : {Lettering::Events, Lettering::Countdowns, Lettering::States, Lettering::All})
        for (size_t i = 0; i < places.size(); ++i) {
            const base::Rect box = places[i]->ShowLetters(most);
            if (box == shown[i].box) continue;
            const bool isFree = std::ranges::none_of(shown, [&](const Shown& other) {
                return &other != &shown[i] && other.letters != Lettering::None && other.box.Intersects(box);
            });
            if (isFree)
                shown[i] = {most, box};
            else
                places[i]->ShowLetters(shown[i].letters);
        }
}
