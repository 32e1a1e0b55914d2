// Rewards: their names and order, and the lists that the server pushes ahead of the replies that name them.
#pragma once
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "app/models/drop/droptypes.h"
#include "app/models/support/drawnodes.h"
#include "app/models/support/records.h"

struct DropNodes {
    engine::Node* icon = nullptr;
    engine::Text *amount = nullptr, *name = nullptr;
    engine::Node* quality = nullptr;
    bool keepsAmount = false;         // else an amount of 1 is hidden
    engine::Widget* click = nullptr;  // takes the tap; else the icon's parent
    engine::Node* many = nullptr;     // shown above 1 only
};

class DropManager final : public ManagerBase {
  public:
    void init() override;
    std::string GetDropName(const Drop& drop);
    static void SortDropList(DropList& drops);
    static bool isDropCanMerge(int64_t type);
    static DropList MergeDropAry(const std::vector<DropList>& lists);

    // The list under that key, given out once.
    DropList PopRemoteDrop(int64_t key);
    void KeepRemoteDrop(int64_t key, DropList drops);

    // Drawn at once; a tap shows the tooltip.
    void SetDrop(const Drop& drop, const DropNodes& nodes);
    void SetNodeDrop(const Drop& drop, engine::Node& node);  // with an icon and an amount of its own
    // One such node for each reward: in the middle of the container, or wrapped into rows from its origin.
    void SetNodeDropAry(const DropList& drops, engine::Node& container, bool horizontal, float gap = 0);
    void SetNodeDropAryContainer(const DropList& drops, engine::Node& container, float maximumWidth,
                                 float horizontalGap, float verticalGap);

    const script::Methods* ScriptMethods() const override;
    script::Value ScriptGet(std::string_view name) override;

  private:
    bool DrawDrop(const Drop& drop, const DropNodes& nodes);
    static constexpr size_t MaxKept = 64;  // lists that nobody takes go after so many newer ones
    std::map<int64_t, DropList> pushed_;
    std::deque<int64_t> order_;
};

inline DropManager& Drops() { return GetManager<DropManager>(); }
