#include "rules/army/buffmanager.h"

namespace {

const ManagerClass<BuffManager> buffManager{"buff.buffmanager"};

script::Table TableOf(const auto& tmpl) { return tmpl ? tmpl->table : script::Table(); }

}  // namespace

const script::Methods* BuffManager::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{
        {"GetBuffEffectTmpl",
         Method<[](int id) { return TableOf(GetManager<BuffManager>().GetBuffEffectTmpl(id)); }>},
        {"GetBuffTriggerTmpl",
         Method<[](int id) { return TableOf(GetManager<BuffManager>().GetBuffTriggerTmpl(id)); }>}};
    return &methods;
}
