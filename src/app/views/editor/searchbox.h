#pragma once
#include "engine/editbox.h"

// A field that tells what to look for as it is typed.
std::shared_ptr<engine::EditBox> AddSearch(engine::Node& parent, engine::Rect box,
                                           std::function<void(const std::string&)> search);
