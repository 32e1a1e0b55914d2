// Touches, the mouse wheel and keys. The mouse acts as one finger.
//
// Listeners are called in this order: fixed priorities below 0 (lowest first), the scene's nodes from the
// front to the back, fixed priorities above 0. Widgets listen like other nodes of the scene.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/geometry.h"

namespace engine {

class Node;

struct Touch {
    int id = 0;
    base::Vec2 position, previous, start;  // in the world
    float reach = 0;                       // greatest distance from its start so far
    std::weak_ptr<Node> target;            // the node of the first listener in the scene that claimed it
    // Cancelled by the system or by another listener: what it began has no effect.
    bool isLost = false;

    void MoveTo(base::Vec2 place);
};

// Gets the events of any number of touches, one touch at a time. `began` returns whether the listener claims
// the touch. If it doesn't, the listener gets no more events of this touch. If it does, and `swallow` is
// true, the listeners behind don't get the touch. `swallow` may change during the touch. `ended` may return
// true to stop the touch for the listeners behind even if `swallow` is false.
struct TouchListener {
    // What the listener does with the mouse wheel, and with a drag that began on a button in front of it.
    // Neither of them presses anything.
    enum class DragPolicy {
        Passes,  // both go on to the nodes behind
        Moves,  // for a map: the drag pans it, and the wheel acts like two fingers around the pointer
        Stops,  // for a cover: the nodes behind get neither
    };
    std::function<bool(const Touch&)> began;
    std::function<void(const Touch&)> moved;
    std::function<bool(const Touch&)> ended;
    std::function<void(const Touch&)> cancelled;  // a cancelled touch never calls `ended`
    bool swallow = true;
    bool enabled = true;
    DragPolicy dragPolicy = DragPolicy::Passes;
    // `notches` is above 0 for upwards; returns true to take the event.
    std::function<bool(base::Vec2 place, float notches)> wheel;
};

// Gets every touch that no listener before it has swallowed. It never claims or swallows touches.
struct MultiTouchListener {
    std::function<void(const Touch&)> began, moved, ended, cancelled;
};

class TouchDispatcher {
  public:
    TouchDispatcher();
    ~TouchDispatcher();

    // The listener is active while the caller keeps the returned object. The priority must not be 0.
    [[nodiscard]] std::shared_ptr<TouchListener> ListenWithPriority(int priority, TouchListener listener);
    [[nodiscard]] std::shared_ptr<MultiTouchListener> ListenWithPriority(int priority,
                                                                         MultiTouchListener listener);

    // Switches all touches and keys on or off. Switching them off cancels the current touches, and their
    // later events are ignored.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return enabled_; }
    // Called for a touch that begins while touches are off.
    std::function<void(base::Vec2 place)> onBlockedTouch;

    // Wraps every call of a touch or click handler, to measure it. The wrapper must call `handler`.
    std::function<void(const char* name, const std::function<void()>& handler)> wrap;

    // Input from the window or from a test, in world coordinates.
    void Began(int id, base::Vec2 position);
    void Moved(int id, base::Vec2 position);
    void Ended(int id, base::Vec2 position);
    void Cancelled(int id);
    void CancelAll();
    // Gives the touch to this listener alone, e.g. to a list that begins to scroll. It is
    // cancelled for all others.
    void GrabTouch(int id, const std::shared_ptr<TouchListener>& listener);
    // Gives the touch, from its start, to the next node behind the listener that reacts to drags. Called by
    // listeners that take only taps, when the finger drags.
    void PassTouchOn(int id, const std::shared_ptr<TouchListener>& listener);
    void DispatchWheel(base::Vec2 place, float notches);

    // Keys by name ("back", "return", "a", "f1", "ctrl+shift+left"). The newest handler is called first, then
    // the others until one returns true.
    using KeyHandler = std::function<bool(const std::string& key)>;
    [[nodiscard]] std::shared_ptr<KeyHandler> ListenKeys(KeyHandler handler);
    bool DispatchKey(const std::string& key);

    // Called with typed text; set by the widget that has the focus. `textComposed` gets the unfinished
    // text of an input method.
    std::function<void(const std::string& text)> textInput, textComposed;
    base::Rect textPlace;  // the place of the text cursor, where the system shows suggestions

  private:
    struct TouchCandidate;
    struct ActiveTouch;
    struct FixedListener;
    std::vector<TouchCandidate> ListenersInOrder() const;
    void Deliver(ActiveTouch& live, int phase);
    void Call(const std::function<void()>& handler);

    std::vector<FixedListener> fixed_;  // by priority, then by arrival
    std::map<int, ActiveTouch> live_;
    std::vector<std::weak_ptr<KeyHandler>> keys_;
    bool enabled_ = true;
};

}  // namespace engine
