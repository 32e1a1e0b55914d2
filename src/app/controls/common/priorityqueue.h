// Two small containers: a heap whose items are found by a key, and a queue whose entries can leave early by an id.
#pragma once
#include <functional>
#include <list>
#include <optional>
#include <unordered_map>
#include <vector>

#include "base/log.h"

template <class Item, class Key = int64_t>
class PriorityQueue {
  public:
    using KeyOf = std::function<Key(const Item&)>;
    using Before = std::function<bool(const Item&, const Item&)>;
    PriorityQueue(KeyOf keyOf, Before before) : keyOf_(std::move(keyOf)), before_(std::move(before)) {}

    void pushData(Item item) {
        Key key = keyOf_(item);
        if (places_.contains(key)) return printError("duplicate dataKey %s", key);
        items_.push_back(std::move(item));
        places_[key] = items_.size() - 1;
        Up(items_.size() - 1);
    }
    std::optional<Item> popData(const Key& key) {
        auto found = places_.find(key);
        if (found == places_.end()) return std::nullopt;
        size_t place = found->second, last = items_.size() - 1;
        if (place != last) Swap(place, last);
        Item item = std::move(items_.back());
        items_.pop_back();
        places_.erase(key);
        if (place < items_.size()) Replace(place);
        return item;
    }
    void changeData(const Key& key) {
        if (auto found = places_.find(key); found != places_.end()) Replace(found->second);
    }
    const Item* front() const { return items_.empty() ? nullptr : &items_.front(); }
    std::optional<Item> popFront() { return items_.empty() ? std::nullopt : popData(keyOf_(items_.front())); }
    void reset() {
        items_.clear();
        places_.clear();
    }
    size_t size() const { return items_.size(); }

  private:
    void Swap(size_t a, size_t b) {
        std::swap(items_[a], items_[b]);
        places_[keyOf_(items_[a])] = a;
        places_[keyOf_(items_[b])] = b;
    }
    bool Up(size_t place) {
        bool moved = false;
        for (; place > 0 && before_(items_[place], items_[(place - 1) / 2]); place = (place - 1) / 2, moved = true)
            Swap(place, (place - 1) / 2);
        return moved;
    }
    void Down(size_t place) {
        while (true) {
            size_t best = place;
            for (size_t child : {2 * place + 1, 2 * place + 2})
                if (child < items_.size() && before_(items_[child], items_[best])) best = child;
            if (best == place) return;
            Swap(place, best);
            place = best;
        }
    }
    void Replace(size_t place) {
        if (!Up(place)) Down(place);
    }

    KeyOf keyOf_;
    Before before_;
    std::vector<Item> items_;
    std::unordered_map<Key, size_t> places_;
};

template <class Item>
class BaseQueue {
  public:
    int PushBack(Item item) {
        int id = static_cast<int>(places_.size()) + 1;
        if (!freed_.empty()) {
            id = freed_.back();
            freed_.pop_back();
        }
        entries_.push_back({id, std::move(item)});
        places_[id] = std::prev(entries_.end());
        return id;
    }
    std::optional<Item> PopFront() { return entries_.empty() ? std::nullopt : PopById(entries_.front().id); }
    std::optional<Item> PopById(int id) {
        auto found = places_.find(id);
        if (found == places_.end()) return std::nullopt;
        Item item = std::move(found->second->item);
        entries_.erase(found->second);
        places_.erase(found);
        freed_.push_back(id);
        return item;
    }
    int Size() const { return static_cast<int>(entries_.size()); }
    void ForEach(const std::function<void(Item&)>& function) {
        for (Entry& entry : entries_) function(entry.item);
    }

  private:
    struct Entry {
        int id;
        Item item;
    };
    std::list<Entry> entries_;
    std::unordered_map<int, typename std::list<Entry>::iterator> places_;
    std::vector<int> freed_;
};
