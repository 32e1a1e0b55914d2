// Native things that data texts read and call by name: records, managers, views, nodes, units of a battle.
//
//     const script::Methods* CityMgr::ScriptMethods() const {
//         static const script::Methods methods{
//             {"GetWorkingAmount", script::Method<&CityMgr::GetWorkingAmount>},
//             {"GetMaxTeam", script::Method<&CityMgr::GetMaxTeam, -1>},  // -1 when a text leaves the level out
//             {"lastBgInfo", script::Field<&CityMgr::lastBgInfo>}};
//         return &methods;
//     }
#pragma once
#include <unordered_map>

#include "script/value.h"

namespace script {

// An operation or a field that an object offers: Method and Field of bind.h, or a lambda without captures.
struct Member {
    using Call = Results (*)(Object& self, Args args);
    constexpr Member(Call call, bool isField = false, Call set = nullptr)
        : call(call), isField(isField), set(set) {}
    template <class F, class = std::enable_if_t<std::is_empty_v<F> && std::is_invocable_v<F, Object&, Args>>>
    constexpr Member(F) : Member(&Run<F>) {}

    Call call;
    bool isField;
    Call set;  // of a field that texts may change, with its new value

  private:
    template <class F>
    static Results Run(Object& self, Args args) {
        if constexpr (std::is_void_v<std::invoke_result_t<F, Object&, Args>>)
            return F{}(self, args), Results();
        else
            return F{}(self, args);
    }
};
using MemberList = std::initializer_list<std::pair<const char*, Member>>;

class Methods {
  public:
    Methods(MemberList list, const Methods* base = nullptr);
    const Member* Find(std::string_view name) const;

  private:
    std::unordered_map<std::string_view, Member> members_;
    const Methods* base_;
};

class Object : public std::enable_shared_from_this<Object> {
  public:
    virtual ~Object() = default;

    // A field by its name; nil when absent. The default gives those of ScriptMethods.
    virtual Value ScriptGet(std::string_view name);
    // The default changes what ScriptMethods offers as a Variable and refuses everything else.
    virtual void ScriptSet(std::string_view name, const Value& value);
    virtual const Methods* ScriptMethods() const { return nullptr; }
    // What others have added to an object of this kind; its own members go first.
    virtual const Member* AddedMember(std::string_view) const { return nullptr; }
    const Member* FindMember(std::string_view name) const;  // null when it offers none of that name
    // There is one object of its kind: data texts may call its methods as plain functions, too.
    virtual bool ScriptIsSingle() const { return false; }
    // Nodes are held weakly by data texts, so that a text never keeps a screen alive; records strongly.
    virtual bool ScriptHoldsWeakly() const { return false; }
    // A text holds it weakly from now on. What nobody else holds yet must live until the text has given it a place.
    virtual void ScriptHeldWeakly() {}
    virtual std::string ScriptName() const { return "object"; }

    // Calls a method by its name, or a field that holds a function; throws Error when there is neither.
    Value ScriptCall(std::string_view name, Args args);
    bool ScriptCan(std::string_view name);
};

}  // namespace script

#include "script/bind.h"
