#include "packages/mvc/scope.h"

#include "base/format.h"
#include "engine/button.h"

using engine::NodePtr;

namespace {

[[noreturn]] void ThrowForDuplicate(const std::string& name, const engine::Node& node,
                                    const engine::Node* other) {
    throw std::runtime_error(base::Format("bind node find duplicate name %s at node %s and %s", name,
                                          node.StoredName(), other ? other->StoredName() : ""));
}

}  // namespace

Scope::Scope() = default;
Scope::~Scope() { DetachFromElement(); }

// Removes the reference to this scope from the element's node, because the node may outlive the scope.
void Scope::DetachFromElement() {
    if (auto* fields = held_ ? held_->Attached<engine::ScriptFields>() : nullptr) fields->get = nullptr;
}

void Scope::SetRoot(engine::Node& root) {
    root_ = &root;
    root.Attach<engine::ScriptFields>().get = [this](std::string_view name) { return ReadMember(name); };
}

void Scope::Bind(const std::string& name, const NodePtr& node) {
    if (NodePtr other = BoundNode(name)) ThrowForDuplicate(name, *node, other.get());
    Rebind(name, node);
}

void Scope::Rebind(const std::string& name, const NodePtr& node) {
    for (MemberBase* member : members_) {
        if (name != member->name_ || !member->isKind_(*node)) continue;
        member->node_ = node;
        return;
    }
    others_[name] = node;
}

MemberListBase& Scope::List(const std::string& name) {
    for (MemberListBase* list : lists_)
        if (list->name_ == name) return *list;
    struct UndeclaredList : MemberListBase {
        UndeclaredList(Scope& scope, std::string name)
            : MemberListBase(scope, std::move(name),
                             {MakeElementScope<engine::Node>, IsNodeKind<engine::Node>, MakeElementNode}) {}
    };
    otherLists_.push_back(std::make_unique<UndeclaredList>(*this, name));
    return *lists_.back();
}

Scope& Scope::BindElement(const std::string& listName, int number, const NodePtr& node) {
    MemberListBase& list = List(listName);
    std::unique_ptr<Scope>& element = list.elements_[number];
    if (element) ThrowForDuplicate(listName, *node, element->root_);
    element = list.kind_.scope();
    RebindElement(listName, number, node);
    return *element;
}

void Scope::RebindElement(const std::string& listName, int number, const NodePtr& node) {
    MemberListBase& list = List(listName);
    Scope& element = *list.elements_.at(number);
    if (list.kind_.isKind(*node)) return element.SetElementNode(node);
    if (const NodePtr text = engine::ReplaceTextKind(list.kind_.node, node.get()))
        return element.SetElementNode(text);
    const std::string name = base::Format("%s_%d", listName, number);
    engine::ReportMissingNode(*root_, name, node.get());
    element.SetElementNode(engine::AddStandIn(*root_, name, list.kind_.node, node.get()));
}

void Scope::SetElementNode(const NodePtr& node) {
    DetachFromElement();
    held_ = node;
    SetRoot(*node);
}

void Scope::BindNodesOf(const Scope& other) {
    if (!root_) root_ = other.root_;
    for (const MemberBase* member : other.members_)
        if (member->node_) Rebind(member->name_, member->node_);
    for (const auto& [name, node] : other.others_) Rebind(name, node);
    for (const MemberListBase* list : other.lists_)
        for (const auto& [number, element] : list->elements_)
            BindElement(list->name_, number, element->root_->Self()).BindNodesOf(*element);
    AddStandIns();
}

void Scope::AddStandIns(const std::string& path, bool tells) {
    for (MemberBase* member : members_) {
        if (member->node_) continue;
        const auto found = others_.find(member->name_);
        engine::Node* other = found == others_.end() ? nullptr : found->second.get();
        if (member->optional_ && !other) continue;
        if ((member->node_ = engine::ReplaceTextKind(member->make_, other))) {
            others_.erase(found);  // the text node was replaced by a node of the member's type
            continue;
        }
        if (tells) engine::ReportMissingNode(*root_, path + member->name_, other);
        if (!member->optional_)
            member->node_ = engine::AddStandIn(*root_, member->name_, member->make_, other);
    }
    for (const MemberListBase* list : lists_)
        for (const auto& [number, element] : list->elements_)
            element->AddStandIns(base::Format("%s%s_%d.", path, list->name_, number), tells);
}

engine::Node& Scope::FindOrCreatePart(const std::string& name, bool (*isKind)(engine::Node&),
                                      engine::MakeNode make) const {
    if (const auto found = others_.find(name); found != others_.end()) {
        if (isKind(*found->second)) return *found->second;
        if (const NodePtr text = engine::ReplaceTextKind(make, found->second.get()))
            return *(found->second = text);
    }
    NodePtr node = BoundNode(name);
    if (node && isKind(*node)) return *node;
    if (name == root_->StoredName()) node = root_->Self();
    engine::ReportMissingNode(*root_, name, node.get());
    return *(others_[name] = engine::AddStandIn(*root_, name, make, node.get()));
}

NodePtr Scope::BoundNode(std::string_view name) const {
    for (const MemberBase* member : members_)
        if (name == member->name_ && member->node_) return member->node_;
    auto found = others_.find(name);
    return found == others_.end() ? nullptr : found->second;
}

script::Value Scope::ReadMember(std::string_view name) const {
    if (NodePtr node = BoundNode(name)) return node;
    for (const MemberListBase* list : lists_)
        if (list->name_ == name) return list->AsTable();
    return {};
}

MemberBase::MemberBase(Scope& scope, const char* name, IsKind isKind, engine::MakeNode make, bool optional)
    : scope_(scope), name_(name), isKind_(isKind), make_(make), optional_(optional) {
    scope.members_.push_back(this);
}

engine::Node& MemberBase::Get() const {
    if (node_) return *node_;
    if (!optional_) throw std::runtime_error(base::Format("the member %s is used without a node", name_));
    if (!standIn_) standIn_ = engine::AddStandIn(scope_.Root(), name_, make_);
    return *standIn_;
}

MemberListBase::MemberListBase(Scope& scope, std::string name, Kind kind)
    : scope_(scope), name_(std::move(name)), kind_(kind) {
    scope.lists_.push_back(this);
}
MemberListBase::~MemberListBase() = default;

Scope& MemberListBase::Get(int number) const {
    if (const auto found = elements_.find(number); found != elements_.end()) return *found->second;
    std::unique_ptr<Scope>& element = standIns_[number];
    if (element) return *element;
    const std::string name = base::Format("%s_%d", name_, number);
    const bool isGap = !elements_.empty() && number < Count();
    if (!isGap) engine::ReportMissingNode(scope_.Root(), name);
    element = kind_.scope();
    element->SetElementNode(engine::AddStandIn(scope_.Root(), name, kind_.node));
    element->AddStandIns("", false);
    return *element;
}

bool MemberListBase::ShowOnly(int64_t wanted) const {
    for (const auto& [number, element] : elements_) element->Root().SetVisible(number == wanted);
    return std::ranges::any_of(elements_, [wanted](const auto& element) { return element.first == wanted; });
}

script::Value MemberListBase::AsTable() const {
    script::Table nodes = script::Table::New();
    for (const auto& [number, element] : elements_) nodes.Set(number, script::Value(element->Root().Self()));
    return nodes;
}

// Creates the stand-in for a missing element. It is a button, because code may handle taps on it, colour it,
// or set its picture and title.
NodePtr MakeElementNode() { return engine::New<engine::Button>(); }
