#include "app/views/editor/simulator/buttonrow.h"

#include "app/views/editor/viewconfig.h"

void AddButtonRow(engine::Node& page, engine::Vec2 lowerLeft, const std::vector<RowButton>& buttons) {
    constexpr float rowWidth = 800, gap = 10;
    engine::Vec2 at;
    for (const RowButton& entry : buttons) {
        auto button = AddTextButton(page, entry.text, {}, entry.clicked);
        engine::Size size = button->GetSize();
        if (at.x + size.width > rowWidth) at = {0, at.y - size.height - gap};
        button->SetPosition(lowerLeft.x + at.x + size.width / 2, lowerLeft.y + at.y + size.height / 2);
        at.x += size.width + gap;
    }
}
