#include "rules/economy/playermgr.h"

#include "record/player.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"
#include "rules/tables/levellist.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

namespace {
const ManagerClass<PlayerMgr> playerMgr{"player.playermgr"};
}

void PlayerMgr::init() { levelTmpls = Config("playerexp/exp").Sub(1); }

script::Value PlayerMgr::GetLevelMaxExp(int64_t level) { return ExpToNextLevel(levelTmpls, level); }

std::string PlayerMgr::OwnName() const {
    constexpr const char *unnamed = "-", *standardName = "领主";
    const auto player = OneRecord<record::player>();
    const std::string name = player ? player->name() : unnamed;
    return name == standardName || name == unnamed ? GetDesc(standardName) : name;
}

double PlayerMgr::RenamePrice() {
    const auto info = OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()});
    return info && info->useFree() > 0 ? LogicGlobalDef.Number("Base_ChangeName_Gold") : 0;
}

const script::Methods* PlayerMgr::ScriptMethods() const {
    using script::Field;
    using script::Method;
    static const script::Methods methods{
        {"levelTmpls", Field<&PlayerMgr::levelTmpls>},
        {"GetLevelMaxExp", Method<&PlayerMgr::GetLevelMaxExp>},
    };
    return &methods;
}
