#pragma once
#include "packages/mvc/scope.h"

// How many places of a layout's list are used: it may have more than there is something for. The others are hidden.
template <class T>
int UsedOf(const Members<T>& places, size_t known) {
    const auto rootOf = [](T& place) -> engine::Node& {
        if constexpr (std::is_base_of_v<engine::Node, T>)
            return place;
        else
            return place.Root();
    };
    for (int i = static_cast<int>(known) + 1; i <= places.Count(); ++i)
        if (places.Has(i)) rootOf(places[i]).SetVisible(false);
    return std::min(places.Count(), static_cast<int>(known));
}
