#include "rules/economy/playermgr.h"

#include "rules/tables/config.h"

namespace {
const ManagerClass<PlayerMgr> playerMgr{"player.playermgr"};
}

void PlayerMgr::init() { levelTmpls = Config("playerexp/exp").Sub(1); }

script::Value PlayerMgr::GetLevelMaxExp(int64_t level) { return levelTmpls[level]; }

const script::Methods* PlayerMgr::ScriptMethods() const {
    static const script::Methods methods{{"GetLevelMaxExp", script::Method<&PlayerMgr::GetLevelMaxExp>}};
    return &methods;
}

script::Value PlayerMgr::ScriptGet(std::string_view name) {
    return name == "levelTmpls" ? script::Value(levelTmpls) : ManagerBase::ScriptGet(name);
}
