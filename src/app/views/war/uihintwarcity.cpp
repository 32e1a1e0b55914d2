#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/views/base/features.h"
#include "app/views/war/cityincome.h"
#include "app/views/war/guildcities.h"
#include "base/mismatch.h"
#include "config/warmap.h"
#include "engine/button.h"
#include "record/alliance.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// A city that alliances fight for. Members of the alliance that owns it can enter it, others can declare war.
class UIHintWarCity final : public HintBase {
    Member<Text> lbGuildName{*this, "lbGuildName"}, lbCityName{*this, "lbCityName"};
    Member<Node> ndFlag{*this, "ndFlag"};
    CityIncome income{*this};
    Member<Button> btDeclareWar{*this, "btDeclareWar"}, btVisitCity{*this, "btVisitCity"};

    void onCreate(CallArgs args) override {  // args: city
        const int64_t city = args[0].Int();
        const CityHolder holder(city);
        if (!holder.isDark && !holder.guild)
            throw base::Mismatch("city %d belongs to an unknown alliance", city);
        ShowHolder(holder.guild, *lbGuildName, *ndFlag);
        const config::warcity row = War().GetWarMapTmpl(city);
        SetLocalString(*lbCityName, GetDesc(row.name()), row.level());
        income.Show(city, false);
        const auto member = OwnMembership();
        const bool isOwn = member && holder.guild && member->guildId() == holder.guild->dataId();
        btVisitCity->SetVisible(isOwn);
        btDeclareWar->SetVisible(!isOwn);
        auto open = [this, city](const char* view) {
            return [this, city, view] {
                HideHint();
                OpenFeature(view, city);
            };
        };
        btDeclareWar->OnClick(open("war.uiwardeclare"));
        btVisitCity->OnClick(open("war.uiwarcityinfo"));
    }
};

const ViewClass hintWarCityView{
    "war.uihintwarcity", {.layout = "ui/campaign_battle/hint_campaign.csb"}, Make<UIHintWarCity>};

}  // namespace
