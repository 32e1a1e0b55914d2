// The player's action points on the main display. Rewards that fly there count them up while they land.
#pragma once
#include <optional>

#include "engine/loadingbar.h"
#include "engine/text.h"
#include "engine/widget.h"
#include "packages/mvc/scope.h"

class ActionPointCounter {
  public:
    struct Parts {
        engine::Node& icon;
        const Maybe<engine::Text>&text,
            &maximum;  // without its own text the maximum stands behind the points
        engine::Node& digits;  // where there is no text at all
        engine::LoadingBar& bar;
        engine::Widget &buy, &about;
    };
    explicit ActionPointCounter(const Parts& parts);

    void Refresh();  // what the player has, unless a lock holds the counter
    void Add(double points);

    // While locked the counter shows only what is added; a lock ends by itself after its seconds.
    static void Lock(const std::string& name, double seconds);
    static void Unlock(const std::string& name);
    static bool IsLocked();

  private:
    void Show(double points);

    Parts parts_;
    std::optional<double> shown_;
};
