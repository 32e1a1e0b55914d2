#include "app/views/campaignmap/warlines.h"

#include <numbers>

#include "engine/image.h"

using namespace engine;

float AngleOf(Vec2 way) { return -std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>; }

void DottedLine::SetLength(float length, Color color) {
    float width = 0;
    size_t count = 1;
    for (size_t i = 0; i < count; ++i) {
        if (i == Children().size()) AddChild(New<Image>("icon/campaign/linedot.png"));
        Node& dot = *Children()[i];
        if (i == 0) {
            width = dot.GetSize().width;
            count = static_cast<size_t>(std::ceil(length / width));
        }
        dot.SetPosition((static_cast<float>(i) - static_cast<float>(count - 1) / 2) * width, 0);
        dot.SetTint(color);
    }
    while (Children().size() > count) Children().back()->RemoveFromParent();
}

void LinePrint::Update(Vec2 from, Vec2 to) {
    SetPosition((from + to) * 0.5f);
    SetRotation(AngleOf(to - from));
    SetLength(from.Distance(to));
}
