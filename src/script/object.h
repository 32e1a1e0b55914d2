// Native things that data texts read and call by name: records, managers, views, nodes, units of a battle.
//
//     const script::Methods methods{{"GetCurrency", script::Method<&CurrencyMgr::GetCurrency>}};
//     const script::Methods* CurrencyMgr::ScriptMethods() const { return &methods; }
#pragma once
#include <unordered_map>

#include "script/value.h"

namespace script {

using MethodCall = Value (*)(Object& self, Args args);

class Methods {
  public:
    Methods(std::initializer_list<std::pair<const char*, MethodCall>> list, const Methods* base = nullptr);
    MethodCall Find(std::string_view name) const;

  private:
    std::unordered_map<std::string_view, MethodCall> calls_;
    const Methods* base_;
};

class Object : public std::enable_shared_from_this<Object> {
  public:
    virtual ~Object() = default;

    // A field by its name; nil when absent. Fields go before methods.
    virtual Value ScriptGet(std::string_view name);
    // The default refuses: most objects are read only.
    virtual void ScriptSet(std::string_view name, const Value& value);
    virtual const Methods* ScriptMethods() const { return nullptr; }
    // Methods that others have added to an object of this kind; the object's own go first.
    virtual MethodCall AddedMethod(std::string_view) const { return nullptr; }
    MethodCall FindMethod(std::string_view name) const;
    // Nodes are held weakly by data texts, so that a text never keeps a screen alive; records strongly.
    virtual bool ScriptHoldsWeakly() const { return false; }
    virtual std::string ScriptName() const { return "object"; }

    // Calls a method by its name, or a field that holds a function; throws Error when there is neither.
    Value ScriptCall(std::string_view name, Args args);
    bool ScriptCan(std::string_view name);
};

}  // namespace script

#include "script/bind.h"
