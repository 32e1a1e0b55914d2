// Shows a kind of chest on an image, or as an icon on any other node.
#pragma once
#include "app/controls/portraitutil.h"
#include "engine/image.h"

inline void SetChestPicture(engine::Node& node, int64_t kind) {
    const std::string frame = "mainmenu/baoxiang_" + std::to_string(kind) + ".png";
    if (auto* picture = dynamic_cast<engine::Image*>(&node))
        picture->SetPicture(frame);
    else
        SetIcon(node, "#" + frame, {.async = false});
}
