// What code needs of a layout that lacks it, or has it as another kind, is there all the same: hidden, and told once.
#pragma once
#include "engine/node.h"

namespace engine {

struct LayoutOrigin {  // attached to the root of every layout
    std::string file;
};
std::string LayoutOf(const Node& node);  // the file that the node, or what it shows, comes from

using MakeNode = NodePtr (*)();
template <class T>
NodePtr MakeKind() {
    return New<T>();
}
// Gives the owner a hidden one. `other`: what the layout has in its place; it is shown and hidden with the stand-in.
NodePtr StandIn(Node& owner, const std::string& name, MakeNode make, Node* other = nullptr);
// A plain text as a rich one, or the other way round, in its place (othertext.h); null for other nodes and other wishes.
NodePtr TextAs(MakeNode wanted, Node* text);
void TellMissing(const Node& owner, const std::string& name, const Node* other = nullptr);

// The node of that name in a layout that no view binds. One that code can do without is found by Find.
template <class T>
T* FindKind(Node& node, const std::string& name) {
    if (auto* part = node.IsNamed(name) ? dynamic_cast<T*>(&node) : nullptr) return part;
    for (const NodePtr& child : node.Children())
        if (T* part = FindKind<T>(*child, name)) return part;
    return nullptr;
}
template <class T = Node>
T& PartOf(Node& layout, const std::string& name) {
    if (T* part = FindKind<T>(layout, name)) return *part;
    const NodePtr other = layout.Find(name);
    if (const NodePtr text = TextAs(MakeKind<T>, other.get())) return static_cast<T&>(*text);
    TellMissing(layout, name, other.get());
    return static_cast<T&>(*StandIn(layout, name, MakeKind<T>, other.get()));
}

}  // namespace engine
