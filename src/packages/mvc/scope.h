// What the "#" names of a layout are bound to: a view, or one element of a list of members.
//
//     struct Reward : Scope {                          // "#reward_1", "#reward_2", ... and nodes below them
//         Member<Image> ndIcon{*this, "ndIcon"};
//     };
//     Member<Text> lbName{*this, "lbName"};            // a Text; a hidden stand-in if the layout lacks it
//     Maybe<Button> btShare{*this, "btShare"};         // may be missing, which isn't reported
//     Members<Reward> reward{*this, "reward"};
//     Members<Button> tab{*this, "tab"};               // a list of plain nodes
//     Part<Text>("lbPrice")                            // a node without a declared member
//
// A member keeps its node alive, even after the layout has dropped it. Names without a declared member are
// bound, too, for scripts and for the functions that UpdateComponent() calls.
#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/standin.h"

class MemberBase;
class MemberListBase;

template <class T>
bool IsNodeKind(engine::Node& node) {
    if constexpr (std::is_same_v<T, engine::Node>)
        return true;
    else
        return dynamic_cast<T*>(&node) != nullptr;
}

class Scope {
  public:
    Scope();
    virtual ~Scope();
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

    // The element's own node, or the view itself.
    engine::Node& Root() const { return *root_; }
    template <class T>
    T& RootAs() const {
        auto* root = dynamic_cast<T*>(root_);
        return root ? *root : Part<T>(root_->StoredName());
    }

    // Binds a node to its name; throws if the name is already bound. For code that walks a layout.
    void Bind(const std::string& name, const engine::NodePtr& node);
    Scope& BindElement(const std::string& list, int number, const engine::NodePtr& node);
    // Replaces the node that is bound to the name.
    void Rebind(const std::string& name, const engine::NodePtr& node);
    void RebindElement(const std::string& list, int number, const engine::NodePtr& node);
    // Binds the nodes of another scope, for code that knows their names but not the scope's class.
    void BindNodesOf(const Scope& other);
    // Reports declared members that the layout lacks, here and in elements, and gives them a stand-in.
    void AddStandIns() { AddStandIns("", true); }

    template <class T = engine::Node>
    T& Part(const std::string& name) const {
        return static_cast<T&>(FindOrCreatePart(name, IsNodeKind<T>, engine::MakeNewNode<T>));
    }
    // The node of a single member; null if there is none.
    engine::NodePtr BoundNode(std::string_view name) const;
    script::Value ReadMember(std::string_view name) const;  // returns a node, or a list of nodes as a table

  protected:
    void SetRoot(engine::Node& root);

  private:
    friend class MemberBase;
    friend class MemberListBase;
    void DetachFromElement();
    void AddStandIns(const std::string& path, bool tells);
    void SetElementNode(const engine::NodePtr& node);  // sets the node of an element
    engine::Node& FindOrCreatePart(const std::string& name, bool (*isKind)(engine::Node&),
                                   engine::MakeNode make) const;
    MemberListBase& List(const std::string& name);

    engine::Node* root_ = nullptr;
    engine::NodePtr held_;  // an element's node; null for a view, which doesn't hold itself
    std::vector<MemberBase*> members_;
    std::vector<MemberListBase*> lists_;
    mutable std::map<std::string, engine::NodePtr, std::less<>> others_;
    std::vector<std::unique_ptr<MemberListBase>> otherLists_;
};

class MemberBase {
  public:
    explicit operator bool() const { return node_ != nullptr; }
    const engine::NodePtr& AsNode() const { return node_; }
    using IsKind = bool (*)(engine::Node&);

  protected:
    MemberBase(Scope& scope, const char* name, IsKind isKind, engine::MakeNode make, bool optional);
    MemberBase(const MemberBase&) = delete;
    engine::Node& Get() const;

  private:
    friend class Scope;
    Scope& scope_;
    const char* name_;
    IsKind isKind_;
    engine::MakeNode make_;
    bool optional_;
    engine::NodePtr node_;
    mutable engine::NodePtr standIn_;  // for an optional member that is missing and used nevertheless
};

template <class T>
class Member : public MemberBase {
  public:
    Member(Scope& scope, const char* name) : Member(scope, name, false) {}
    T* operator->() const { return static_cast<T*>(&Get()); }
    T& operator*() const { return static_cast<T&>(Get()); }
    std::shared_ptr<T> Ptr() const { return std::static_pointer_cast<T>(AsNode()); }

  protected:
    Member(Scope& scope, const char* name, bool optional)
        : MemberBase(scope, name, IsNodeKind<T>, engine::MakeNewNode<T>, optional) {}
};

// A node that the layout may omit. It converts to false then, and calls on it have no visible effect.
template <class T>
class Maybe : public Member<T> {
  public:
    Maybe(Scope& scope, const char* name) : Member<T>(scope, name, true) {}
};

class MemberListBase {
  public:
    virtual ~MemberListBase();
    // The highest number of an element. A layout's list may begin at any number and have gaps; loops visit
    // only existing elements.
    int Count() const { return elements_.empty() ? 0 : std::max(0, elements_.rbegin()->first); }
    bool Has(int number) const { return elements_.contains(number); }
    bool ShowOnly(int64_t number) const;  // hides all other elements; false if there is none with this number
    script::Value AsTable() const;

  protected:
    using MakeScope = std::unique_ptr<Scope> (*)();
    using Elements = std::map<int, std::unique_ptr<Scope>>;
    struct Kind {
        MakeScope scope;
        MemberBase::IsKind isKind;
        engine::MakeNode node;
    };
    MemberListBase(Scope& scope, std::string name, Kind kind);
    MemberListBase(const MemberListBase&) = delete;
    Scope& Get(int number) const;
    const Elements& All() const { return elements_; }

  private:
    friend class Scope;
    Scope& scope_;
    std::string name_;
    Kind kind_;
    Elements elements_;
    mutable Elements standIns_;
};

template <class T>
std::unique_ptr<Scope> MakeElementScope() {
    if constexpr (std::is_base_of_v<Scope, T> && !std::is_base_of_v<engine::Node, T>)
        return std::make_unique<T>();
    else
        return std::make_unique<Scope>();
}

engine::NodePtr MakeElementNode();

// Elements by their number in the layout.
template <class T>
class Members : public MemberListBase {
  public:
    Members(Scope& scope, const char* name) : MemberListBase(scope, name, TheKind()) {}
    T& operator[](int number) const { return Cast(Get(number)); }
    struct Iterator {
        Elements::const_iterator at;
        T& operator*() const { return Cast(*at->second); }
        Iterator& operator++() { return ++at, *this; }
        bool operator!=(const Iterator& other) const { return at != other.at; }
    };
    Iterator begin() const { return {All().begin()}; }
    Iterator end() const { return {All().end()}; }

  private:
    static constexpr bool isScope = std::is_base_of_v<Scope, T> && !std::is_base_of_v<engine::Node, T>;
    static T& Cast(Scope& element) {
        if constexpr (isScope)
            return static_cast<T&>(element);
        else
            return static_cast<T&>(element.Root());
    }
    static Kind TheKind() {
        if constexpr (isScope)
            return {MakeElementScope<T>, IsNodeKind<engine::Node>, MakeElementNode};
        else
            return {MakeElementScope<T>, IsNodeKind<T>, engine::MakeNewNode<T>};
    }
};
