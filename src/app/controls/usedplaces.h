// Shows things in a layout's list of places, when there may be fewer things than places.
#pragma once
#include <type_traits>

#include "packages/mvc/scope.h"

// A list of places whose numbers only give their order: if a layout leaves out a number, the next places move
// up.
template <class T>
class PlacesInOrder : public Members<T> {
  public:
    using Members<T>::Members;
    int Count() const { return static_cast<int>(this->All().size()); }
    bool Has(int place) const { return place > 0 && place <= Count(); }
    T& operator[](int place) const {
        // A place after the last one must count as missing, so this asks for a number that the layout lacks.
        if (!Has(place)) return Members<T>::operator[](Members<T>::Count() - Count() + place);
        auto at = this->begin();
        while (--place > 0) ++at;
        return *at;
    }
};

template <class T>
engine::Node& NodeOfPlace(T& place) {
    if constexpr (std::is_base_of_v<engine::Node, T>)
        return place;
    else
        return place.Root();
}

// Hides all places after the first `known` ones, and returns how many are used.
template <class List>
int HideUnusedAndCountUsed(const List& places, size_t known) {
    for (int i = static_cast<int>(known) + 1; i <= places.Count(); ++i)
        if (places.Has(i)) NodeOfPlace(places[i]).SetVisible(false);
    return std::min(places.Count(), static_cast<int>(known));
}

// Shows the things one after another in the layout's places, whatever numbers those have, and hides the
// remaining places. The function may also take the number of the thing.
template <class T, class Things, class Show>
void ShowInPlaces(const Members<T>& places, const Things& things, const Show& show) {
    size_t used = 0;
    for (T& place : places) {
        NodeOfPlace(place).SetVisible(used < things.size());
        if (used == things.size()) continue;
        const auto& thing = things[used++];
        if constexpr (std::is_invocable_v<Show, T&, decltype(thing), int>)
            show(place, thing, static_cast<int>(used));
        else
            show(place, thing);
    }
}
