#include "engine/timeline.h"

#include "base/log.h"
#include "engine/engine.h"
#include "engine/standin.h"

namespace engine {
namespace {

float Eased(Timeline::Ease ease, float share) {
    if (ease == Timeline::Ease::In) return share * share;
    if (ease == Timeline::Ease::Out) return share * (2 - share);
    if (ease == Timeline::Ease::InOut) return share * share * (3 - 2 * share);
    return share;
}

float ValueAt(const std::vector<Timeline::Key>& keys, double frame) {
    auto next = std::upper_bound(keys.begin(), keys.end(), frame,
                                 [](double value, const Timeline::Key& key) { return value < key.frame; });
    if (next == keys.begin()) return keys.front().value;
    const Timeline::Key& last = *(next - 1);
    if (next == keys.end() || next->ease == Timeline::Ease::Jump) return last.value;
    auto share = Eased(next->ease, static_cast<float>((frame - last.frame) / (next->frame - last.frame)));
    return last.value + (next->value - last.value) * share;
}

}  // namespace

Timeline& Timeline::Of(Node& layout) {
    for (const NodePtr& child : layout.Children())
        if (auto* timeline = dynamic_cast<Timeline*>(child.get())) return *timeline;
    auto timeline = New<Timeline>();
    timeline->SetName(LayoutOf(layout));
    layout.AddChild(timeline);
    return *timeline;
}

int Timeline::FirstFreeFrame() const {
    int frame = 0;
    for (const auto& [name, range] : animations_) frame = std::max(frame, range.second + 1);
    return frame;
}

void Timeline::AddKey(const std::string& node, Property property, Key key) {
    auto track = std::find_if(tracks_.begin(), tracks_.end(), [&](const Track& t) { return t.name == node; });
    if (track == tracks_.end()) {
        tracks_.push_back({node, {}, {}, {}, {}});
        track = tracks_.end() - 1;
    }
    auto& keys = track->keys[property];
    keys.insert(std::upper_bound(keys.begin(), keys.end(), key.frame,
                                 [](int f, const Key& k) { return f < k.frame; }),
                key);
}

std::optional<std::pair<int, int>> Timeline::FramesOf(const std::string& animation) const {
    if (animation.empty() && !animations_.empty()) return std::pair(0, FirstFreeFrame() - 1);
    const auto found = animations_.find(animation);
    return found == animations_.end() ? std::nullopt : std::optional(found->second);
}

void Timeline::Play(const std::string& animation, bool loops, std::function<void()> ended, int start) {
    const auto frames = FramesOf(animation);
    if (!frames) {
        printFlaw("%s has no animation '%s'", Name(), animation);
        ended_ = nullptr;
        awaited_.clear();
        if (ended) TheEngine().scheduler.Once(0, WeakCallback(std::move(ended)));
        return;
    }
    auto [first, last] = *frames;
    PlayFrames(first, last, loops, std::move(ended));
    int length = last - first + 1;
    if (start %= length; start != 0) ShowFrame(frame_ = first + (start + length) % length);
}

void Timeline::PlayWithEvents(const std::string& animation, Events events) {
    Play(animation, false, [this] { CallEventHandlers(nullptr); });
    awaited_ = std::move(events);
    const auto range = FramesOf(animation);
    if (!range) return;
    for (const auto& [name, then] : awaited_) {
        const auto isIts = [&, &wanted = name](const auto& event) {
            return event.first >= range->first && event.first <= range->second &&
                   (wanted.empty() || event.second == wanted);
        };
        if (std::ranges::none_of(events_, isIts))
            printFlaw("%s: the animation '%s' has no event '%s'", Name(), animation, name);
    }
}

// Calls the handlers that wait for this event or, with null, all that still wait.
void Timeline::CallEventHandlers(const std::string* event) {
    const auto life = LifeToken();
    Events now;
    for (auto& entry : std::exchange(awaited_, {}))
        (!event || entry.first.empty() || entry.first == *event ? now : awaited_).push_back(std::move(entry));
    for (const auto& [name, then] : now)
        if (then && !life.expired()) then();
}

void Timeline::PlayFrames(int first, int last, bool loops, std::function<void()> ended) {
    first_ = first;
    last_ = std::max(first, last);
    loops_ = loops;
    ended_ = std::move(ended);
    awaited_.clear();
    playing_ = true;
    frame_ = first;
    ShowFrame(frame_);
    SetUpdate([this](double elapsed) { Advance(elapsed); });
}

void Timeline::GoTo(int frame) {
    ClearUpdate();
    playing_ = false;
    frame_ = frame;
    ShowFrame(frame);
}

void Timeline::Advance(double elapsed) {
    double from = frame_;
    frame_ += elapsed * 60 * speed_;
    bool ends = frame_ >= last_ - 1e-6;
    if (ends) frame_ = last_;
    ShowFrame(frame_);
    std::weak_ptr<void> life = LifeToken();
    std::vector<std::string> passed;
    for (const auto& [frame, name] : events_)
        if ((frame > from + 1e-6 || (from == first_ && frame == first_)) && frame <= frame_ + 1e-6)
            passed.push_back(name);
    if (ends && loops_) {
        frame_ = first_;
    } else if (ends) {
        playing_ = false;
        ClearUpdate();
    }
    for (const std::string& name : passed)
        if (!life.expired()) CallEventHandlers(&name);
    if (ends && !loops_ && !playing_ && !life.expired())
        if (auto ended = std::exchange(ended_, nullptr)) ended();
}

void Timeline::ShowFrame(double frame) {
    for (Track& track : tracks_) {
        NodePtr node = track.node.lock();
        if (!node) {
            node = Parent() ? Parent()->Find(track.name) : nullptr;
            if (!node) continue;
            track.node = node;
            track.position = node->Position();
            track.scale = {node->ScaleX(), node->ScaleY()};
        }
        auto value = [&](Property property, float rest) {
            return track.keys[property].empty() ? rest : ValueAt(track.keys[property], frame);
        };
        const auto& keys = track.keys;
        if (!keys[X].empty() || !keys[Y].empty())
            node->SetPosition(track.position + Vec2{value(X, 0), value(Y, 0)});
        if (!keys[ScaleXY].empty() || !keys[ScaleX].empty() || !keys[ScaleY].empty()) {
            float both = value(ScaleXY, 1);
            node->SetScale(track.scale.x * both * value(ScaleX, 1), track.scale.y * both * value(ScaleY, 1));
        }
        if (!keys[Rotation].empty()) node->SetRotation(value(Rotation, 0));
        if (!keys[Opacity].empty())
            node->SetOpacity(static_cast<uint8_t>(std::clamp(value(Opacity, 255), 0.f, 255.f)));
        if (!keys[Visible].empty()) node->SetVisible(value(Visible, 1) >= 0.5f);
    }
}

void Timeline::Rearrange(const std::function<void()>& arrange) {
    std::vector<Vec2> ways;
    for (const Track& track : tracks_) {
        const NodePtr node = track.node.lock();
        ways.push_back(node ? node->Position() - track.position : Vec2());
        if (node) node->SetPosition(track.position);
    }
    arrange();
    for (size_t i = 0; i < tracks_.size(); ++i)
        if (const NodePtr node = tracks_[i].node.lock()) {
            tracks_[i].position = node->Position();
            node->SetPosition(node->Position() + ways[i]);
        }
}

void Timeline::CopyFrom(const Node& other) {
    Node::CopyFrom(other);
    const auto& timeline = static_cast<const Timeline&>(other);
    animations_ = timeline.animations_;
    tracks_ = timeline.tracks_;
    for (Track& track : tracks_) track.node.reset();
    events_ = timeline.events_;
}

}  // namespace engine
