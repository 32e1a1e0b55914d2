#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/features.h"
#include "app/views/player/playerlevel.h"
#include "app/views/player/seasonblock.h"
#include "engine/button.h"
#include "record/player.h"
#include "record/season.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/playermgr.h"
#include "rules/hero/heroattributes.h"
#include "rules/hero/heromanager.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

constexpr int64_t renameLevel = 4;

// The player's profile: level, name, country and attributes.
class UIPlayerProfile final : public ViewBase {
    Member<engine::Text> lbName{*this, "lbName"}, lbFightPower{*this, "lbFightPower"},
        lbCountry{*this, "lbCountry"}, lbWarTitle{*this, "lbWarTitle"};
    Member<Node> ndFlag{*this, "ndFlag"};
    Members<engine::Text> lbAttr{*this, "lbAttr"};
    PlayerLevel level{*this};
    SeasonBlock season{*this};
    Member<Button> btRename{*this, "btRename"}, btExpHint{*this, "btExpHint"},
        btAttrHint{*this, "btAttrHint"};

    void onCreate(CallArgs) override {
        btExpHint->OnClick(
            [this] { OpenHint(*btExpHint, HintSide::Down, "hint.hintplayerexp", PlayerRecord()); });
        SetHintString(*btAttrHint, GetDesc("领主属性可对所有英雄进行加成"), *btAttrHint, HintSide::Up);
        btRename->OnClick([] { OpenFeature("base.view.uinameplayer", 1); });
        Refresh();
        season.Start();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        level.Show(PlayerRecord()->level(), PlayerRecord()->exp());
        ShowCountry();
        for (int i = 1; i <= HideUnusedAndCountUsed(lbAttr, std::size(heroAttributes)); ++i)
            SetLocalString(lbAttr[i], Heroes().GetPlayerAttr(heroAttributes[i - 1]));
        SetLocalString(*lbFightPower, Soldiers().GetLordFightPower());
        lbName->SetText(GetManager<PlayerMgr>().OwnName());
        btRename->SetVisible(PlayerRecord()->level() >= renameLevel);
    }

    void ShowCountry() {
        auto info = OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()});
        SetIcon(*ndFlag, "nation/flag" + std::to_string(info ? info->countryId() : 0));
        std::string country = info && info->countryId() > 0 ? War().GetHomePlaceName(info->countryId()) : "";
        lbCountry->SetVisible(!country.empty());
        SetLocalString(*lbCountry, country);
        auto joined = OneRecord<record::warjoiner>({.warPlayerId = PlayerId()});
        std::string title;
        if (joined) title = War().GetCountryWorkName(std::max<int64_t>(1, joined->workId()));
        lbWarTitle->SetVisible(!title.empty());
        SetLocalString(*lbWarTitle, title);
    }
};

const ViewClass playerProfileView{
    "player.uiplayerprofile", {.layout = "ui/playerinfo/playerinfo_profile.csb"}, Make<UIPlayerProfile>};

}  // namespace
