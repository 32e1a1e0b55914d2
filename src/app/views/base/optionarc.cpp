#include "app/views/base/optionarc.h"

#include "engine/action.h"

using namespace engine;

namespace {

constexpr double frame = 1 / 60.0;

std::vector<Vec2> OptionPositions(size_t count) {
    if (count == 1) return {{0, -60}};
    if (count == 2) return {{-60, -52}, {60, -52}};
    if (count == 3) return {{-92, -38}, {0, -60}, {92, -38}};
    if (count == 4) return {{-113, -16}, {-42, -61}, {42, -61}, {113, -16}};
    return {};
}

}  // namespace

void OptionArc::Show(std::vector<Button*> buttons) {
    buttons_ = std::move(buttons);
    const std::vector<Vec2> places = OptionPositions(buttons_.size());
    for (size_t i = 0; i < buttons_.size(); ++i) {
        Button& button = *buttons_[i];
        button.StopActions();
        const Size size = button.GetSize();
        const Vec2 middle{(0.5f - button.Anchor().x) * size.width, (0.5f - button.Anchor().y) * size.height};
        if (i < places.size()) button.SetPosition(places[i] - middle);
        const Vec2 place = button.Position();
        button.SetVisible(true);
        button.SetEnabled(true);
        button.SetCascadeOpacity(true);
        button.SetOpacity(0);
        button.Run(Sequence({Wait(static_cast<double>(2 * i) * frame),
                             Parallel({FadeIn(13 * frame), MoveTo(13 * frame, place + Vec2{0, 13})}),
                             MoveTo(6 * frame, place - Vec2{0, 20}), MoveTo(2 * frame, place)}));
    }
}

double OptionArc::Hide() {
    for (size_t i = 0; i < buttons_.size(); ++i) {
        Button& button = *buttons_[i];
        const Vec2 place = button.Position();
        button.StopActions();
        button.SetEnabled(false);
        button.Run(Sequence({Wait(static_cast<double>(buttons_.size() - 1 - i) * frame),
                             Parallel({FadeOut(8 * frame), Sequence({MoveTo(3 * frame, place - Vec2{0, 10}),
                                                                     MoveTo(frame, place - Vec2{0, 20}),
                                                                     MoveTo(4 * frame, place)})}),
                             engine::Hide()}));
    }
    return static_cast<double>(8 + buttons_.size()) * frame;
}
