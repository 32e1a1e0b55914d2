// Work tied to the life of a node: listening to records, deferred and repeated calls.
#pragma once
#include <functional>
#include <initializer_list>
#include <source_location>
#include <string>
#include <vector>

#include "engine/node.h"
#include "rules/records/changes.h"

// For what happens once when a record changes. To redraw a view, use KeepCurrent, which knows the
// records that the view has read.
void ListenPlayerDataChange(engine::Node& owner, const ListenKeys& keys, ChangeListener listener,
                            std::source_location where = std::source_location::current());
void ListenPlayerDataChange(engine::Node& owner, const ListenKeys& keys, std::function<void()> listener,
                            std::source_location where = std::source_location::current());

void CallLater(Kept<void()> function, double delay = 0);
// Puts a function into a queue. A few of the queued functions run in each frame. For work that may be spread
// over many frames: cells, map tiles, units.
void DelayCallQueue(Kept<void()> function);
// Calls a function repeatedly, even while the node isn't on the running scene. A node has only one such
// function; an empty one ends the calls.
void SetFrequenceCall(engine::Node& node, double interval, std::function<void()> function);

// Adds a function that is called in every frame. A node has one for each key.
void addEnterFrame(engine::Node& node, const std::string& key, std::function<void(double elapsed)> callback);
void removeEnterFrame(engine::Node& node, const std::string& key);
void onEnterFrame(engine::Node& node, double elapsed);  // calls the functions of addEnterFrame
