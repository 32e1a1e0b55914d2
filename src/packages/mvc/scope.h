// What the "#" names of a layout bind into: a view, or one element of a list of members.
//
//     struct Reward : Scope {                          // "#reward_1", "#reward_2", ... with what stands below them
//         Member<Image> ndIcon{*this, "ndIcon"};
//     };
//     Member<Text> lbName{*this, "lbName"};            // must exist in the layout and be a Text
//     Maybe<Button> btShare{*this, "btShare"};         // may be missing
//     Members<Reward> reward{*this, "reward"};
//     Members<Button> tab{*this, "tab"};               // a list of plain nodes
//
// A member keeps its node alive, also after the layout dropped it. Names that no code declares are bound too: data texts
// and bound updates reach them.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/node.h"

class MemberBase;
class MembersBase;

class Scope {
  public:
    Scope();
    virtual ~Scope();
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

    // The element's own node; of a view, the view.
    engine::Node& Root() const { return *root_; }
    template <class T>
    T& RootAs() const {
        return dynamic_cast<T&>(*root_);
    }

    // For whoever walks a layout. Binding a name twice throws, as does a node of another kind than declared.
    void Bind(const std::string& name, const engine::NodePtr& node);
    Scope& BindElement(const std::string& list, int number, const engine::NodePtr& node);
    // Puts another node in a bound one's place.
    void Rebind(const std::string& name, const engine::NodePtr& node);
    void RebindElement(const std::string& list, int number, const engine::NodePtr& node);
    // Throws when a declared member, here or in an element, has no node. `where` names view and layout.
    void CheckComplete(const std::string& where) const;

    engine::NodePtr Bound(std::string_view name) const;  // a plain member's node, null when there is none
    script::Value ReadMember(std::string_view name) const;  // a node, or a list of nodes as a table

  protected:
    void SetRoot(engine::Node& root);

  private:
    friend class MemberBase;
    friend class MembersBase;
    void LeaveElement();
    MembersBase& List(const std::string& name);

    engine::Node* root_ = nullptr;
    engine::NodePtr held_;  // an element's node; a view doesn't hold itself
    std::vector<MemberBase*> members_;
    std::vector<MembersBase*> lists_;
    std::map<std::string, engine::NodePtr, std::less<>> others_;
    std::vector<std::unique_ptr<MembersBase>> otherLists_;
};

class MemberBase {
  public:
    explicit operator bool() const { return node_ != nullptr; }
    const engine::NodePtr& AsNode() const { return node_; }
    using IsKind = bool (*)(engine::Node&);

  protected:
    MemberBase(Scope& scope, const char* name, IsKind isKind, bool optional);
    MemberBase(const MemberBase&) = delete;
    engine::Node& Get() const;

  private:
    friend class Scope;
    const char* name_;
    IsKind isKind_;
    bool optional_;
    engine::NodePtr node_;
};

template <class T>
bool IsNodeKind(engine::Node& node) {
    if constexpr (std::is_same_v<T, engine::Node>)
        return true;
    else
        return dynamic_cast<T*>(&node) != nullptr;
}

template <class T>
class Member : public MemberBase {
  public:
    Member(Scope& scope, const char* name) : MemberBase(scope, name, IsNodeKind<T>, false) {}
    T* operator->() const { return static_cast<T*>(&Get()); }
    T& operator*() const { return static_cast<T&>(Get()); }
    std::shared_ptr<T> Ptr() const { return std::static_pointer_cast<T>(AsNode()); }

  protected:
    Member(Scope& scope, const char* name, bool optional)
        : MemberBase(scope, name, IsNodeKind<T>, optional) {}
};

// A node that a layout may leave out: test it before use.
template <class T>
class Maybe : public Member<T> {
  public:
    Maybe(Scope& scope, const char* name) : Member<T>(scope, name, true) {}
};

class MembersBase {
  public:
    virtual ~MembersBase();
    int Count() const { return static_cast<int>(elements_.size()); }  // numbers run from 1 without gaps
    script::Value AsTable() const;

  protected:
    using MakeScope = std::unique_ptr<Scope> (*)();
    MembersBase(Scope* scope, std::string name, MakeScope make, MemberBase::IsKind isKind);
    MembersBase(const MembersBase&) = delete;
    Scope& Get(int number) const;

  private:
    friend class Scope;
    std::string name_;
    MakeScope make_;
    MemberBase::IsKind isKind_;
    std::vector<std::unique_ptr<Scope>> elements_;
};

template <class T>
std::unique_ptr<Scope> MakeElementScope() {
    if constexpr (std::is_base_of_v<Scope, T> && !std::is_base_of_v<engine::Node, T>)
        return std::make_unique<T>();
    else
        return std::make_unique<Scope>();
}

// Elements by their number in the layout, from 1.
template <class T>
class Members : public MembersBase {
  public:
    Members(Scope& scope, const char* name) : MembersBase(&scope, name, MakeElementScope<T>, Kind()) {}
    T& operator[](int number) const {
        if constexpr (isScope)
            return static_cast<T&>(Get(number));
        else
            return static_cast<T&>(Get(number).Root());
    }
    struct Iterator {
        const Members* list;
        int number;
        T& operator*() const { return (*list)[number]; }
        Iterator& operator++() { return ++number, *this; }
        bool operator!=(const Iterator& other) const { return number != other.number; }
    };
    Iterator begin() const { return {this, 1}; }
    Iterator end() const { return {this, Count() + 1}; }

  private:
    static constexpr bool isScope = std::is_base_of_v<Scope, T> && !std::is_base_of_v<engine::Node, T>;
    static auto Kind() {
        if constexpr (isScope)
            return IsNodeKind<engine::Node>;
        else
            return IsNodeKind<T>;
    }
};
