// Touches, the wheel and keys. The mouse stands in for one finger.
//
// Order of asking: fixed priorities below 0 (lowest first), the scene from the top, fixed priorities above 0.
// Widgets are asked in the same order as the scene's listeners.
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
    float reach = 0;                       // how far from its start it has been at most
    std::weak_ptr<Node> target;            // the first in the scene that claimed it
    bool isLost = false;                   // the system or somebody else took it away: what it began changes nothing

    void MoveTo(base::Vec2 place);
};

// Follows one touch at a time each, any number of them. `began` answers whether the listener claims the touch; without
// a claim it hears nothing more of it. A claimed touch that is swallowed goes no further; `swallow` may change during
// the touch. `ended` may answer true to stop the event for those behind it although the touch isn't swallowed.
struct TouchListener {
    // What a drag that began on a button above does here, and a turn of the wheel: neither presses anything.
    enum class Beneath {
        Passes,  // on to what lies further back
        Moves,   // a map: the drag pans it, the wheel is two fingers around the pointer
        Stops,   // a cover
    };
    std::function<bool(const Touch&)> began;
    std::function<void(const Touch&)> moved;
    std::function<bool(const Touch&)> ended;
    std::function<void(const Touch&)> cancelled;  // without one, `ended` isn't called instead
    bool swallow = true;
    bool enabled = true;
    Beneath beneath = Beneath::Passes;
    std::function<bool(base::Vec2 place, float notches)> wheel;  // upwards above 0; true: taken
};

// Hears every touch that no listener before it swallowed; it never claims or swallows.
struct MultiTouchListener {
    std::function<void(const Touch&)> began, moved, ended, cancelled;
};

class TouchDispatcher {
  public:
    TouchDispatcher();
    ~TouchDispatcher();

    // Kept while the caller holds the returned listener. The priority is not 0.
    std::shared_ptr<TouchListener> ListenFixed(int priority, TouchListener listener);
    std::shared_ptr<MultiTouchListener> ListenFixed(int priority, MultiTouchListener listener);

    // One switch for all delivery. Touches alive when it goes off are cancelled; their later events reach nobody.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return enabled_; }
    std::function<void(base::Vec2 place)> unheard;  // told of a touch that begins meanwhile

    // Wraps every handler call, and what a tap does, to measure it. The wrapper must call what it is given.
    std::function<void(const char* name, const std::function<void()>& handler)> wrap;

    // Input, in the world's points: from the window or from a test.
    void Began(int id, base::Vec2 position);
    void Moved(int id, base::Vec2 position);
    void Ended(int id, base::Vec2 position);
    void Cancelled(int id);
    void CancelAll();
    // The listener keeps the touch for itself; all others lose it (a list that begins to scroll).
    void Keep(int id, const std::shared_ptr<TouchListener>& listener);
    // The listener takes only taps and the finger drags: what is to be moved beneath gets the touch from its start.
    void PassOn(int id, const std::shared_ptr<TouchListener>& listener);
    void Wheel(base::Vec2 place, float notches);

    // Keys by name ("back", "return", "a", "f1", "ctrl+shift+left"). Handlers are asked newest first until one answers true.
    using KeyHandler = std::function<bool(const std::string& key)>;
    std::shared_ptr<KeyHandler> ListenKeys(KeyHandler handler);
    bool KeyPressed(const std::string& key);

    // Typed text goes to the one widget that has the focus, before it what an input method is still putting together.
    std::function<void(const std::string& text)> textInput, textComposed;
    base::Rect textPlace;  // of its cursor, where suggestions are shown

  private:
    struct Claim;
    struct Live;
    struct Fixed;
    std::vector<Claim> Order() const;
    void Deliver(Live& live, int phase);
    void Call(const std::function<void()>& handler);

    std::vector<Fixed> fixed_;  // by priority, then by arrival
    std::map<int, Live> live_;
    std::vector<std::weak_ptr<KeyHandler>> keys_;
    bool enabled_ = true;
};

}  // namespace engine
