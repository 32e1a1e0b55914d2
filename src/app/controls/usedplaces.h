// Places that a layout's list has for things of which there may be fewer.
#pragma once
#include <type_traits>

#include "packages/mvc/scope.h"

template <class T>
engine::Node& NodeOfPlace(T& place) {
    if constexpr (std::is_base_of_v<engine::Node, T>)
        return place;
    else
        return place.Root();
}

// How many places are used; the others are hidden.
template <class T>
int UsedOf(const Members<T>& places, size_t known) {
    for (int i = static_cast<int>(known) + 1; i <= places.Count(); ++i)
        if (places.Has(i)) NodeOfPlace(places[i]).SetVisible(false);
    return std::min(places.Count(), static_cast<int>(known));
}

// Shows each thing in the place of its number, and hides the places that are left over. The function may leave out the number.
template <class T, class Things, class Show>
void ShowInPlaces(const Members<T>& places, const Things& things, const Show& show) {
    for (int number = 1; number <= places.Count(); ++number) {
        T& place = places[number];
        const bool isUsed = static_cast<size_t>(number) <= things.size();
        NodeOfPlace(place).SetVisible(isUsed);
        if (!isUsed) continue;
        const auto& thing = things[static_cast<size_t>(number) - 1];
        if constexpr (std::is_invocable_v<Show, T&, decltype(thing), int>)
            show(place, thing, number);
        else
            show(place, thing);
    }
}
