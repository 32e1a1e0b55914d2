// The node: the base of everything on the screen. Handlers and callbacks can be tied to its lifetime.
//
// A parent owns its children. Other code keeps a weak_ptr to a node, unless it must keep the node
// alive. Methods begin with a capital and there are no public fields, so that members named after a
// layout's nodes never hide them.
#pragma once
#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "base/geometry.h"
#include "engine/affine.h"
#include "script/object.h"

namespace engine {

using base::Color;
using base::Rect;
using base::Size;
using base::Vec2;

class Action;
struct Placement;
class Node;
class Program;
class Renderer;
class Scene;
struct TouchListener;

using NodePtr = std::shared_ptr<Node>;

template <class T, class... Args>
std::shared_ptr<T> New(Args&&... args) {
    return std::make_shared<T>(std::forward<Args>(args)...);
}

// Fields of a node that its class doesn't have, for scripts in the data: members bound by a layout, and
// fields that scripts have set. Attached to the node.
struct ScriptFields {
    std::function<script::Value(std::string_view name)> get;
    script::Table own;
};

class Node : public script::Object {
  public:
    Node();
    ~Node() override;
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;
    static int Count();  // number of existing nodes, with which tests find leaked ones

    // Place. The position is that of the anchor in the parent, from the parent's lower left corner.
    void SetPosition(Vec2 position);
    void SetPosition(float x, float y) { SetPosition(Vec2{x, y}); }
    Vec2 Position() const { return position_; }
    void SetAnchor(Vec2 anchor);  // (0, 0) lower left, (1, 1) upper right of this node's box
    Vec2 Anchor() const { return anchor_; }
    void SetSize(Size size);
    Size GetSize() const { return size_; }
    void SetScale(float scale) { SetScale(scale, scale); }
    void SetScale(float x, float y);  // negative values mirror
    float Scale() const { return scale_.x; }
    float ScaleX() const { return scale_.x; }
    float ScaleY() const { return scale_.y; }
    // A temporary additional scale for effects. It shows on the screen, but code that measures, places or
    // scales the node doesn't see it.
    void SetEffectScale(float x, float y);
    void SetEffectScale(float swell) { SetEffectScale(swell, swell); }
    Vec2 EffectScale() const { return effectScale_; }
    void SetRotation(float degrees);  // clockwise
    float Rotation() const { return rotation_; }

    // Keeps the node at a place relative to its parent (placement.h): applied now and whenever one
    // of the two sizes changes.
    void Place(const Placement& placement);
    void ReplaceBy(const NodePtr& other);  // `other` takes over the parent, the order and the placement
    void ApplyPlacements();  // applies the placements of this node and its children again
    // true: children take no touches outside this node's box.
    virtual bool ClipsTouches() const { return false; }

    // Appearance. The tint applies to this node alone; the opacity also applies to its
    // children if it cascades.
    virtual void SetTint(Color color);  // ignores the alpha part
    Color Tint() const { return tint_; }
    void SetOpacity(uint8_t opacity);
    uint8_t Opacity() const { return opacity_; }
    void SetCascadeOpacity(bool on);
    uint8_t ShownOpacity() const;  // including the opacity that cascades from its ancestors
    void SetVisible(bool visible);
    bool IsVisible() const { return visible_; }
    // The shader of this node and its descendants, except for those with one of their own; null: the
    // parent's. Programs are never destroyed.
    void SetProgram(Program* program) { program_ = program, programReaches_ = true; }
    // Doesn't apply to children that other code has added.
    void SetOwnProgram(Program* program) { program_ = program, programReaches_ = false; }
    Program* GetProgram() const { return program_; }
    Program* ChildrenProgram() const { return programReaches_ || OwnsChildren() ? program_ : nullptr; }
    bool IsShown() const;  // this node and all its ancestors are visible
    // When the node last appeared, by TheClock().MonotonicTime(): when it or an ancestor entered the running
    // scene or was made visible. Hiding and showing it again within one frame doesn't count.
    double ShownSince() const;
    void MarkAsJustShown();  // counts as appearing now, because the node shows something else

    // Names. Name() of a view is its view name. A child is found by its stored name.
    void SetName(std::string name) { name_ = std::move(name); }
    virtual std::string Name() const { return name_; }
    const std::string& StoredName() const { return name_; }
    void SetTag(int tag) { tag_ = tag; }
    int Tag() const { return tag_; }
    // Free text that a layout assigns to a node.
    void SetProperty(std::string text) { property_ = std::move(text); }
    const std::string& Property() const { return property_; }

    // Tree. Children are ordered by z, then by the order in which they were added; later ones are
    // drawn over earlier ones.
    void AddChild(const NodePtr& child) { AddChild(child, child->z_); }
    void AddChild(const NodePtr& child, int z);
    void SetZ(int z);
    int Z() const { return z_; }
    Node* Parent() const { return parent_; }
    const std::vector<NodePtr>& Children() const { return children_; }
    // Removes the node from the tree. Without cleanup, it keeps its actions, handlers and timers and may be
    // added again. A removed node lives at least until the end of the frame.
    void RemoveFromParent(bool cleanup = true);
    void RemoveAllChildren(bool cleanup = true);
    void Reparent(Node& parent, int z);  // moves the node to another parent, without cleanup
    NodePtr ChildByTag(int tag) const;
    // Matches the whole name, or the member that a layout binds: "btGet" also finds "#btGet@init".
    bool IsNamed(std::string_view name) const;
    NodePtr ChildByName(std::string_view name) const;
    NodePtr Find(std::string_view name);  // this node, then its whole tree, depth first
    template <class T>
    std::shared_ptr<T> Find(std::string_view name) {
        return std::dynamic_pointer_cast<T>(Find(name));
    }
    template <class T = Node>
    std::shared_ptr<T> Self() {
        return std::static_pointer_cast<T>(shared_from_this());
    }

    // Coordinates. The world is the visible design area, with (0, 0) at its lower left.
    const Affine& ToParentTransform() const;
    Affine ToWorldTransform() const;
    Vec2 ToWorld(Vec2 point) const;
    Vec2 ToLocal(Vec2 world) const;
    Rect Box() const;  // this node's box in the parent's space, without the effect scale
    Rect WorldBox() const;  // the boxes of this node and all its visible descendants, in the world
    bool ContainsPoint(Vec2 world) const;  // whether the point is in this node's box; also for hidden nodes

    // Lifetime. Each event takes any number of handlers. Enter and exit handlers run whenever the node joins
    // or leaves the running scene. Cleanup handlers run once, when the node's work ends, and the parent's run
    // before its children's. A cleaned-up node may be used again (pools). Destructors call no handlers.
    void OnEnter(std::function<void()> handler);
    void OnExit(std::function<void()> handler);
    void OnCleanup(std::function<void()> handler);
    bool IsRunning() const { return running_; }
    void Cleanup();

    // A pointer that expires with the node's next cleanup. Callbacks that depend on the node check it.
    std::weak_ptr<void> LifeToken() const { return life_; }
    // A callback for replies, deferred calls and anything else that may outlive the node's work: it does
    // nothing once the node has been cleaned up, and returns an empty result. Capture `this` in it, never a
    // shared_ptr to the node that stores it.
    template <class F>
    auto WeakCallback(F function) const {
        return [life = LifeToken(), function = std::make_shared<F>(std::move(function))](auto&&... args)
        requires std::invocable<F&, decltype(args)...>
        {
            if (life.expired()) return std::invoke_result_t<F&, decltype(args)...>();
            const auto call = function;  // the call may destroy the owner of this callback
            return (*call)(std::forward<decltype(args)>(args)...);
        };
    }

    // Work. One per-frame update for each node, run only on the running scene; a
    // second one replaces the first.
    void SetUpdate(std::function<void(double elapsed)> update);
    void ClearUpdate() { SetUpdate(nullptr); }
    void Run(const std::shared_ptr<Action>& action, int tag = -1);
    void StopActions();
    void StopAction(int tag);
    void StopAction(const std::shared_ptr<Action>& action);
    bool IsRunningAction(int tag) const;
    bool IsRunningAction() const { return !actions_.empty(); }
    void Pause();  // pauses this node's actions and update, not its children's
    void Resume();
    bool IsPaused() const { return paused_; }

    // Touch. The listeners of the topmost node are called first, and only while their node is
    // shown on the running scene. They stay with the node. The returned listener may be changed
    // later, even during a touch.
    std::shared_ptr<TouchListener> ListenTouch(TouchListener listener);
    void ForgetTouches();
    const std::vector<std::shared_ptr<TouchListener>>* TouchListeners() const;  // null when there are none

    // State that a feature stores on any node: one object of each type.
    template <class T>
    T& Attach() {
        if (void* found = FindAttachment(typeid(T))) return *static_cast<T*>(found);
        auto made = std::make_shared<T>();
        AddAttachment(typeid(T), made);
        return *made;
    }
    template <class T>
    T* Attached() const {
        return static_cast<T*>(FindAttachment(typeid(T)));
    }
    template <class T>
    void Detach() {
        RemoveAttachment(typeid(T));
    }

    // A copy with all children, without handlers, actions and attachments.
    NodePtr Clone() const;

    // Drawing. Visit draws the node and its children in order; clipping and caching nodes override it.
    virtual void Visit(Renderer& renderer);
    virtual void Draw(Renderer&) {}

    // What scripts in the data may read and call: name, position, size, isVisible and the like.
    script::Value ScriptGet(std::string_view name) override;
    void ScriptSet(std::string_view name, const script::Value& value) override;  // sets any field
    const script::Methods* ScriptMethods() const override;
    bool IsHeldWeaklyByScripts() const override { return true; }
    void OnHeldWeaklyByScript() override;
    std::string ScriptName() const override { return Name(); }

  protected:
    // Events of the node, for derived classes. These functions run before the handlers of the same event.
    virtual void Entered() {}
    virtual void Exited() {}
    virtual void CleanedUp() {}
    virtual void Resized() {}
    virtual void ChildChanged() {}  // a child was added, removed, resized, shown or hidden
    // true: the node creates its children itself, and Clone doesn't copy them.
    virtual bool OwnsChildren() const { return false; }
    virtual NodePtr MakeEmptyCopy() const;  // an empty node of the same kind, for Clone
    virtual void CopyFrom(const Node& other);  // copies the fields of this class, not the children
    virtual void Cloned(const Node&) {}  // called after the children were copied

  private:
    friend class Engine;
    friend class TouchDispatcher;
    friend class TransitionScene;
    void Enter();
    void Exit();
    void Insert(const NodePtr& child);
    void RemoveChild(Node* child, bool cleanup);
    void RegisterForUpdates();  // adds the node to the engine's list of nodes that have actions or an update
    // Update and actions of one frame; false when there is nothing left to do.
    bool UpdateForFrame(double elapsed);
    Affine TransformWithScale(Vec2 scale) const;
    void* FindAttachment(std::type_index type) const;
    void AddAttachment(std::type_index type, std::shared_ptr<void> value);
    void RemoveAttachment(std::type_index type);

    struct Handlers;
    struct ActionEntry {
        std::shared_ptr<Action> action;
        int tag;
    };

    Vec2 position_, anchor_{0.5f, 0.5f}, scale_{1, 1}, effectScale_{1, 1};
    Size size_;
    float rotation_ = 0;
    Color tint_;
    uint8_t opacity_ = 255;
    bool cascadeOpacity_ = false, visible_ = true, running_ = false, paused_ = false, registered_ = false;
    bool hasPlacement_ = false, arranging_ = false, programReaches_ = true;
    mutable bool transformOld_ = true;
    mutable Affine transform_;
    int z_ = 0, tag_ = -1;
    double shownSince_ = 0;
    uint64_t hidden_ = 0;  // number of the frame in which it was hidden
    Program* program_ = nullptr;
    Node* parent_ = nullptr;
    std::vector<NodePtr> children_;
    std::vector<ActionEntry> actions_;
    std::string name_, property_;
    std::unique_ptr<Handlers> handlers_;  // created with the first handler, listener, update or attachment
    std::shared_ptr<void> life_;
};

}  // namespace engine
