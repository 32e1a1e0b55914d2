#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/usedplaces.h"
#include "app/views/alliance/uiflag.h"
#include "app/views/base/features.h"
#include "app/views/player/playerlevel.h"
#include "engine/button.h"
#include "rules/hero/heroattributes.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Another player's profile. It shows the server's reply and isn't updated.
class UIOtherPlayerProfile final : public ViewBase {
    PlayerLevel level{*this};
    Member<engine::Text> lbName{*this, "lbName"}, lbFightPower{*this, "lbFightPower"},
        lbGuildTitle{*this, "lbGuildTitle"}, lbGuild{*this, "lbGuild"};
    Members<engine::Text> lbAttr{*this, "lbAttr"};
    Member<Node> ndFlag{*this, "ndFlag"}, lbNoGuild{*this, "lbNoGuild"};
    Member<Button> btExpHint{*this, "btExpHint"}, btAttrHint{*this, "btAttrHint"}, btMail{*this, "btMail"};
    Maybe<Button> btBlacklist{*this, "btBlacklist"};

    void onCreate(CallArgs args) override {  // args: the player's data
        const script::Table info = args[0].AsTable();
        lbName->SetText(info.Text("name"));
        level.Show(info.Int("level"), info.Int("exp"));
        ShowGuild(info);
        for (int i = 1; i <= HideUnusedAndCountUsed(lbAttr, std::size(heroAttributes)); ++i)
            SetLocalString(lbAttr[i], info.Int(heroAttributes[i - 1]));
        SetLocalString(*lbFightPower, info.Int("fightPower"));
        btExpHint->OnClick(
            [this, info] { OpenHint(*btExpHint, HintSide::Down, "hint.hintplayerexp", info); });
        SetHintString(*btAttrHint, GetDesc("领主属性可对所有英雄进行加成"), *btAttrHint, HintSide::Up);
        btBlacklist->SetVisible(false);  // there is no blacklist
        btMail->OnClick([info] {
            if (info.Int("playerId") == PlayerId()) return FloatMsg("不能给自己发送邮件", false);
            OpenFeature("mail.uimailwrite", 1, info.Text("name"));
        });
    }

    void ShowGuild(const script::Table& info) {
        const bool has = info.Int("guildId") != 0;
        auto look = [&](const char* part) { return has ? info.Int(part) : 0; };
        UIFlag::AddTo(*ndFlag)->onUpdate({}, look("guildFlag"), look("guildFColor"), look("guildFEmblem"));
        lbGuildTitle->SetVisible(has);
        lbGuild->SetVisible(has);
        lbNoGuild->SetVisible(!has);
        lbGuildTitle->SetText(GetDesc(info.Text("guildTitle")));
        SetLocalString(*lbGuild, info.Text("guildTinyName"), info.Text("guildName"));
    }
};

const ViewClass otherPlayerProfileView{"player.uiotherplayerprofile",
                                       {.layout = "ui/playerinfo/playerinfo_others.csb", .popup = true},
                                       Make<UIOtherPlayerProfile>};

}  // namespace
