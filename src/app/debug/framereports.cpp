#include "app/debug/framereports.h"

#include "app/controls/transutil.h"
#include "base/clock.h"
#include "engine/engine.h"
#include "engine/panel.h"
#include "engine/text.h"
#include "packages/mvc/framemonitor.h"

using namespace engine;

namespace {

constexpr size_t mostShown = 3;
constexpr double shownSeconds = 7, betweenSeconds = 0.3;
constexpr float textScale = 0.5f;

struct Report {
    std::string text;
    double end = 0;
};

struct {
    std::deque<std::string> waiting;
    std::vector<Report> shown;
    double nextShow = 0;
    std::weak_ptr<Node> boxes;  // child of the running scene
} state;

void BuildReportBoxes(Node& scene) {
    if (NodePtr old = state.boxes.lock()) old->RemoveFromParent();
    auto boxes = New<Node>();
    float left = 0;
    for (const Report& report : state.shown) {
        auto text = New<Text>("", 24);
        text->SetWrapWidth(600);
        text->SetText(report.text);
        text->SetAnchor({0, 1});
        text->SetScale(textScale);
        Size size = text->GetSize() * textScale;
        auto back = New<Panel>();
        back->SetBackColor({255, 0, 0, 136});
        back->SetAnchor({0, 1});
        back->SetSize(size);
        for (const NodePtr& node : std::initializer_list<NodePtr>{back, text}) {
            node->SetPosition(left, 0);
            boxes->AddChild(node);
        }
        left += size.width + 1;
    }
    boxes->SetPosition(0, TheEngine().VisibleSize().height);
    scene.AddChild(boxes, 100);
    state.boxes = boxes;
}

void AddReport(const std::string& report) {
    if (!report.empty()) state.waiting.push_back(report);
    Node* scene = TheEngine().RunningScene();
    if (!scene || TransUtil.IsTransitionScene()) return;
    double now = base::TheClock().MonotonicTime();
    bool changed = std::erase_if(state.shown, [now](const Report& shown) { return shown.end < now; }) > 0;
    if (!state.waiting.empty() && state.shown.size() < mostShown && state.nextShow <= now) {
        state.shown.push_back({std::move(state.waiting.front()), now + shownSeconds});
        state.waiting.pop_front();
        state.nextShow = now + betweenSeconds;
        changed = true;
    }
    NodePtr boxes = state.boxes.lock();
    bool elsewhere = !state.shown.empty() && (!boxes || boxes->Parent() != scene);
    if (changed || elsewhere) BuildReportBoxes(*scene);
}

}  // namespace

void ShowFrameReports() { GameMoniter.show = AddReport; }
