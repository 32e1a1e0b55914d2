// Rewards: their names and order, and the reward lists that the server sends before the reply that refers to
// them.
#pragma once
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

class DropManager final : public ManagerBase {
  public:
    std::string GetDropName(const Drop& drop);
    static void SortDropList(DropList& drops);
    static bool isDropCanMerge(int64_t type);
    static DropList MergeDropAry(const std::vector<DropList>& lists);

    // Returns the list with this key and removes it.
    DropList PopRemoteDrop(int64_t key);
    void StoreRemoteDrop(int64_t key, DropList drops);

    const script::Methods* ScriptMethods() const override;

  private:
    static constexpr size_t MaxKept = 64;  // the oldest lists are dropped if nobody fetches them
    std::map<int64_t, DropList> pushed_;
    std::deque<int64_t> order_;
};

inline DropManager& Drops() { return GetManager<DropManager>(); }
