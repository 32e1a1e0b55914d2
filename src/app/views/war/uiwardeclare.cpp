#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/rowplaces.h"
#include "app/views/base/features.h"
#include "app/views/war/cityincome.h"
#include "app/views/war/guildcities.h"
#include "base/mismatch.h"
#include "config/warmap.h"
#include "engine/button.h"
#include "message/warmap.h"
#include "native/tags/war.h"
#include "record/alliance.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Declares war on a city for an alliance, which may have to give up cities of its own first.
class UIWarDeclare final : public ViewBase {
    CityPicture city{*this, "ndCityIcon", "lbCityName"};
    CityIncome income{*this};
    Member<Node> ndGuildFlag{*this, "ndGuildFlag"}, lbGuildEmptyName{*this, "lbGuildEmptyName"},
        ndOccupyLimit{*this, "ndOccupyLimit"}, ndDeclareLimit{*this, "ndDeclareLimit"},
        ndForceLimit{*this, "ndForceLimit"}, imgOccupyLimitRight{*this, "imgOccupyLimitRight"},
        imgOccupyLimitWrong{*this, "imgOccupyLimitWrong"},
        imgDeclareLimitRight{*this, "imgDeclareLimitRight"},
        imgDeclareLimitWrong{*this, "imgDeclareLimitWrong"}, imgForceLimitRight{*this, "imgForceLimitRight"},
        imgForceLimitWrong{*this, "imgForceLimitWrong"}, lbNeedSelRetreat{*this, "lbNeedSelRetreat"};
    Member<Text> lbGuildName{*this, "lbGuildName"}, lbArmyAmt{*this, "lbArmyAmt"},
        lbOccupyLimit{*this, "lbOccupyLimit"}, lbDeclareLimit{*this, "lbDeclareLimit"},
        lbForceLimit{*this, "lbForceLimit"}, lbSelRetreat{*this, "lbSelRetreat"};
    Member<Button> btClose{*this, "btClose"}, btSelRetreat{*this, "btSelRetreat"},
        btDeclare{*this, "btDeclare"};
    int64_t cityId = 0;
    bool declareAllMatch = false;

    void onCreate(CallArgs args) override {  // args: city
        cityId = args[0].Int();
        if (!OwnAlliance()) throw base::Mismatch("wrong player no guild");
        if (!OneRecord<record::warmap>({.cityId = cityId}) || !War().GetCityConfig(cityId))
            throw base::Mismatch("there is no alliance city %d", cityId);
        city.Show(cityId);
        Refresh();
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btSelRetreat->OnClick([this] { OpenFeature("war.uiwarretreatcity", cityId); });
        btDeclare->OnClick([this] {
            if (!declareAllMatch || IsHastyTap()) return;
            AskServer(*this, request::War_DeclareWar{.cityId = cityId}, [this] {
                FloatMsg("宣战成功", true);
                CloseSecondaryView(*this);
            });
        });
    }

    static void ShowCheckMark(Node& right, Node& wrong, bool holds) {
        right.SetVisible(holds);
        wrong.SetVisible(!holds);
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const auto own = OwnAlliance();
        if (!own) return;
        const CityHolder holder(cityId);
        lbGuildName->SetVisible(!holder.isDark);
        lbGuildEmptyName->SetVisible(holder.isDark);
        if (holder.isDark || holder.guild) ShowHolder(holder.guild, *lbGuildName, *ndGuildFlag);
        SetLocalString(*lbArmyAmt, ResidentCount(cityId));
        income.Show(cityId, true);

        const DeclarationTerms terms(*own, cityId);
        const bool counts = terms.level > 0;
        ndOccupyLimit->SetVisible(counts);
        lbOccupyLimit->SetVisible(counts);
        MoveToFirstPlaces({&*ndOccupyLimit, &*ndDeclareLimit, &*ndForceLimit});
        MoveToFirstPlaces({&*lbOccupyLimit, &*lbDeclareLimit, &*lbForceLimit});
        if (counts) SetLocalString(*lbOccupyLimit, terms.amount, terms.level);
        ShowCheckMark(*imgOccupyLimitRight, *imgOccupyLimitWrong, terms.HasEnoughCities());
        SetLocalString(*lbDeclareLimit, terms.declarations);
        ShowCheckMark(*imgDeclareLimitRight, *imgDeclareLimitWrong, terms.declarations > 0);
        SetLocalString(*lbForceLimit, terms.free, terms.freed, terms.force);
        ShowCheckMark(*imgForceLimitRight, *imgForceLimitWrong, terms.HasEnoughForce());
        ShowCitiesToGiveUp(CitiesOf(own->dataId()), terms.capacity >= terms.force, terms.free >= terms.force);
        declareAllMatch = terms.CanDeclare();
        GrayNode(*btDeclare, !declareAllMatch);
    }

    void ShowCitiesToGiveUp(const PtrsTo<record::warmap>& held, bool canHelp, bool isEnough) {
        std::vector<std::string> names;
        for (const auto& one : held)
            if (one->retreat() != 0) names.push_back(GetDesc(War().GetWarMapTmpl(one->cityId()).name()));
        lbSelRetreat->SetVisible(canHelp && !names.empty());
        lbNeedSelRetreat->SetVisible(canHelp && names.empty() && !isEnough);
        btSelRetreat->SetVisible(lbSelRetreat->IsVisible() || lbNeedSelRetreat->IsVisible());
        if (names.empty()) return;
        if (names.size() == 1)
            SetLocalString(*lbSelRetreat, names[0]);
        else
            SetLocalString(*lbSelRetreat,
                           GetDesc(names.size() == 2 ? "{1},{2}" : "{1},{2}等", names[0], names[1]));
    }
};

const ViewClass warDeclareView{"war.uiwardeclare",
                               {.layout = "ui/campaign_battle/campaign_declarewar.csb", .popup = true},
                               Make<UIWarDeclare>};

}  // namespace
