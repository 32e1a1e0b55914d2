#pragma once
#include "engine/editbox.h"

// Adds a text field that calls `search` with every change.
std::shared_ptr<engine::EditBox> AddSearchBox(engine::Node& parent, engine::Rect box,
                                              std::function<void(const std::string&)> search);
