#include "script/object.h"

#include "base/format.h"

namespace script {

Methods::Methods(MemberList list, const Methods* base) : base_(base) {
    for (const auto& [name, member] : list)
        if (!members_.emplace(name, member).second)
            throw std::logic_error(std::string("two members of one object are named ") + name);
}

const Member* Methods::Find(std::string_view name) const {
    auto found = members_.find(name);
    if (found != members_.end()) return &found->second;
    return base_ ? base_->Find(name) : nullptr;
}

Value Object::ScriptGet(std::string_view name) {
    const Member* member = FindMember(name);
    return member && member->isField ? member->call(*this, Args(nullptr, 0)).first : Value();
}

void Object::ScriptSet(std::string_view name, const Value& value) {
    const Member* member = FindMember(name);
    if (!member || !member->set)
        throw Error(base::Format("%s: the field %s can't be set", ScriptName(), name));
    member->set(*this, Args(&value, 1, name));
}

const Member* Object::FindMember(std::string_view name) const {
    const Methods* methods = ScriptMethods();
    const Member* member = methods ? methods->Find(name) : nullptr;
    return member ? member : AddedMember(name);
}

Value Object::ScriptCall(std::string_view name, Args args) {
    if (Function function = ScriptGet(name).AsFunction()) return function.Call(args);
    if (const Member* member = FindMember(name); member && !member->isField)
        return member->call(*this, args.WithCallee(name)).first;
    throw Error(base::Format("%s has no function %s", ScriptName(), name));
}

bool Object::HasScriptFunction(std::string_view name) {
    if (ScriptGet(name).type() == Type::Function) return true;
    const Member* member = FindMember(name);
    return member && !member->isField;
}

}  // namespace script
