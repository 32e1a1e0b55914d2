#include "script/object.h"

#include "base/format.h"

namespace script {

Methods::Methods(std::initializer_list<std::pair<const char*, MethodCall>> list, const Methods* base)
    : base_(base) {
    for (const auto& [name, call] : list) calls_.emplace(name, call);
}

MethodCall Methods::Find(std::string_view name) const {
    auto found = calls_.find(name);
    if (found != calls_.end()) return found->second;
    return base_ ? base_->Find(name) : nullptr;
}

Value Object::ScriptGet(std::string_view) { return {}; }

void Object::ScriptSet(std::string_view name, const Value&) {
    throw Error(base::Format("%s: the field %s can't be set", ScriptName(), name));
}

MethodCall Object::FindMethod(std::string_view name) const {
    const Methods* methods = ScriptMethods();
    MethodCall call = methods ? methods->Find(name) : nullptr;
    return call ? call : AddedMethod(name);
}

Value Object::ScriptCall(std::string_view name, Args args) {
    if (Function function = ScriptGet(name).AsFunction()) return function.Call(args);
    if (MethodCall call = FindMethod(name)) return call(*this, args);
    throw Error(base::Format("%s has nothing to call named %s", ScriptName(), name));
}

bool Object::ScriptCan(std::string_view name) {
    return ScriptGet(name).type() == Type::Function || FindMethod(name);
}

}  // namespace script
