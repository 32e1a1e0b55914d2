// When a layout lacks a node that code needs, or has another kind of node there, the code gets a hidden
// stand-in, and the fault is logged.
#pragma once
#include "engine/node.h"

namespace engine {

struct LayoutOrigin {  // attached to the root of every layout
    std::string file;
};
std::string LayoutOf(const Node& node);  // the layout file of the node or, for a view, of its content

using MakeNode = NodePtr (*)();
template <class T>
NodePtr MakeNewNode() {
    return New<T>();
}
// Adds a hidden stand-in to the owner. `other` is what the layout has in its place; it is shown and hidden
// together with the stand-in.
NodePtr AddStandIn(Node& owner, const std::string& name, MakeNode make, Node* other = nullptr);
// Replaces a plain text by a rich one, or the other way round (othertext.h). Null if the layout has no text
// there, or code wants no text.
NodePtr ReplaceTextKind(MakeNode wanted, Node* text);
void ReportMissingNode(const Node& owner, const std::string& name, const Node* other = nullptr);

// The node with this name, for layouts without a view that binds their nodes. Use Find for
// nodes that may be missing.
template <class T>
T* FindNodeOfType(Node& node, const std::string& name) {
    if (auto* part = node.IsNamed(name) ? dynamic_cast<T*>(&node) : nullptr) return part;
    for (const NodePtr& child : node.Children())
        if (T* part = FindNodeOfType<T>(*child, name)) return part;
    return nullptr;
}
template <class T = Node>
T& FindPart(Node& layout, const std::string& name) {
    if (T* part = FindNodeOfType<T>(layout, name)) return *part;
    const NodePtr other = layout.Find(name);
    if (const NodePtr text = ReplaceTextKind(MakeNewNode<T>, other.get())) return static_cast<T&>(*text);
    ReportMissingNode(layout, name, other.get());
    return static_cast<T&>(*AddStandIn(layout, name, MakeNewNode<T>, other.get()));
}

}  // namespace engine
