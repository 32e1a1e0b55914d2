// Native objects that scripts read and call by name: records, managers, views, nodes, units of a battle.
//
//     const script::Methods* CityMgr::ScriptMethods() const {
//         static const script::Methods methods{
//             {"GetWorkingAmount", script::Method<&CityMgr::GetWorkingAmount>},
//             {"GetMaxTeam", script::Method<&CityMgr::GetMaxTeam, -1>},  // -1 if a script omits the level
//             {"lastBgInfo", script::Field<&CityMgr::lastBgInfo>}};
//         return &methods;
//     }
#pragma once
#include <unordered_map>

#include "script/value.h"

namespace script {

// An operation or field of an object. Made with Method or Field (bind.h), or from a lambda without captures.
struct Member {
    using Call = Results (*)(Object& self, Args args);
    constexpr Member(Call call, bool isField = false, Call set = nullptr)
        : call(call), isField(isField), set(set) {}
    template <class F, class = std::enable_if_t<std::is_empty_v<F> && std::is_invocable_v<F, Object&, Args>>>
    constexpr Member(F) : Member(&Run<F>) {}

    Call call;
    bool isField;
    Call set;  // sets a field that scripts may change; null for others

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

    // A field by its name; nil if there is none. The default looks in ScriptMethods.
    virtual Value ScriptGet(std::string_view name);
    // Sets a field. By default, scripts can only set fields that ScriptMethods declares with Variable
    // (bind.h).
    virtual void ScriptSet(std::string_view name, const Value& value);
    virtual const Methods* ScriptMethods() const { return nullptr; }
    // Members that other modules add to objects of this kind. The object's own members take precedence.
    virtual const Member* AddedMember(std::string_view) const { return nullptr; }
    const Member* FindMember(std::string_view name) const;  // null if there is no such member
    // True for singletons: scripts may call their methods as plain functions, too.
    virtual bool IsScriptSingleton() const { return false; }
    // Scripts hold nodes weakly, so that a script never keeps a screen alive, and records strongly.
    virtual bool IsHeldWeaklyByScripts() const { return false; }
    // Called when a script begins to hold the object weakly. An object without an owner must stay alive until
    // the script has added it somewhere.
    virtual void OnHeldWeaklyByScript() {}
    virtual std::string ScriptName() const { return "object"; }

    // Calls a method or a field that holds a function; throws Error if there is neither.
    Value ScriptCall(std::string_view name, Args args);
    bool HasScriptFunction(std::string_view name);
};

}  // namespace script

#include "script/bind.h"
