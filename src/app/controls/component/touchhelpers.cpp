#include "app/controls/component/touchhelpers.h"

#include "app/controls/app.h"
#include "base/callback.h"
#include "base/clock.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/particles.h"
#include "engine/timeline.h"

using namespace engine;

// ---- floating up

namespace {
struct FloatStacks {
    std::map<std::pair<int, int>, std::vector<Node*>> holders;  // by where they began
};
}  // namespace

void FloatView(Node& parent, const NodePtr& node) {
    std::pair place{static_cast<int>(node->Position().x), static_cast<int>(node->Position().y)};
    auto holder = New<Node>();
    holder->SetPosition(node->Position());
    auto& stack = parent.Attach<FloatStacks>().holders[place];
    float height = node->Box().height;
    for (Node* other : stack) other->SetPosition(other->Position() + Vec2{0, height});
    stack.push_back(holder.get());
    node->SetPosition(0, 0);
    node->SetOpacity(0);
    node->SetCascadeOpacity(true);
    holder->AddChild(node);
    parent.AddChild(holder);
    constexpr double frame = 1 / 60.0;
    node->Run(Sequence({Parallel({FadeIn(8 * frame), MoveTo(8 * frame, {0, 6}), ScaleTo(8 * frame, 1.3f)}),
                        Parallel({MoveTo(8 * frame, {0, 12}), ScaleTo(8 * frame, 1.2f)}),
                        Parallel({MoveTo(16 * frame, {0, 23}), ScaleTo(16 * frame, 1)}), MoveTo(0.8, {0, 43}),
                        Parallel({FadeOut(1), MoveTo(1, {0, 50})}), Call([holder = holder.get()] { holder->RemoveFromParent(); })}));
    holder->OnCleanup([&parent, place, holder = holder.get()] {
        if (auto* stacks = parent.Attached<FloatStacks>()) std::erase(stacks->holders[place], holder);
    });
}

// ---- pages

namespace {

struct Pages {
    int index = 0, count = 0;
    NodePtr swipes;
    double began = 0;
    std::function<void(int step, std::function<void()> show)> slide;
};

constexpr double slideSeconds = 0.133, swipeSeconds = 0.1;
constexpr float slideWidth = 434, swipeWidth = 200;

}  // namespace

void SetSwapDataAction(Pager pager) {
    auto& pages = pager.view.Attach<Pages>();
    pages.index = pager.start;
    pages.count = pager.count;
    if (pages.swipes) std::exchange(pages.swipes, nullptr)->RemoveFromParent();
    auto arrows = [pager, &pages] {
        bool both = !pager.managesArrows && pages.count > 1;
        pager.left.SetVisible(both || (pages.count > 1 && pages.index > 0));
        pager.right.SetVisible(both || (pages.count > 1 && pages.index + 1 < pages.count));
    };
    if (pager.count > 0) pager.show(pages.index);
    arrows();

    Node* sliding = pager.sliding ? pager.sliding : &pager.view;
    pages.slide = [arrows, sliding, rest = sliding->Position()](int step, std::function<void()> show) {
        auto side = static_cast<float>(step) * slideWidth;
        sliding->StopActions();
        sliding->Run(Sequence(
            {Parallel({FadeOut(slideSeconds), Eased(MoveTo(slideSeconds, {rest.x + side, rest.y}), Ease(Curve::Cubic, Direction::In))}),
             Wait(1 / 60.0), Call([arrows, sliding, rest, side, show = std::move(show)] {
                 show();
                 arrows();
                 sliding->SetPosition(rest.x - side, rest.y);
             }),
             Parallel({FadeIn(slideSeconds), Eased(MoveTo(slideSeconds, rest), Ease(Curve::Cubic, Direction::Out))})}));
    };
    if (pager.count < 2) return;
    auto turn = [pager, &pages](int step) {
        if (pages.count < 2) return;
        pages.index = (pages.index + step + pages.count) % pages.count;
        pages.slide(step, [pager, &pages] { pager.show(pages.index); });
    };
    pager.left.OnClick([turn] { turn(-1); });
    pager.right.OnClick([turn] { turn(1); });
    if (!pager.swipes) return;
    pages.swipes = New<Node>();
    pages.swipes->ListenTouch({[&pages](const Touch&) {
                                   pages.began = base::TheClock().Monotonic();
                                   return true;
                               },
                               nullptr,
                               [&pages, turn](const Touch& touch) {
                                   Vec2 way = touch.position - touch.start;
                                   bool level = std::abs(way.y) <= std::abs(way.x) * std::tan(static_cast<float>(M_PI) / 9);
                                   bool quick = base::TheClock().Monotonic() - pages.began <= swipeSeconds;
                                   if (quick && level && way.Length() >= swipeWidth) turn(way.x < 0 ? -1 : 1);
                                   return false;
                               },
                               nullptr, false});
    pager.view.AddChild(pages.swipes);
}

void SetSwapPlace(Node& view, int index, int count) {
    auto& pages = view.Attach<Pages>();
    pages.index = index;
    pages.count = count;
}

void SlideToPage(Node& view, int page, std::function<void()> show) {
    auto& pages = view.Attach<Pages>();
    int step = page >= 0 && page < pages.index ? -1 : 1;
    pages.slide(step, [&pages, page, show = std::move(show)] {
        if (page >= 0) pages.index = page;
        show();
    });
}

// ---- small ones

void SetScreenTouch(std::function<void()> function, const NodePtr& wanted) {
    NodePtr node = wanted;
    if (!node) {
        node = New<Node>();
        TheEngine().RunningScene()->AddChild(node, 101);
    }
    node->ListenTouch({.began = [](const Touch&) { return true; },
                       .ended = [call = base::Callback<void()>(std::move(function))](const Touch&) {  // it may remove the node
                           call();
                           return false;
                       },
                       .beneath = TouchListener::Beneath::Stops});
}

namespace {
struct TimedParticles {
    std::weak_ptr<Node> playing;
};
}  // namespace

void PlayTimePartical(Node& node, const std::string& file, Vec2 position, double fadeIn, double fadeOut, float scale) {
    auto& state = node.Attach<TimedParticles>();
    if (auto former = state.playing.lock()) former->RemoveFromParent();
    if (file.empty()) return;
    auto particles = New<Particles>(file);
    particles->SetPosition(position);
    particles->SetScale(scale);
    node.AddChild(particles, 1);
    particles->Run(Sequence({FadeIn(fadeIn), FadeOut(fadeOut), RemoveSelf()}));
    state.playing = particles;
}

NodePtr CreateUIView(Node& parent, const std::string& layout, const std::string& animation) {
    ViewPtr view = AppStatic->createView("base.view.uiemptyview", layout);
    parent.AddChild(view);
    if (Timeline* timeline = Timeline::Of(*view->getResourceNode())) timeline->Play(animation, true);
    return view;
}

NodePtr SearchUINode(const std::string& name) {
    Node* scene = TheEngine().RunningScene();
    return scene ? scene->Find(name) : nullptr;
}

const char* GetAnimationDirection(Vec2 movement) {
    constexpr const char* names[] = {"Right", "RightUp", "Up", "LeftUp", "Left", "LeftDown", "Down", "RightDown"};
    if (movement == Vec2{}) return "LeftUp";
    auto sector = static_cast<int>(std::lround(std::atan2(movement.y, movement.x) / (M_PI / 4)));
    return names[(sector + 8) % 8];
}
