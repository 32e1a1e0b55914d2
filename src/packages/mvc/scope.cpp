#include "packages/mvc/scope.h"

#include "base/format.h"

using engine::NodePtr;

namespace {

[[noreturn]] void FailDuplicate(const std::string& name, const engine::Node& node,
                                const engine::Node* other) {
    throw std::runtime_error(base::Format("bind node find duplicate name %s at node %s and %s", name,
                                          node.StoredName(), other ? other->StoredName() : ""));
}

[[noreturn]] void FailKind(const std::string& name, const engine::Node& node) {
    throw std::runtime_error(
        base::Format("member %s: the node %s is of another kind", name, node.StoredName()));
}

}  // namespace

Scope::Scope() = default;
Scope::~Scope() { LeaveElement(); }

// Its node may live on, in another place.
void Scope::LeaveElement() {
    if (auto* fields = held_ ? held_->Attached<engine::ScriptFields>() : nullptr) fields->get = nullptr;
}

void Scope::SetRoot(engine::Node& root) {
    root_ = &root;
    root.Attach<engine::ScriptFields>().get = [this](std::string_view name) { return ReadMember(name); };
}

void Scope::Bind(const std::string& name, const NodePtr& node) {
    if (NodePtr other = Bound(name)) FailDuplicate(name, *node, other.get());
    Rebind(name, node);
}

void Scope::Rebind(const std::string& name, const NodePtr& node) {
    for (MemberBase* member : members_) {
        if (name != member->name_) continue;
        if (!member->isKind_(*node)) FailKind(name, *node);
        member->node_ = node;
        return;
    }
    others_[name] = node;
}

MembersBase& Scope::List(const std::string& name) {
    for (MembersBase* list : lists_)
        if (list->name_ == name) return *list;
    struct Undeclared : MembersBase {
        explicit Undeclared(std::string name)
            : MembersBase(nullptr, std::move(name), MakeElementScope<engine::Node>,
                          IsNodeKind<engine::Node>) {}
    };
    otherLists_.push_back(std::make_unique<Undeclared>(name));
    lists_.push_back(otherLists_.back().get());
    return *lists_.back();
}

Scope& Scope::BindElement(const std::string& listName, int number, const NodePtr& node) {
    if (number < 1 || number > 10000)
        throw std::runtime_error(
            base::Format("the element number of node %s must be at least 1", node->StoredName()));
    MembersBase& list = List(listName);
    if (list.elements_.size() < static_cast<size_t>(number)) list.elements_.resize(number);
    std::unique_ptr<Scope>& element = list.elements_[number - 1];
    if (element) FailDuplicate(listName, *node, element->root_);
    element = list.make_();
    RebindElement(listName, number, node);
    return *element;
}

void Scope::RebindElement(const std::string& listName, int number, const NodePtr& node) {
    MembersBase& list = List(listName);
    if (!list.isKind_(*node)) FailKind(listName, *node);
    Scope& element = *list.elements_.at(number - 1);
    element.LeaveElement();
    element.held_ = node;
    element.SetRoot(*node);
}

void Scope::CheckComplete(const std::string& where) const {
    for (const MemberBase* member : members_)
        if (!member->node_ && !member->optional_)
            throw std::runtime_error(base::Format("%s: the member %s has no node", where, member->name_));
    for (const MembersBase* list : lists_)
        for (size_t i = 0; i < list->elements_.size(); ++i) {
            std::string element = base::Format("%s: %s_%d", where, list->name_, i + 1);
            if (!list->elements_[i]) throw std::runtime_error(element + " is missing between others");
            list->elements_[i]->CheckComplete(element);
        }
}

NodePtr Scope::Bound(std::string_view name) const {
    for (const MemberBase* member : members_)
        if (name == member->name_) return member->node_;
    auto found = others_.find(name);
    return found == others_.end() ? nullptr : found->second;
}

script::Value Scope::ReadMember(std::string_view name) const {
    if (NodePtr node = Bound(name)) return node;
    for (const MembersBase* list : lists_)
        if (list->name_ == name) return list->AsTable();
    return {};
}

MemberBase::MemberBase(Scope& scope, const char* name, IsKind isKind, bool optional)
    : name_(name), isKind_(isKind), optional_(optional) {
    scope.members_.push_back(this);
}

engine::Node& MemberBase::Get() const {
    if (!node_) throw std::runtime_error(base::Format("the member %s is used without a node", name_));
    return *node_;
}

MembersBase::MembersBase(Scope* scope, std::string name, MakeScope make, MemberBase::IsKind isKind)
    : name_(std::move(name)), make_(make), isKind_(isKind) {
    if (scope) scope->lists_.push_back(this);
}
MembersBase::~MembersBase() = default;

Scope& MembersBase::Get(int number) const {
    if (number < 1 || number > Count() || !elements_[number - 1])
        throw std::runtime_error(base::Format("%s has no element %d", name_, number));
    return *elements_[number - 1];
}

script::Value MembersBase::AsTable() const {
    std::vector<script::Value> nodes;
    for (const auto& element : elements_)
        nodes.push_back(element ? script::Value(element->Root().Self()) : nullptr);
    return script::Table::List(nodes);
}
