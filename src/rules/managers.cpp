#include "rules/managers.h"

#include "base/clock.h"
#include "base/log.h"
#include "script/script.h"

namespace {

struct RegisteredManager {
    std::type_index type;
    std::shared_ptr<ManagerBase> (*make)();
    std::shared_ptr<ManagerBase> manager;
};

std::map<std::string, RegisteredManager>& Registry() {
    static auto* registry = new std::map<std::string, RegisteredManager>;
    return *registry;
}

struct AddedParts {
    std::vector<void (*)()> starts;
    std::map<std::string, script::Member, std::less<>> members;
};
AddedParts& PartsOf(std::type_index type) {
    static auto* parts = new std::map<std::type_index, AddedParts>;
    return (*parts)[type];
}

}  // namespace

void AddToManager(std::type_index type, void (*start)(), script::MemberList members) {
    AddedParts& parts = PartsOf(type);
    if (start) parts.starts.push_back(start);
    for (const auto& [name, member] : members)
        if (!parts.members.emplace(name, member).second)
            throw std::logic_error(std::string("two members added to one manager are named ") + name);
}

const script::Member* ManagerBase::AddedMember(std::string_view name) const {
    const auto& members = PartsOf(typeid(*this)).members;
    auto found = members.find(name);
    if (found != members.end()) return &found->second;
    static const script::Methods everyone{
        {"getName", script::Method<&ManagerBase::getName>},
        {"getApp", script::Method<[] { return script::GetGlobal("AppStatic"); }>}};
    return everyone.Find(name);
}

void RegisterManager(const char* name, std::type_index type, std::shared_ptr<ManagerBase> (*make)()) {
    if (!Registry().emplace(name, RegisteredManager{type, make, nullptr}).second)
        throw std::logic_error(std::string("two managers are named ") + name);
}

bool HasManager(const std::string& name) { return Registry().contains(name); }

ManagerBase& FindManager(const std::string& name) {
    auto found = Registry().find(name);
    if (found == Registry().end())
        throw std::runtime_error(base::Format(
            "MyApp:getManager() - not found manager \"%s\" in search paths \"app.models\"", name));
    RegisteredManager& entry = found->second;
    if (!entry.manager) {
        double start = base::TheClock().ProcessorTime();
        auto manager = entry.make();
        manager->name_ = name;
        // Registered before init() runs, because managers use each other in cycles.
        entry.manager = manager;
        try {
            manager->init();
        } catch (...) {
            entry.manager = nullptr;
            throw;
        }
        // An error in one part, such as a wrong table, must not stop the other parts or the manager.
        for (auto start : PartsOf(entry.type).starts) base::RunGuarded(("a part of " + name).c_str(), start);
        printInfo("MyApp.getManager() - lazy initial manager \"%s\" use %f", name,
                  base::TheClock().ProcessorTime() - start);
    }
    return *entry.manager;
}

ManagerBase& FindManager(std::type_index type) {
    for (const auto& [name, entry] : Registry())
        if (entry.type == type) return FindManager(name);
    throw std::runtime_error(base::Format("no manager of the type %s is registered", type.name()));
}
