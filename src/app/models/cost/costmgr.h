// Does the player hold enough? Every price goes through here.
#pragma once
#include <optional>

#include "app/models/cost/cost.h"
#include "app/models/support/drawnodes.h"
#include "app/models/support/records.h"

struct CostLook {
    bool checksColour = true;  // red when the player can't pay, else white
    bool noHint = false;
    bool showsOwned = false;  // of an item: how many the player has
};

class CostMgr final : public ManagerBase {
  public:
    struct Check {
        bool ok;
        double owned;
    };
    // With a hint the player is told what is missing.
    static Check CheckCost(int64_t type, int64_t param, double value, bool showHint = false);
    static bool CanPay(const CostList& costs, bool showHint = false);  // each one by itself
    static double GetCanCostAmount(int64_t type, int64_t param, double unitValue);

    // Draws a price into nodes of the caller's.
    static void SetCostComp(const ItemNodes& nodes, const Cost& cost, bool checksColour = true);
    // Draws a price with an icon and a text of its own, 42 high, from the node's place to the right; gives
    // its size, or nothing for a kind that can't be drawn. The next call on the node replaces it.
    static std::optional<engine::Size> SetCost(engine::Node& node, const Cost& cost,
                                               const CostLook& look = {});
    // A tap on that area tells what the price is. Only for plain nodes.
    static void AddHint(engine::Node& node, const Cost& cost, engine::Size size, float x = 0,
                        bool choosesSide = false);

    const script::Methods* ScriptMethods() const override;
};
