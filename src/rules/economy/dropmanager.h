// Rewards: their names and order, and the lists that the server pushes ahead of the replies that name them.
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

    // The list under that key, given out once.
    DropList PopRemoteDrop(int64_t key);
    void KeepRemoteDrop(int64_t key, DropList drops);

    const script::Methods* ScriptMethods() const override;

  private:
    static constexpr size_t MaxKept = 64;  // lists that nobody takes go after so many newer ones
    std::map<int64_t, DropList> pushed_;
    std::deque<int64_t> order_;
};

inline DropManager& Drops() { return GetManager<DropManager>(); }
