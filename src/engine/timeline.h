// Plays the animations that a layout has for its nodes.
#pragma once
#include <optional>

#include "engine/node.h"

namespace engine {

class Timeline : public Node {
  public:
    Timeline() { SetVisible(false); }
    static Timeline& Of(Node& layout);  // the layout's timeline, which is created if there is none

    bool Has(const std::string& animation) const { return animations_.contains(animation); }
    // Plays an animation, or all of them one after the other for "". A missing animation is logged and counts
    // as ended: `ended` is called in the next frame. `start` is the frame of the animation to begin with,
    // counted from its end when negative.
    void Play(const std::string& animation, bool loops = false, std::function<void()> ended = nullptr,
              int start = 0);
    using Events = std::vector<std::pair<std::string, std::function<void()>>>;
    // Plays an animation once, with handlers for its events. Each handler is called once: for its event, or
    // at the end if the event didn't occur. The name "" stands for any event.
    void PlayWithEvents(const std::string& animation, Events events);
    void PlayFrames(int first, int last, bool loops, std::function<void()> ended = nullptr);
    void GoTo(int frame);  // shows that frame and stops
    bool IsPlaying() const { return playing_; }
    // Calls `arrange`, which gives nodes new places, e.g. when the window's size has changed. The nodes stay
    // as far away from their places as the animation has moved them.
    void Rearrange(const std::function<void()>& arrange);
    void SetSpeed(double speed) { speed_ = speed; }

    // The following types and functions build the timeline while a layout is read.
    enum Property { X, Y, ScaleXY, ScaleX, ScaleY, Rotation, Opacity, Visible, PropertyCount };
    // How the value changes from the last key to this one; Jump: all at once.
    enum class Ease { None, In, Out, InOut, Jump };
    struct Key {
        int frame;
        float value;
        Ease ease = Ease::None;
    };
    int FirstFreeFrame() const;
    void AddAnimation(const std::string& name, int first, int last) { animations_[name] = {first, last}; }
    void AddKey(const std::string& node, Property property, Key key);
    void AddEvent(int frame, const std::string& name) { events_.emplace(frame, name); }

  protected:
    NodePtr MakeEmptyCopy() const override { return New<Timeline>(); }
    void CopyFrom(const Node& other) override;
    void CleanedUp() override { playing_ = false; }

  private:
    struct Track {
        std::string name;
        std::array<std::vector<Key>, PropertyCount> keys;
        std::weak_ptr<Node> node;
        Vec2 position, scale;  // the node's place and scale without animation; keys are relative to them
    };
    std::optional<std::pair<int, int>> FramesOf(const std::string& animation) const;
    void Advance(double elapsed);
    void CallEventHandlers(const std::string* event);
    void ShowFrame(double frame);

    std::map<std::string, std::pair<int, int>> animations_;
    std::vector<Track> tracks_;
    std::multimap<int, std::string> events_;
    Events awaited_;
    std::function<void()> ended_;
    double frame_ = 0, speed_ = 1;
    int first_ = 0, last_ = 0;
    bool loops_ = false, playing_ = false;
};

}  // namespace engine
