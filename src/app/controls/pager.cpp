#include "app/controls/pager.h"

#include "base/callback.h"
#include "base/clock.h"
#include "engine/action.h"
#include "engine/touch.h"

using namespace engine;

namespace {

struct Pages {
    int count = 0, turning = 0;  // number of pages that the current slide has yet to turn
    bool hasHiddenArrows = false;  // true: the arrows are hidden because there was only one page
    NodePtr swipes;
    double began = 0;
    std::optional<Vec2> rest;  // where the sliding node must return to; empty when it is there
    std::function<void(int step, std::function<void()> show)> slide;
};

constexpr int slideTag = 77003;
constexpr double slideSeconds = 0.133, swipeSeconds = 0.45;
constexpr float slideWidth = 434, swipeWidth = 200;

// For scripts, the index is a field of the view, counted from 1.
int IndexOf(Node& view) { return static_cast<int>(view.ScriptGet("curDataIdx").Int(1)) - 1; }
void SetIndex(Node& view, int index) { view.ScriptSet("curDataIdx", index + 1); }
int WrapIndex(int index, int count) { return count > 0 ? (index % count + count) % count : 0; }

}  // namespace

void SetSwapDataAction(Pager pager) {
    auto& pages = pager.view.Attach<Pages>();
    SetIndex(pager.view, pager.start);
    pages.count = pager.count;
    if (pages.swipes) std::exchange(pages.swipes, nullptr)->RemoveFromParent();
    auto arrows = [pager, &pages] {
        const bool isOne = pages.count < 2, wasOne = std::exchange(pages.hasHiddenArrows, isOne);
        if (!pager.managesArrows && !isOne && !wasOne) return;  // the view's owner shows or hides them
        const bool both = !pager.managesArrows && !isOne;
        const int index = IndexOf(pager.view);
        pager.left.SetVisible(both || (!isOne && index > 0));
        pager.right.SetVisible(both || (!isOne && index + 1 < pages.count));
    };
    if (pager.count > 0) pager.show(pager.start);
    arrows();

    Node* sliding = pager.sliding ? pager.sliding : &pager.view;
    if (sliding->IsRunningAction(slideTag))
        SetCurrentPage(pager.view, pager.start, pager.count);  // the current slide ends at the requested page
    else
        pages.turning = 0;
    pages.slide = [arrows, sliding, &pages](int step, std::function<void()> show) {
        if (!pages.rest) pages.rest = sliding->Position();
        const Vec2 rest = *pages.rest;
        auto side = static_cast<float>(step) * slideWidth;
        sliding->StopActions();
        sliding->Run(
            Sequence({Parallel({FadeOut(slideSeconds), Eased(MoveTo(slideSeconds, {rest.x + side, rest.y}),
                                                             Ease(Curve::Cubic, Direction::In))}),
                      Wait(1 / 60.0), Call([arrows, sliding, &pages, rest, side, show = std::move(show)] {
                          pages.turning = 0;
                          show();
                          arrows();
                          sliding->SetPosition(rest.x - side, rest.y);
                      }),
                      Parallel({FadeIn(slideSeconds),
                                Eased(MoveTo(slideSeconds, rest), Ease(Curve::Cubic, Direction::Out))}),
                      Call([&pages] { pages.rest.reset(); })}),
            slideTag);
    };
    if (pager.count < 2) return;
    auto turn = [pager, &pages](int step) {
        if (pages.count < 2) return;
        pages.turning += step;
        SetIndex(pager.view, WrapIndex(IndexOf(pager.view) + step, pages.count));
        pages.slide(step, [pager] { pager.show(IndexOf(pager.view)); });
    };
    pager.left.OnClick([turn] { turn(-1); });
    pager.right.OnClick([turn] { turn(1); });
    if (!pager.swipes) return;
    pages.swipes = New<Node>();
    pages.swipes->ListenTouch(
        {[&pages](const Touch&) {
             pages.began = base::TheClock().MonotonicTime();
             return true;
         },
         nullptr,
         [&pages, turn](const Touch& touch) {
             Vec2 way = touch.position - touch.start;
             bool level = std::abs(way.y) <= std::abs(way.x) * std::tan(static_cast<float>(M_PI) / 9);
             bool quick = base::TheClock().MonotonicTime() - pages.began <= swipeSeconds;
             if (quick && level && way.Length() >= swipeWidth) turn(way.x < 0 ? -1 : 1);
             return false;
         },
         nullptr, false});
    pager.view.AddChild(pages.swipes);
}

void SetCurrentPage(Node& view, int index, int count) {
    auto& pages = view.Attach<Pages>();
    pages.count = count;
    SetIndex(view, WrapIndex(index + pages.turning, count));
}

void SlideToPage(Node& view, int page, std::function<void()> show) {
    auto& pages = view.Attach<Pages>();
    int step = page >= 0 && page < IndexOf(view) ? -1 : 1;
    pages.slide(step, [&view, page, show = std::move(show)] {
        if (page >= 0) SetIndex(view, page);
        show();
    });
}
