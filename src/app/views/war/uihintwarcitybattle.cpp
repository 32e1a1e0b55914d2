#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/portraitutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/war/guildcities.h"
#include "base/mismatch.h"
#include "config/warmap.h"
#include "engine/button.h"
#include "record/alliance.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// A city on which an alliance has declared war.
class UIHintWarCityBattle final : public HintBase {
    Member<Text> lbCityName{*this, "lbCityName"}, lbGuildNameDef{*this, "lbGuildNameDef"},
        lbGuildNameAtk{*this, "lbGuildNameAtk"};
    Member<Node> ndIconDef{*this, "ndIconDef"}, ndFlagDef{*this, "ndFlagDef"}, ndIconAtk{*this, "ndIconAtk"},
        ndFlagAtk{*this, "ndFlagAtk"};
    Member<Button> btDispatch{*this, "btDispatch"}, btEnterBattle{*this, "btEnterBattle"};

    void onCreate(CallArgs args) override {  // args: city
        const int64_t city = args[0].Int();
        const CityHolder holder(city);
        const auto declared = OneRecord<record::wardeclare>({.cityId = city});
        const auto attacker = declared ? GetRecord<record::guild>(declared->guildId()) : nullptr;
        if (!attacker || (!holder.isDark && !holder.guild))
            throw base::Mismatch("there is no battle for city %d", city);
        const config::warcity row = War().GetWarMapTmpl(city);
        SetLocalString(*lbCityName, GetDesc(row.name()), row.level());
        SetIcon(*ndIconDef, "other/defence1");
        SetIcon(*ndIconAtk, "other/attack1");
        ShowHolder(holder.guild, *lbGuildNameDef, *ndFlagDef);
        ShowHolder(attacker, *lbGuildNameAtk, *ndFlagAtk);
        btDispatch->OnClick([this, city] {
            HideHint();
            Campaign().triggerWarCityOpt(CITY_OPT_TYPE::MOVEARMY, city);
        });
        btEnterBattle->OnClick([this, city] {
            HideHint();
            Campaign().EnterCityBattle(city);
        });
    }
};

const ViewClass hintWarCityBattleView{"war.uihintwarcitybattle",
                                      {.layout = "ui/campaign_battle/hint_campaignwar.csb"},
                                      Make<UIHintWarCityBattle>};

}  // namespace
