// Containers for scripts in the data: a queue whose entries can be removed by their numbers, and one that is
// sorted.
#include <algorithm>
#include <list>

#include "app/controls/scriptmodule.h"
#include "base/log.h"

namespace {

using script::Args;
using script::Calling;
using script::Function;
using script::Method;
using script::Results;
using script::Value;

class IdQueue final : public script::Object {
  public:
    Results PopFront() { return entries_.empty() ? Results() : RemoveEntry(entries_.begin()); }
    Results PopById(int id) {
        const auto entry = std::ranges::find(entries_, id, &Entry::id);
        return entry == entries_.end() ? Results() : RemoveEntry(entry);
    }
    int Size() { return static_cast<int>(entries_.size()); }
    void ForEach(const Function& visit) {
        for (const Entry& entry : std::list(entries_))
            visit.Call(Args(entry.values.data(), entry.values.size()));
    }
    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{
            {"PushBack",
             [](Object& self, Args args) {
                 return dynamic_cast<IdQueue&>(self).PushBack(std::vector<Value>(args.begin(), args.end()));
             }},
            {"PopFront", Method<&IdQueue::PopFront>},
            {"PopById", Method<&IdQueue::PopById>},
            {"Size", Method<&IdQueue::Size>},
            {"ForEach", Calling<Method<&IdQueue::ForEach>, 0>}};
        return &methods;
    }
    std::string ScriptName() const override { return "BaseQueue"; }

  private:
    struct Entry {
        int id;
        std::vector<Value> values;
    };
    int PushBack(std::vector<Value> values) {
        int id = Size() + 1;  // a new number, unless that of a removed entry is free
        if (!freed_.empty()) {
            id = freed_.back();
            freed_.pop_back();
        }
        entries_.push_back({id, std::move(values)});
        return id;
    }
    Results RemoveEntry(std::list<Entry>::iterator entry) {
        std::vector<Value> values = std::move(entry->values);
        freed_.push_back(entry->id);
        entries_.erase(entry);
        return Results(std::move(values));
    }

    std::list<Entry> entries_;
    std::vector<int> freed_;
};

class OrderedQueue final : public script::Object {
  public:
    OrderedQueue(Function key, Function before) : key_(std::move(key)), before_(std::move(before)) {}

    void pushData(const Value& item) {
        if (Find(key_(item)) != items_.end()) printError("duplicate dataKey %s", key_(item).Text());
        InsertSorted(item);
    }
    Value popData(const Value& key) {
        const auto found = Find(key);
        if (found == items_.end()) return {};
        const Value item = *found;
        items_.erase(found);
        return item;
    }
    void changeData(const Value& key) {
        if (const Value item = popData(key)) InsertSorted(item);
    }
    Value front() { return items_.empty() ? Value() : items_.front(); }
    Value popFront() { return items_.empty() ? Value() : popData(key_(items_.front())); }
    void reset() { items_.clear(); }

    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{
            {"pushData", Method<&OrderedQueue::pushData>},     {"popData", Method<&OrderedQueue::popData>},
            {"changeData", Method<&OrderedQueue::changeData>}, {"front", Method<&OrderedQueue::front>},
            {"popFront", Method<&OrderedQueue::popFront>},     {"reset", Method<&OrderedQueue::reset>}};
        return &methods;
    }
    std::string ScriptName() const override { return "PriorityQueue"; }

  private:
    std::vector<Value>::iterator Find(const Value& key) {
        return std::ranges::find_if(items_, [&](const Value& item) { return key_(item) == key; });
    }
    void InsertSorted(const Value& item) {
        items_.insert(
            std::ranges::find_if(items_, [&](const Value& other) { return before_(item, other).IsTrue(); }),
            item);
    }

    Function key_, before_;
    std::vector<Value> items_;
};

const ScriptModule idQueues{
    "common.BaseQueue", {{"create", Method<[] { return script::ObjectPtr(std::make_shared<IdQueue>()); }>}}};
const ScriptModule orderedQueues{
    "common.PriorityQueue",
    {{"create", Calling<Method<[](const Function& key, const Function& before) {
                            return script::ObjectPtr(std::make_shared<OrderedQueue>(key, before));
                        }>,
                        0, 1>}}};

}  // namespace
