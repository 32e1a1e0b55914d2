#include "app/controls/scriptmodule.h"

#include <map>

namespace {

class Module final : public script::Object {
  public:
    explicit Module(std::string path) : path_(std::move(path)) {}
    script::Value ScriptGet(std::string_view name) override {
        const script::Value inner = ScriptModule::Find(path_ + "." + std::string(name));
        return inner ? inner : Object::ScriptGet(name);
    }
    const script::Member* AddedMember(std::string_view name) const override {
        const auto found = members.find(name);
        return found == members.end() ? nullptr : &found->second;
    }
    bool IsScriptSingleton() const override { return true; }
    std::string ScriptName() const override { return path_; }

    std::map<std::string, script::Member, std::less<>> members;

  private:
    const std::string path_;
};

std::map<std::string, std::shared_ptr<Module>>& Modules() {
    static auto* modules = new std::map<std::string, std::shared_ptr<Module>>;
    return *modules;
}

}  // namespace

ScriptModule::ScriptModule(const char* path, script::MemberList members) {
    auto& module = Modules()[path];
    if (!module) module = std::make_shared<Module>(path);
    for (const auto& [name, member] : members)
        if (!module->members.emplace(name, member).second)
            throw std::logic_error(std::string(path) + " has two members named " + name);
}

std::vector<std::string> ScriptModule::Views() {
    std::vector<std::string> names;
    for (const auto& [path, module] : Modules())
        if (path.starts_with("UI") || path.starts_with("Hint")) names.push_back(path);
    return names;
}

script::Value ScriptModule::Find(const std::string& path) {
    const auto found = Modules().find(path);
    return found == Modules().end() ? script::Value() : script::Value(script::ObjectPtr(found->second));
}
