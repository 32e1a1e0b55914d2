// Work tied to the life of a node: listening to records, deferred and repeated calls.
#pragma once
#include <functional>
#include <initializer_list>
#include <source_location>
#include <string>
#include <vector>

#include "engine/node.h"
#include "rules/records/changes.h"

void ListenPlayerDataChange(engine::Node& owner, const ListenKeys& keys, ChangeListener listener,
                            std::source_location where = std::source_location::current());
void ListenPlayerDataChange(engine::Node& owner, const ListenKeys& keys, std::function<void()> listener,
                            std::source_location where = std::source_location::current());

// A callback for replies and deferred calls that touch a node: it does nothing once the node has been cleaned up, and runs
// once only, unless `keep` is set.
template <class F>
auto SafeAckFunc(const engine::Node& node, F function, bool keep = false) {
    auto done = std::make_shared<bool>(false);
    return
        [life = node.Life(), function = std::make_shared<F>(std::move(function)), keep, done](auto&&... args)
    requires std::invocable<F&, decltype(args)...>
    {
        if (life.expired() || (*done && !keep)) return;
        *done = true;
        auto call = function;  // the call may end what holds this callback
        (*call)(std::forward<decltype(args)>(args)...);
    };
}

void CallLater(std::function<void()> function, double delay = 0);
// Runs the function in turn with others, a few in each frame. For work that may be spread over many frames: cells, map
// tiles, units.
void DelayCallQueue(std::function<void()> function);
// One repeating call for each node, on or off the running scene; no function ends it.
void SetFrequenceCall(engine::Node& node, double interval, std::function<void()> function);

// Several per-frame callbacks of one node, by key.
void addEnterFrame(engine::Node& node, const std::string& key, std::function<void(double elapsed)> callback);
void removeEnterFrame(engine::Node& node, const std::string& key);
