// Managers: the game's models. Each is created on first use, found by its type or by its name, and lives
// until the program ends.
//
//     class CurrencyMgr : public ManagerBase { ... };
//     const ManagerClass<CurrencyMgr> currencyMgr{"currency.currencymgr"};  // in currencymgr.cpp
//     GetManager<CurrencyMgr>().GetCurrency(...)                            // anywhere
#pragma once
#include <memory>
#include <string>
#include <typeindex>

#include "script/object.h"

class ManagerBase : public script::Object {
  public:
    const std::string& getName() const { return name_; }
    virtual void init() {}  // called once after construction; may use other managers
    std::string ScriptName() const override { return name_; }
    const script::Member* AddedMember(std::string_view name) const override;
    bool IsScriptSingleton() const override { return true; }

  private:
    friend ManagerBase& FindManager(const std::string& name);
    std::string name_;
};

ManagerBase& FindManager(const std::string& name);  // throws if no manager has that name
ManagerBase& FindManager(std::type_index type);
bool HasManager(const std::string& name);

template <class T>
T& GetManager() {
    // `manager` isn't initialised with FindManager() directly, because the manager's init() may call
    // GetManager<T>() again.
    static T* manager = nullptr;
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

// Lets a higher layer extend a manager of the rules: with a function that runs after the manager's init(),
// and with methods that data scripts can call on the manager.
//
//     const ManagerPart<SoldierManager> newSoldiers{[] { Start(); }, {{"TriggerNewSoldier", ...}}};
void AddToManager(std::type_index type, void (*start)(), script::MemberList members);

template <class T>
struct ManagerPart {
    explicit ManagerPart(void (*start)(), script::MemberList members = {}) {
        AddToManager(typeid(T), start, members);
    }
};
