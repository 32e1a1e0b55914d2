// The queue of floating messages: at most four lines are shown at once, and a new one pushes the others up.
#include "app/controls/app.h"
#include "app/controls/feedback.h"
#include "app/controls/floatlater.h"
#include "app/controls/listening.h"
#include "app/controls/musicutil.h"
#include "app/controls/screenturn.h"
#include "app/controls/signalcolors.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "rules/social/writtentext.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr double cooldown = 0.13;
constexpr size_t slots = 4;
constexpr float rise = 60;

struct Message {
    std::string text;
    std::optional<Color> color;
    std::string sound;
};

struct Line {
    std::shared_ptr<Node> outer, inner;  // `outer` is on the scene, `inner` rises
    float risen = 0;
};

class FloatMsgQueue {
  public:
    void Add(Message message) {
        pending_.push_back(std::move(message));
        ShowNext();
    }

  private:
    void ShowNext() {
        if (wait_ > 0 || pending_.empty()) return;
        RemoveCoveredLines();
        if (shown_.size() >= slots) return;
        Message message = std::move(pending_.front());
        pending_.pop_front();
        wait_ = cooldown;
        if (!poll_)
            poll_ = TheEngine().scheduler.Every(cooldown / 2, [this](double elapsed) { Poll(elapsed); });
        Node* scene = TheEngine().RunningScene();
        if (!AppStatic || !scene || !scene->IsRunning()) return;  // the message wouldn't be visible

        auto line = std::make_shared<Line>(Line{New<Node>(), New<Node>()});
        auto ended = [this, weak = std::weak_ptr<Line>(line)] {
            if (auto done = weak.lock()) RemoveLine(done);
        };
        script::Table color;
        if (message.color)
            color = script::Table::List({message.color->r, message.color->g, message.color->b});
        ViewPtr view = AppStatic->createView("base.view.uibasefloatmsg", message.text, color, ended);
        if (!message.sound.empty()) PlayEffect(message.sound);
        line->inner->AddChild(view);
        line->outer->AddChild(line->inner);
        for (Node* node : {line->inner.get(), line->outer.get()}) node->SetCascadeOpacity(true);
        Size screen = TheEngine().VisibleSize();
        line->outer->SetPosition(screen.width / 2, screen.height * 2 / 3);
        line->outer->OnCleanup(ended);
        for (const auto& other : shown_) {
            other->risen += rise;
            other->inner->StopActions();
            other->inner->Run(MoveTo(cooldown, {0, other->risen}));
        }
        shown_.push_back(line);
        scene->AddChild(line->outer, 4);
        if (shown_.size() == slots) shown_.front()->outer->Run(Sequence({FadeOut(cooldown), RemoveSelf()}));
    }

    // Removes lines on covered scenes. Animations stand still there, so these lines would never end, and no
    // new line could take their slots.
    void RemoveCoveredLines() {
        for (const auto& line : std::vector(shown_))
            if (line->outer->Parent() != TheEngine().RunningScene() && std::erase(shown_, line))
                line->outer->RemoveFromParent();
    }

    void RemoveLine(const std::shared_ptr<Line>& line) {
        if (!std::erase(shown_, line)) return;
        line->outer->RemoveFromParent();
        if (shown_.empty()) wait_ = 0;
        ShowNext();
    }

    void Poll(double elapsed) {
        wait_ = std::max(0.0, wait_ - elapsed);
        ShowNext();
        if (shown_.empty() && pending_.empty() && wait_ <= 0)
            TheEngine().scheduler.Cancel(std::exchange(poll_, 0));
    }

    std::deque<Message> pending_;
    std::vector<std::shared_ptr<Line>> shown_;  // oldest first
    double wait_ = 0;
    Scheduler::Id poll_ = 0;
};

FloatMsgQueue& Queue() {
    static auto* queue = new FloatMsgQueue;
    return *queue;
}

}  // namespace

void FloatMsg(const std::string& text, bool success) {
    const std::string shown = GetDesc(TranslateServerText(text));  // the server's refusals may contain values
    if (success)
        Queue().Add({shown, successColor, "audio/sound/base/float_suc.mp3"});
    else
        Queue().Add({shown, failureColor, "audio/sound/base/float_err.mp3"});
}
void FloatAfterPopups(const Node& owner, std::function<std::string()> words) {
    constexpr double reading = 1.5;
    ShowWhenScreenIsFree(ScreenPriority::News, owner.WeakCallback([&owner, words = std::move(words)] {
        const std::string text = words();
        if (text.empty()) return;
        FloatMsg(text, true);
        CallLater(owner.WeakCallback([&owner, words] {
            // Shows the message again if a change of scenes, an alert or a celebration has covered it. Only
            // holders directly on the scene count: a flight of the map's camera also holds the screen, but
            // covers nothing.
            const auto covers = [](const NodePtr& view) { return HoldsScreen(*view); };
            if (!IsScreenFree(ScreenPriority::Alert) ||
                std::ranges::any_of(TheEngine().RunningScene()->Children(), covers))
                FloatAfterPopups(owner, words);
        }),
                  reading);
    }));
}
void FloatAfterPopups(const Node& owner, const std::string& text) {
    FloatAfterPopups(owner, [text] { return text; });
}
void FloatMsg(const std::string& text) { Queue().Add({GetDesc(text), {}, {}}); }
void FloatMsg(const std::string& text, base::Color color) { Queue().Add({GetDesc(text), color, {}}); }
