// The node: everything on the screen, and the life of whatever is tied to it.
//
// A parent holds its children. Whoever else keeps a node keeps a weak_ptr, unless keeping it alive is the point.
// Operations begin with a capital and there are no public fields, so that members named by layouts hide nothing.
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

// Attached to a node, it gives data texts fields that the node's kind doesn't know: members bound by a layout, and what texts
// have set themselves.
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
    static int Count();  // nodes that exist; tests look for those that never go

    // Place. Positions are the anchor's place in the parent, whose origin is its lower left corner.
    void SetPosition(Vec2 position);
    void SetPosition(float x, float y) { SetPosition(Vec2{x, y}); }
    Vec2 Position() const { return position_; }
    void SetAnchor(Vec2 anchor);  // (0, 0) lower left, (1, 1) upper right of the own box
    Vec2 Anchor() const { return anchor_; }
    void SetSize(Size size);
    Size GetSize() const { return size_; }
    void SetScale(float scale) { SetScale(scale, scale); }
    void SetScale(float x, float y);  // negative mirrors
    float Scale() const { return scale_.x; }
    float ScaleX() const { return scale_.x; }
    float ScaleY() const { return scale_.y; }
    // What an effect adds for a moment: the screen shows it, but whoever measures, places or scales the node doesn't see it.
    void SetSwell(float x, float y);
    void SetSwell(float swell) { SetSwell(swell, swell); }
    Vec2 Swell() const { return swell_; }
    void SetRotation(float degrees);  // clockwise
    float Rotation() const { return rotation_; }

    // Keeps the node at a place relative to its parent (placement.h): applied now and whenever one of the two sizes changes.
    void Place(const Placement& placement);
    void ReplaceBy(const NodePtr& other);  // which stands here from now on: parent, order, placing rule
    void Arrange();  // all rules of this node and its children, again
    virtual bool ClipsTouches() const { return false; }  // children outside the own box take no touches

    // Look. A node's tint is its own; its opacity reaches its children only where it cascades.
    virtual void SetTint(Color color);  // the alpha part is left out
    Color Tint() const { return tint_; }
    void SetOpacity(uint8_t opacity);
    uint8_t Opacity() const { return opacity_; }
    void SetCascadeOpacity(bool on);
    uint8_t ShownOpacity() const;  // with all that cascades from above
    void SetVisible(bool visible);
    bool IsVisible() const { return visible_; }
    // The shader of this node and all below it, but for those with one of their own; null: the parent's. Programs live for
    // the whole run.
    void SetProgram(Program* program) { program_ = program, programReaches_ = true; }
    void SetOwnProgram(Program* program) { program_ = program, programReaches_ = false; }  // not of what others put into it
    Program* GetProgram() const { return program_; }
    Program* ProgramBelow() const { return programReaches_ || OwnsChildren() ? program_ : nullptr; }
    bool IsShown() const;  // itself and all above it are visible
    // When it came last, by the clock, itself or what it stands in: into the running scene, or out of hiding. What is hidden and shown
    // again within one frame has been there all the time.
    double CameAt() const;
    void ComeAnew();  // another thing shows in its place

    // Names. A view answers its view name to code that walks the tree; a child is found by its stored name.
    void SetName(std::string name) { name_ = std::move(name); }
    virtual std::string Name() const { return name_; }
    const std::string& StoredName() const { return name_; }
    void SetTag(int tag) { tag_ = tag; }
    int Tag() const { return tag_; }
    // Free text that a layout gives a node.
    void SetProperty(std::string text) { property_ = std::move(text); }
    const std::string& Property() const { return property_; }

    // Tree. Children are ordered by z, then by arrival; later ones are drawn over earlier ones.
    void AddChild(const NodePtr& child) { AddChild(child, child->z_); }
    void AddChild(const NodePtr& child, int z);
    void SetZ(int z);
    int Z() const { return z_; }
    Node* Parent() const { return parent_; }
    const std::vector<NodePtr>& Children() const { return children_; }
    // Without cleanup the node keeps its actions, handlers and timers and may be added again. A removed node lives
    // at least until the end of the frame.
    void RemoveFromParent(bool cleanup = true);
    void RemoveAllChildren(bool cleanup = true);
    void Reparent(Node& parent, int z);  // to another parent, without cleanup
    NodePtr ChildByTag(int tag) const;
    // By the whole name or by what a layout binds: "btGet" finds "#btGet@init" too.
    bool IsNamed(std::string_view name) const;
    NodePtr ChildByName(std::string_view name) const;
    NodePtr Find(std::string_view name);  // itself, then its whole tree, depth first
    template <class T>
    std::shared_ptr<T> Find(std::string_view name) {
        return std::dynamic_pointer_cast<T>(Find(name));
    }
    template <class T = Node>
    std::shared_ptr<T> Self() {
        return std::static_pointer_cast<T>(shared_from_this());
    }

    // Places. The world is the design area that the player sees, (0, 0) at its lower left.
    const Affine& ToParentTransform() const;
    Affine ToWorldTransform() const;
    Vec2 ToWorld(Vec2 point) const;
    Vec2 ToLocal(Vec2 world) const;
    Rect Box() const;       // the own box in the parent's space, without an effect's swell
    Rect WorldBox() const;  // the own box and those of all visible descendants, in the world
    bool Hits(Vec2 world) const;  // inside the own box; hidden nodes answer too

    // Life. Any number of handlers. Enter and exit: joins or leaves the running scene; these handlers stay.
    // Cleanup: the node's work ends; a parent's notice comes before its children's; these handlers run once and are
    // forgotten. A cleaned-up node may be used again (pools). Destructors fire nothing.
    void OnEnter(std::function<void()> handler);
    void OnExit(std::function<void()> handler);
    void OnCleanup(std::function<void()> handler);
    bool IsRunning() const { return running_; }
    void Cleanup();

    // Dead after the next cleanup: what is tied to the node's work checks it.
    std::weak_ptr<void> Life() const { return life_; }
    // A callback for replies, deferred calls and whatever else outlives the node's work: it does nothing once the node has
    // been cleaned up. It captures `this`, never a shared_ptr to the node that stores it.
    template <class F>
    auto Tied(F function) const {
        return [life = Life(), function = std::make_shared<F>(std::move(function))](auto&&... args)
        requires std::invocable<F&, decltype(args)...>
        {
            if (life.expired()) return;
            const auto call = function;  // the call may end what holds this callback
            (*call)(std::forward<decltype(args)>(args)...);
        };
    }

    // Work. One per-frame update for each node, run only on the running scene; a second one replaces the first.
    void SetUpdate(std::function<void(double elapsed)> update);
    void ClearUpdate() { SetUpdate(nullptr); }
    void Run(const std::shared_ptr<Action>& action, int tag = -1);
    void StopActions();
    void StopAction(int tag);
    void StopAction(const std::shared_ptr<Action>& action);
    bool IsActing(int tag) const;
    bool IsActing() const { return !actions_.empty(); }
    void Pause();  // holds this node's actions and update, not its children's
    void Resume();
    bool IsPaused() const { return paused_; }

    // Touch, in the order of the scene from the top. Listeners stay with the node and are asked while it is shown on
    // the running scene. The returned listener may be changed later, during a touch too.
    std::shared_ptr<TouchListener> ListenTouch(TouchListener listener);
    void ForgetTouches();
    const std::vector<std::shared_ptr<TouchListener>>* TouchListeners() const;  // null when there are none

    // State that a feature hangs on any node, found again by its type.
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

    // Drawing. Visit draws the node and its children in order; clippers and caches replace it.
    virtual void Visit(Renderer& renderer);
    virtual void Draw(Renderer&) {}

    // What data texts may read and call: name, position, size, isVisible and the like.
    script::Value ScriptGet(std::string_view name) override;
    void ScriptSet(std::string_view name, const script::Value& value) override;  // any field
    const script::Methods* ScriptMethods() const override;
    bool ScriptHoldsWeakly() const override { return true; }
    void ScriptHeldWeakly() override;
    std::string ScriptName() const override { return Name(); }

  protected:
    // For derived kinds of node; they run before the handlers.
    virtual void Entered() {}
    virtual void Exited() {}
    virtual void CleanedUp() {}
    virtual void Resized() {}
    virtual void ChildChanged() {}  // one came, went, changed its size or was shown or hidden
    virtual bool OwnsChildren() const { return false; }  // the kind makes its children itself: Clone leaves them out
    virtual NodePtr Blank() const;            // an empty node of the same kind, for Clone
    virtual void CopyFrom(const Node& other);  // own fields, not the children
    virtual void Cloned(const Node&) {}        // the children are copied too

  private:
    friend class Engine;
    friend class TouchDispatcher;
    friend class TransitionScene;
    void Enter();
    void Exit();
    void Insert(const NodePtr& child);
    void TakeOut(Node* child, bool cleanup);
    void Register();  // with the engine's list of nodes that work
    bool Work(double elapsed);  // update and actions of one frame; false when there is nothing left to do
    Affine TransformBy(Vec2 scale) const;
    void* FindAttachment(std::type_index type) const;
    void AddAttachment(std::type_index type, std::shared_ptr<void> value);
    void RemoveAttachment(std::type_index type);

    struct Handlers;
    struct ActionEntry {
        std::shared_ptr<Action> action;
        int tag;
    };

    Vec2 position_, anchor_{0.5f, 0.5f}, scale_{1, 1}, swell_{1, 1};
    Size size_;
    float rotation_ = 0;
    Color tint_;
    uint8_t opacity_ = 255;
    bool cascadeOpacity_ = false, visible_ = true, running_ = false, paused_ = false, registered_ = false;
    bool hasPlacement_ = false, arranging_ = false, programReaches_ = true;
    mutable bool transformOld_ = true;
    mutable Affine transform_;
    int z_ = 0, tag_ = -1;
    double came_ = 0;
    uint64_t hidden_ = 0;  // in which frame
    Program* program_ = nullptr;
    Node* parent_ = nullptr;
    std::vector<NodePtr> children_;
    std::vector<ActionEntry> actions_;
    std::string name_, property_;
    std::unique_ptr<Handlers> handlers_;  // made with the first handler, listener, update or attachment
    std::shared_ptr<void> life_;
};

}  // namespace engine
