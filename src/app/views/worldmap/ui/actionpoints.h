// The player's action points on the main display. Points of rewards that fly there are added as they land.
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
            &maximum;  // without this text, the maximum is shown behind the points
        engine::Node& digits;  // used if the layout has no text for the points
        engine::LoadingBar& bar;
        engine::Widget &buy, &about;
    };
    explicit ActionPointCounter(const Parts& parts);

    void Refresh();  // shows the player's points, unless a lock holds the counter
    void Add(double points);

    // While locked, the counter only shows what is added. A lock ends by itself after its seconds.
    static void Lock(const std::string& name, double seconds);
    static void Unlock(const std::string& name);
    static bool IsLocked();

  private:
    void Show(double points);

    Parts parts_;
    std::optional<double> shown_;
};
