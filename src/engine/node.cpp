#include "engine/node.h"

#include "base/callback.h"
#include "base/clock.h"
#include "base/log.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/placement.h"
#include "engine/renderer.h"
#include "engine/touch.h"
#include "script/colors.h"
#include "script/points.h"

namespace engine {

struct Node::Handlers {
    std::vector<base::Callback<void()>> enter, exit, cleanup;
    base::Callback<void(double)> update;
    std::vector<std::shared_ptr<TouchListener>> touch;
    std::vector<std::pair<std::type_index, std::shared_ptr<void>>> attachments;
};

namespace {

void CallAll(const char* what, const std::vector<base::Callback<void()>>& handlers) {
    for (size_t i = 0; i < handlers.size(); ++i) base::RunGuarded(what, base::Callback(handlers[i]));
}

}  // namespace

static int nodeCount = 0;
int Node::Count() { return nodeCount; }

Node::Node() : life_(std::make_shared<char>()) { ++nodeCount; }

Node::~Node() {
    --nodeCount;
    for (const NodePtr& child : children_) child->parent_ = nullptr;
}

// ---- place

void Node::SetPosition(Vec2 position) {
    position_ = position;
    transformOld_ = true;
}
void Node::SetAnchor(Vec2 anchor) {
    anchor_ = anchor;
    transformOld_ = true;
}
void Node::SetSize(Size size) {
    if (size == size_) return;
    size_ = size;
    transformOld_ = true;
    Resized();
    ApplyPlacements();
    if (parent_) parent_->ChildChanged();
}

void Node::Place(const Placement& placement) {
    Attach<Placement>() = placement;
    hasPlacement_ = true;
    if (parent_) placement.Apply(*this, *parent_);
}

void Node::ReplaceBy(const NodePtr& other) {
    if (!parent_) throw std::logic_error("node " + Name() + " has no parent");
    Node& parent = *parent_;
    auto& siblings = parent.children_;
    auto place =
        std::find_if(siblings.begin(), siblings.end(), [this](const NodePtr& n) { return n.get() == this; }) -
        siblings.begin();
    if (hasPlacement_) other->Place(*Attached<Placement>());
    RemoveFromParent();
    parent.AddChild(other, z_);
    auto now = std::find(siblings.begin(), siblings.end(), other);
    if (place < now - siblings.begin()) std::rotate(siblings.begin() + place, now, now + 1);
    parent.ChildChanged();
}

void Node::ApplyPlacements() {
    if (arranging_) return;  // called by the placement below; the children are placed after it anyway
    arranging_ = true;
    if (hasPlacement_ && parent_) Attached<Placement>()->Apply(*this, *parent_);
    for (const NodePtr& child : children_)
        if (child->hasPlacement_) child->Attached<Placement>()->Apply(*child, *this);
    arranging_ = false;
}
void Node::SetScale(float x, float y) {
    scale_ = {x, y};
    transformOld_ = true;
}
void Node::SetEffectScale(float x, float y) {
    effectScale_ = {x, y};
    transformOld_ = true;
}
void Node::SetRotation(float degrees) {
    rotation_ = degrees;
    transformOld_ = true;
}

Affine Node::TransformWithScale(Vec2 scale) const {
    float cosine = 1, sine = 0;
    if (rotation_ != 0) {
        float angle = -rotation_ * static_cast<float>(M_PI / 180);
        cosine = std::cos(angle);
        sine = std::sin(angle);
    }
    Affine transform{cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, 0, 0};
    Vec2 origin = transform * Vec2{anchor_.x * size_.width, anchor_.y * size_.height};
    transform.tx = position_.x - origin.x;
    transform.ty = position_.y - origin.y;
    return transform;
}

const Affine& Node::ToParentTransform() const {
    if (std::exchange(transformOld_, false))
        transform_ = TransformWithScale({scale_.x * effectScale_.x, scale_.y * effectScale_.y});
    return transform_;
}

Affine Node::ToWorldTransform() const {
    Affine transform = ToParentTransform();
    for (const Node* node = parent_; node; node = node->parent_)
        transform = node->ToParentTransform() * transform;
    return transform;
}

Vec2 Node::ToWorld(Vec2 point) const { return ToWorldTransform() * point; }
Vec2 Node::ToLocal(Vec2 world) const { return ToWorldTransform().Inverse() * world; }
Rect Node::Box() const {
    const Rect own{0, 0, size_.width, size_.height};
    return effectScale_ == Vec2{1, 1} ? ToParentTransform() * own : TransformWithScale(scale_) * own;
}

Rect Node::WorldBox() const {
    Rect box = ToWorldTransform() * Rect{0, 0, size_.width, size_.height};
    for (const NodePtr& child : children_) {
        if (!child->visible_) continue;
        Rect inner = child->WorldBox();
        bool empty = inner.width <= 0 && inner.height <= 0;
        if (!empty) box = box.width <= 0 && box.height <= 0 ? inner : box.Union(inner);
    }
    return box;
}

bool Node::ContainsPoint(Vec2 world) const {
    Affine transform = ToWorldTransform();
    if (transform.a * transform.d == transform.b * transform.c) return false;
    return Rect{0, 0, size_.width, size_.height}.Contains(transform.Inverse() * world);
}

// ---- appearance

void Node::SetTint(Color color) { tint_ = {color.r, color.g, color.b, 255}; }
void Node::SetOpacity(uint8_t opacity) { opacity_ = opacity; }
void Node::SetCascadeOpacity(bool on) { cascadeOpacity_ = on; }

uint8_t Node::ShownOpacity() const {
    int opacity = opacity_;
    for (const Node* node = parent_; node && node->cascadeOpacity_; node = node->parent_)
        opacity = opacity * node->opacity_ / 255;
    return static_cast<uint8_t>(opacity);
}

void Node::SetVisible(bool visible) {
    if (visible == visible_) return;
    visible_ = visible;
    const uint64_t frame = TheEngine().FrameCount();
    if (!visible)
        hidden_ = frame;
    else if (hidden_ != frame)
        shownSince_ = base::TheClock().MonotonicTime();
    if (parent_) parent_->ChildChanged();
}

bool Node::IsShown() const {
    for (const Node* node = this; node; node = node->parent_)
        if (!node->visible_) return false;
    return true;
}

double Node::ShownSince() const {
    return parent_ ? std::max(shownSince_, parent_->ShownSince()) : shownSince_;
}
void Node::MarkAsJustShown() { shownSince_ = base::TheClock().MonotonicTime(); }

// ---- tree

void Node::AddChild(const NodePtr& child, int z) {
    if (child->parent_) throw std::logic_error("node " + child->Name() + " already has a parent");
    for (const Node* node = this; node; node = node->parent_)
        if (node == child.get()) throw std::logic_error("node " + child->Name() + " is added below itself");
    child->z_ = z;
    child->parent_ = this;
    Insert(child);
    if (child->hasPlacement_) child->Attached<Placement>()->Apply(*child, *this);
    ChildChanged();
    if (running_) child->Enter();
}

void Node::Insert(const NodePtr& child) {
    auto place = std::upper_bound(children_.begin(), children_.end(), child->z_,
                                  [](int z, const NodePtr& other) { return z < other->z_; });
    children_.insert(place, child);
}

void Node::SetZ(int z) {
    if (z == z_ || !parent_) {
        z_ = z;
        return;
    }
    auto& siblings = parent_->children_;
    auto own = std::lower_bound(siblings.begin(), siblings.end(), z_,
                                [](const NodePtr& node, int value) { return node->z_ < value; });
    while (own->get() != this) ++own;
    auto behind = [](int value, const NodePtr& node) { return value < node->z_; };
    if (z > z_)
        std::rotate(own, own + 1, std::upper_bound(own + 1, siblings.end(), z, behind));
    else
        std::rotate(std::upper_bound(siblings.begin(), own, z, behind), own, own + 1);
    z_ = z;
}

void Node::RemoveChild(Node* child, bool cleanup) {
    auto place = std::find_if(children_.begin(), children_.end(),
                              [child](const NodePtr& n) { return n.get() == child; });
    if (place == children_.end()) return;
    NodePtr kept = *place;
    TheEngine().KeepAliveForFrame(kept);
    if (child->running_) child->Exit();
    if (cleanup) child->Cleanup();
    // The handlers may have changed the list, or moved the child elsewhere.
    if (child->parent_ != this) return;
    std::erase(children_, kept);
    child->parent_ = nullptr;
    ChildChanged();
}

void Node::RemoveFromParent(bool cleanup) {
    if (parent_) parent_->RemoveChild(this, cleanup);
}

void Node::RemoveAllChildren(bool cleanup) {
    for (const NodePtr& child : std::vector(children_)) RemoveChild(child.get(), cleanup);
}

void Node::Reparent(Node& parent, int z) {
    NodePtr self = Self();
    RemoveFromParent(false);
    parent.AddChild(self, z);
}

NodePtr Node::ChildByTag(int tag) const {
    for (const NodePtr& child : children_)
        if (child->tag_ == tag) return child;
    return nullptr;
}

NodePtr Node::ChildByName(std::string_view name) const {
    for (const NodePtr& child : children_)
        if (child->IsNamed(name)) return child;
    return nullptr;
}

bool Node::IsNamed(std::string_view name) const {
    if (name_.empty() || name_[0] != '#') return name_ == name;
    std::string_view own = name_;
    if (own == name) return true;
    own.remove_prefix(1);
    return own.substr(0, own.find_first_of("#@$")) == name;
}

NodePtr Node::Find(std::string_view name) {
    if (IsNamed(name) || Name() == name) return Self();
    for (const NodePtr& child : children_)
        if (NodePtr found = child->Find(name)) return found;
    return nullptr;
}

// ---- lifetime

void Node::OnEnter(std::function<void()> handler) {
    if (!handlers_) handlers_ = std::make_unique<Handlers>();
    handlers_->enter.push_back(std::move(handler));
}
void Node::OnExit(std::function<void()> handler) {
    if (!handlers_) handlers_ = std::make_unique<Handlers>();
    handlers_->exit.push_back(std::move(handler));
}
void Node::OnCleanup(std::function<void()> handler) {
    if (!handlers_) handlers_ = std::make_unique<Handlers>();
    handlers_->cleanup.push_back(std::move(handler));
}

void Node::Enter() {
    if (running_) return;
    running_ = true;
    shownSince_ = base::TheClock().MonotonicTime();
    RegisterForUpdates();
    Entered();
    if (handlers_) CallAll("enter", handlers_->enter);
    for (const NodePtr& child : std::vector(children_))
        if (running_ && child->parent_ == this) child->Enter();
}

void Node::Exit() {
    if (!running_) return;
    running_ = false;
    Exited();
    if (handlers_) CallAll("exit", handlers_->exit);
    for (const NodePtr& child : std::vector(children_))
        if (!running_ && child->parent_ == this) child->Exit();
}

void Node::Cleanup() {
    actions_.clear();
    SetEffectScale(1);
    life_ = std::make_shared<char>();
    CleanedUp();
    if (handlers_) {
        handlers_->update = nullptr;
        CallAll("cleanup", std::exchange(handlers_->cleanup, {}));
    }
    for (const NodePtr& child : std::vector(children_)) child->Cleanup();
}

// ---- actions and updates

void Node::SetUpdate(std::function<void(double)> update) {
    if (!handlers_) handlers_ = std::make_unique<Handlers>();
    handlers_->update = std::move(update);
    RegisterForUpdates();
}

void Node::Run(const ActionPtr& action, int tag) {
    action->Rewind();
    actions_.push_back({action, tag});
    RegisterForUpdates();
}

void Node::RegisterForUpdates() {
    if (registered_ || !running_ || (actions_.empty() && !(handlers_ && handlers_->update))) return;
    registered_ = true;
    TheEngine().workers_.push_back(weak_from_this().lock() ? std::weak_ptr<Node>(Self())
                                                           : std::weak_ptr<Node>());
}

bool Node::UpdateForFrame(double elapsed) {
    if (running_ && !paused_) {
        if (handlers_ && handlers_->update) base::RunGuarded("update", [&] { handlers_->update(elapsed); });
        // Works on a copy, because an action may stop others, including itself, or add new ones. These
        // start in the next frame.
        std::vector<ActionPtr> actions;
        for (const ActionEntry& entry : actions_) actions.push_back(entry.action);
        for (const ActionPtr& action : actions) {
            auto same = [&](const ActionEntry& entry) { return entry.action == action; };
            if (std::none_of(actions_.begin(), actions_.end(), same)) continue;
            bool ended = true;
            base::RunGuarded("action", [&] { ended = action->Advance(*this, elapsed) >= 0; });
            if (ended) {
                auto place = std::find_if(actions_.begin(), actions_.end(), same);
                if (place != actions_.end()) actions_.erase(place);
            }
        }
    }
    registered_ = running_ && (!actions_.empty() || (handlers_ && handlers_->update));
    return registered_;
}

void Node::StopActions() { actions_.clear(); }
void Node::StopAction(int tag) {
    std::erase_if(actions_, [tag](const ActionEntry& entry) { return entry.tag == tag; });
}
void Node::StopAction(const ActionPtr& action) {
    std::erase_if(actions_, [&](const ActionEntry& entry) { return entry.action == action; });
}
bool Node::IsRunningAction(int tag) const {
    return std::any_of(actions_.begin(), actions_.end(),
                       [tag](const ActionEntry& entry) { return entry.tag == tag; });
}
void Node::Pause() { paused_ = true; }
void Node::Resume() { paused_ = false; }

// ---- touch

std::shared_ptr<TouchListener> Node::ListenTouch(TouchListener listener) {
    if (!handlers_) handlers_ = std::make_unique<Handlers>();
    return handlers_->touch.emplace_back(std::make_shared<TouchListener>(std::move(listener)));
}
void Node::ForgetTouches() {
    if (handlers_) handlers_->touch.clear();
}
const std::vector<std::shared_ptr<TouchListener>>* Node::TouchListeners() const {
    return handlers_ && !handlers_->touch.empty() ? &handlers_->touch : nullptr;
}

// ---- attachments

void* Node::FindAttachment(std::type_index type) const {
    if (handlers_)
        for (const auto& [key, value] : handlers_->attachments)
            if (key == type) return value.get();
    return nullptr;
}
void Node::AddAttachment(std::type_index type, std::shared_ptr<void> value) {
    if (!handlers_) handlers_ = std::make_unique<Handlers>();
    handlers_->attachments.emplace_back(type, std::move(value));
}
void Node::RemoveAttachment(std::type_index type) {
    if (handlers_)
        std::erase_if(handlers_->attachments, [&](const auto& entry) { return entry.first == type; });
}

// ---- copies

NodePtr Node::MakeEmptyCopy() const { return New<Node>(); }

void Node::CopyFrom(const Node& other) {
    position_ = other.position_;
    anchor_ = other.anchor_;
    scale_ = other.scale_;
    size_ = other.size_;
    rotation_ = other.rotation_;
    tint_ = other.tint_;
    program_ = other.program_;
    programReaches_ = other.programReaches_;
    opacity_ = other.opacity_;
    cascadeOpacity_ = other.cascadeOpacity_;
    visible_ = other.visible_;
    z_ = other.z_;
    tag_ = other.tag_;
    name_ = other.name_;
    property_ = other.property_;
    transformOld_ = true;
    if (other.hasPlacement_) Place(*other.Attached<Placement>());
}

NodePtr Node::Clone() const {
    NodePtr copy = MakeEmptyCopy();
    copy->CopyFrom(*this);
    if (OwnsChildren()) return copy;
    for (const NodePtr& child : children_) copy->AddChild(child->Clone());
    copy->Cloned(*this);
    return copy;
}

// ---- drawing

void Node::Visit(Renderer& renderer) {
    if (!visible_) return;
    Renderer::State former = renderer.state;
    renderer.state.transform = former.transform * ToParentTransform();
    int opacity = former.cascade ? former.opacity * opacity_ / 255 : opacity_;
    renderer.state.opacity = static_cast<uint8_t>(opacity);
    renderer.state.cascade = cascadeOpacity_;
    Program* const below = ChildrenProgram() ? program_ : former.program;
    renderer.state.program = below;
    auto child = children_.begin();
    for (; child != children_.end() && (*child)->z_ < 0; ++child) (*child)->Visit(renderer);
    renderer.state.program = program_ ? program_ : below;
    Draw(renderer);
    renderer.state.program = below;
    for (; child != children_.end(); ++child) (*child)->Visit(renderer);
    renderer.state = former;
}

// ---- scripts in the data

script::Value Node::ScriptGet(std::string_view name) {
    if (auto* fields = Attached<ScriptFields>()) {
        script::Value value = fields->own[name];
        if (value.IsNil() && fields->get) value = fields->get(name);
        if (!value.IsNil()) return value;
    }
    return Object::ScriptGet(name);
}

void Node::ScriptSet(std::string_view name, const script::Value& value) {
    const script::Member* member = FindMember(name);
    if (member && member->isField) return Object::ScriptSet(name, value);
    script::Table& own = Attach<ScriptFields>().own;
    if (!own) own = script::Table::New();
    own.Set(name, value);
}

void Node::OnHeldWeaklyByScript() {
    if (!parent_) TheEngine().KeepAliveForFrame(Self());
}

const script::Methods* Node::ScriptMethods() const {
    using script::Args;
    using script::Object;
    using script::Value;
    static constexpr auto node = [](Object& object) -> Node& { return dynamic_cast<Node&>(object); };
    static const script::Methods methods{
        {"isVisible", [](Object& o, Args) { return Value(node(o).IsVisible()); }},
        {"setVisible", [](Object& o, Args a) { return node(o).SetVisible(a[0].IsTrue()), Value(); }},
        {"getName", [](Object& o, Args) { return Value(node(o).Name()); }},
        {"getTag", [](Object& o, Args) { return Value(node(o).Tag()); }},
        {"getPositionX", [](Object& o, Args) { return Value(node(o).Position().x); }},
        {"getPositionY", [](Object& o, Args) { return Value(node(o).Position().y); }},
        {"getParent",
         [](Object& o, Args) { return node(o).Parent() ? Value(node(o).Parent()->Self()) : Value(); }},
        {"getChildByName", [](Object& o, Args a) { return Value(node(o).ChildByName(a[0].RawText())); }},
        {"isRunning", [](Object& o, Args) { return Value(node(o).IsRunning()); }},
        {"addChild",
         [](Object& o, Args a) {
             const NodePtr child = script::Argument<Node>(a, 0).Self();
             node(o).AddChild(child, static_cast<int>(a[1].Int(child->Z())));
         }},
        {"removeFromParent", [](Object& o, Args) { node(o).RemoveFromParent(); }},
        {"setPosition",
         [](Object& o, Args a) {
             node(o).SetPosition(a[1].IsNil()
                                     ? script::ReadPoint(a[0].AsTable())
                                     : Vec2(script::Argument<float>(a, 0), script::Argument<float>(a, 1)));
         }},
        {"setOpacity",
         [](Object& o, Args a) {
             node(o).SetOpacity(static_cast<uint8_t>(std::clamp<int64_t>(a[0].Int(), 0, 255)));
         }},
        {"setScale",
         [](Object& o, Args a) {
             const auto x = script::Argument<float>(a, 0);
             node(o).SetScale(x, a[1].IsNil() ? x : script::Argument<float>(a, 1));
         }},
        {"setRotation", [](Object& o, Args a) { node(o).SetRotation(script::Argument<float>(a, 0)); }},
        {"setColor", [](Object& o, Args a) { node(o).SetTint(script::ReadColor(a[0].ReadTable())); }},
        {"getContentSize",
         [](Object& o, Args) {
             return script::Table::New(
                 {{"width", node(o).GetSize().width}, {"height", node(o).GetSize().height}});
         }},
    };
    return &methods;
}

}  // namespace engine
