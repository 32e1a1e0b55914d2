#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/views/base/animationutil.h"
#include "config/heroes.h"
#include "config/lands.h"
#include "engine/widget.h"
#include "message/lands.h"
#include "record/army.h"
#include "record/world.h"
#include "rules/army/teamstate.h"
#include "rules/clock/servertime.h"
#include "rules/economy/droptypes.h"
#include "rules/hero/heromanager.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/respoint.h"

using namespace engine;

namespace {

// One of the player's teams, and whether its gathered goods can be collected.
class TeamHead final : public ViewBase {
    enum State { Idle, Gathering, Complete };
    Member<Node> nodeIcon{*this, "nodeIcon"}, heroQuality{*this, "heroQuality"},
        panelBusy{*this, "panelBusy"}, nodeBox{*this, "nodeBox"};
    Member<Widget> btnHero{*this, "btnHero"};
    int64_t team = 0;
    State state = Idle;

    void onCreate(CallArgs) override {
        btnHero->OnClick([this] { Tap(); });
    }

    void Update(int64_t id) {
        team = id;
        const auto record = GetRecord<record::team>(team);
        const auto hero = record ? GetRecord<record::hero>(record->heroId()) : nullptr;
        if (!hero) return;
        const config::hero tmpl = Heroes().GetHeroTemplate(hero->tmplId());
        SetQuality(*heroQuality, tmpl.quality());
        SetIcon(*nodeIcon, "head/" + tmpl.icon());
        UpdateState();
    }

    // The resource field at which the team gathers, and its template.
    std::pair<PtrTo<record::respoint>, config::field> Field() const {
        const auto field = OneRecord<record::respoint>({.teamId = team});
        const config::landplace building = field ? Buildings().GetBuildingTmpl(field->buildId()) : nullptr;
        return {field, building ? ResPoints().GetResPointTmpl(building.param()) : nullptr};
    }

    void UpdateState() {
        const KeepCurrent kept(*this, [this] { UpdateState(); });
        const auto record = GetRecord<record::team>(team);
        const bool isBusy = record && !TeamState::Of(*record).IsFree();
        if (!isBusy) state = Idle;
        const auto [field, tmpl] = Field();
        if (isBusy && state != Complete && field && tmpl)
            state = IsInFuture(field->startTime() + tmpl.gatherTime()) ? Gathering : Complete;
        panelBusy->SetVisible(isBusy && state != Complete);
        SetSkeletonAnima(*nodeBox, state == Complete ? "skeleton/ui/mapbox" : "");
    }

    void Tap() {
        const auto [field, tmpl] = Field();
        if (state == Complete && field && tmpl && tmpl.Has("dropList")) {
            for (const Drop& drop : ReadDrops(tmpl.dropList()))
                if (drop.fixed && GetRootDropType(drop.type) == DROP_TYPE::Currency)
                    ResourceGet(static_cast<int>(drop.param), static_cast<int64_t>(drop.amount),
                                nodeBox->ToWorld({}), {}, true);
            return AskServer(request::Building_ResPointCollect{.buildId = field->buildId()});
        }
        if (const auto record = GetRecord<record::team>(team))
            AppStatic->enterScene("hero.uihero", record->heroId());
    }

    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{{{"Update", script::Method<&TeamHead::Update>}},
                                             ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass teamHeadView{
    "worldmap.ui.uiherohead", {.layout = "ui/worldmap/map_herohead.csb"}, Make<TeamHead>};

}  // namespace
