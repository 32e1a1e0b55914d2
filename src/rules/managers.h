// Managers: the game's models. Each is created on first use, found by its type or by its name, and lives for the whole run.
//
//     class CurrencyMgr : public ManagerBase { ... };
//     const ManagerClass<CurrencyMgr> currencyMgr{"currency.currencymgr"};   // in currencymgr.cpp, anonymous namespace
//     GetManager<CurrencyMgr>().GetCurrency(...)                          // anywhere
#pragma once
#include <memory>
#include <string>
#include <typeindex>

#include "script/object.h"

class ManagerBase : public script::Object {
  public:
    const std::string& getName() const { return name_; }
    virtual void init() {}  // once, after construction; may already use other managers
    std::string ScriptName() const override { return name_; }
    const script::Member* AddedMember(std::string_view name) const override;
    bool ScriptIsSingle() const override { return true; }

  private:
    friend ManagerBase& FindManager(const std::string& name);
    std::string name_;
};

ManagerBase& FindManager(const std::string& name);  // throws when there is no manager of that name
ManagerBase& FindManager(std::type_index type);
bool HasManager(const std::string& name);

template <class T>
T& GetManager() {
    static T* manager = nullptr;  // its init may ask for itself
    if (!manager) manager = &static_cast<T&>(FindManager(typeid(T)));
    return *manager;
}

void RegisterManager(const char* name, std::type_index type, std::shared_ptr<ManagerBase> (*make)());

template <class T>
struct ManagerClass {
    explicit ManagerClass(const char* name) {
        RegisterManager(name, typeid(T),
                        []() -> std::shared_ptr<ManagerBase> { return std::make_shared<T>(); });
    }
};

// What a layer above adds to a manager of the rules: work that begins with it, after its init, and methods that data texts
// call on it like its own.
//
//     const ManagerPart<SoldierManager> newSoldiers{[] { NewSoldiers().Watch(); }, {{"TriggerNewSoldier", ...}}};
void AddToManager(std::type_index type, void (*start)(), script::MemberList members);

template <class T>
struct ManagerPart {
    explicit ManagerPart(void (*start)(), script::MemberList members = {}) {
        AddToManager(typeid(T), start, members);
    }
};
