#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/deliveredart.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/windowsize.h"
#include "app/models/askforpayment.h"
#include "app/views/base/costwidgets.h"
#include "app/views/combat/soldierslots.h"
#include "app/views/hero/heroparts.h"
#include "app/views/war/shadowcard.h"
#include "config/warmap.h"
#include "engine/button.h"
#include "message/warmap.h"
#include "record/army.h"
#include "record/warmap.h"
#include "rules/army/teammgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityshadows.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/warrecords.h"

using namespace engine;

namespace {

// Leaves shadows of the player's teams in a city, and removes them. A shadow is a copy of a team that defends
// the city.
class UICityShadow final : public ViewBase {
    struct TeamLine : Scope {
        Member<Node> ndHero{*this, "ndHero"}, ndTeamIn{*this, "ndTeamIn"}, lbTeamNotIn{*this, "lbTeamNotIn"},
            ndCostType{*this, "ndCostType"};
        Members<Node> ndSoldier{*this, "ndSoldier"};
        Member<Text> lbTeamAmt{*this, "lbTeamAmt"}, lbCost{*this, "lbCost"};
        Member<Button> btShadow{*this, "btShadow"};
        SoldierSlots soldiers{ndSoldier, 0.5f};
    };
    Member<Node> lyShadowList{*this, "lyShadowList"}, noShadow{*this, "noShadow"};
    Member<Text> lbMyShadow{*this, "lbMyShadow"};
    Members<TeamLine> lyTeam{*this, "lyTeam"};
    Member<Button> btClose{*this, "btClose"};
    std::shared_ptr<ListView> list;
    int64_t cityId = 0;
    float aroundRows = 0;  // height of the window around the rows
    std::optional<CityShadows> shadows;

    void onCreate(CallArgs args) override {  // args: city
        cityId = WarTutorial().RealCityOf(args[0].Int());
        shadows.emplace(cityId);
        list = AddList(
            *lyShadowList,
            {.viewName = "war.shadowcard",
             .cellSize = {135, 0},
             .update = [this](ShadowCard& card, const script::Value&,
                              int index) { card.Show(shadows->All().at(static_cast<size_t>(index))); },
             .touched = [this](const script::Value&, int number) { RemoveShadow(number); },
             .horizontal = true});
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        if (lyTeam.Count() > 0)
            aroundRows = getResourceNode()->GetSize().height - lyTeam[1].Root().Parent()->GetSize().height;
        Refresh();
    }

    void Refresh() {  // the shadows decide which teams can leave one, so both are updated
        const KeepCurrent kept(*this, [this] { Refresh(); });
        shadows->Count();
        ShowShadows();
        ShowTeams();
    }

    void ShowShadows() {
        const auto& all = shadows->All();
        ListRows rows;
        for (const auto& shadow : all) rows.push_back(shadow.team);
        list->UpdateData(rows);
        SetLocalString(*lbMyShadow, all.size(), shadows->Limit());
        noShadow->SetVisible(all.empty());
    }

    void RemoveShadow(int number) {
        if (IsHastyTap()) return;
        RefuseHastyNextTap();  // the next shadow moves into this place
        const CityShadows::Shadow& shadow = shadows->All().at(static_cast<size_t>(number - 1));
        AskServer(*this, request::War_CityShadowDestroy{.cityId = shadow.city, .pos = shadow.team->pos()},
                  [] { FloatMsg("删除成功", true); });
    }

    // ---- the teams that can leave a shadow

    void ShowTeams() {
        for (int place = 1; place <= lyTeam.Count(); ++place) {
            const auto team = OneRecord<record::team>({.pos = place});
            const bool isInWar = team && WarArmyOf(*team);
            lyTeam[place].Root().SetVisible(isInWar);
            if (!isInWar) continue;
            ShowTeam(lyTeam[place], team);
        }
        FitRows();
    }

    // Fits the window to the number of rows. If the layout closes the gaps between the rows, the window is
    // reduced by the free space.
    void FitRows() {
        if (lyTeam.Count() == 0 || !IsPlacedByParent(lyTeam[1].Root())) return;
        Node& window = *getResourceNode();
        ResizeWindow(window,
                     {window.GetSize().width, aroundRows + lyTeam[1].Root().Parent()->GetSize().height});
    }

    double Price() const { return War().GetWarCityBuildingPowerTmpl(cityId).shadowSilver(); }

    void ShowTeam(TeamLine& line, const PtrTo<record::team>& team) {
        if (const auto hero = GetRecord<record::hero>(team->heroId())) {
            const HeroFacts facts = HeroFactsOf(hero);
            SetIcon(*line.ndHero, HeroHeadIcon(facts.tmpl.icon()));
            ShowHeroDetails(line, facts);
        }
        line.soldiers.ShowTeam(team);
        const bool isHere = shadows->IsTeamInCity(*team);
        line.ndTeamIn->SetVisible(isHere);
        line.lbTeamNotIn->SetVisible(!isHere);
        SetCostComp({.icon = &*line.ndCostType, .amount = &*line.lbCost},
                    {DROP_TYPE::Currency, CURRENCY_TYPE::Silver, Price()});
        GrayNode(*line.btShadow, !shadows->WhyNotAddShadow(*team).empty());
        SetLocalString(*line.lbTeamAmt, shadows->CountOfHero(WarArmyOf(*team)->heroTmplId()),
                       shadows->LimitOfHero());
        line.btShadow->OnClick([this, team] { CreateShadow(*team); });
    }

    void CreateShadow(const record::team& team) {
        if (const std::string refusal = shadows->WhyNotAddShadow(team); !refusal.empty())
            return FloatMsg(refusal, false);
        if (!AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::Silver, Price()})) return;
        AskServer(*this,
                  request::War_CityShadowCreate{.playerId = PlayerId(),
                                                .cityId = cityId,
                                                .pos = shadows->PlaceForShadow(team),
                                                .teamId = team.dataId()},
                  [this] {
                      const int64_t devotion =
                          War().GetWarCityBuildingPowerTmpl(cityId).rewardCountryDevote();
                      FloatMsg(GetDesc("获得{1}国家贡献", devotion), true);
                  });
    }
};

const ViewClass cityShadowView{
    "war.uicityshadow",
    {.layout = "ui/campaign_battle/nation/nation_cityinfo_phantom.csb", .popup = true},
    Make<UICityShadow>};

}  // namespace
