#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/views/base/floatbonus.h"
#include "app/views/liveness/uilivenessforcetier.h"
#include "config/country.h"
#include "message/season.h"
#include "record/country.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/livenessmgr.h"

using namespace engine;

namespace {

constexpr float rowHeight = 63;

// The daily rewards that a country's force gives to each of its members.
class UILivenessForceBonus final : public ViewBase {
    Member<Node> lyList{*this, "lyList"}, ndBonus{*this, "ndBonus"}, lbNoBonus{*this, "lbNoBonus"};
    Member<engine::Text> lbNextTime{*this, "lbNextTime"}, lbBonusTime{*this, "lbBonusTime"},
        lbBonusForce{*this, "lbBonusForce"};
    Members<BonusSlot> lyRwd{*this, "lyRwd"};
    Member<Button> btTake{*this, "btTake"};
    std::shared_ptr<ListView> list;
    config::countrybonus toTake, current;
    int64_t force = 0;

    void onCreate(CallArgs) override {
        list =
            AddList(*lyList, {.viewName = "liveness.uilivenessforcetier",
                              .cellSize = {0, rowHeight},
                              .update = [this](UILivenessForceTier& row, const config::countrybonus& tier) {
                                  row.Update(tier, tier == current, force);
                              }});
        Refresh();
        ScrollToCurrent();
        btTake->OnClick([this] { Take(); });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        LivenessMgr& liveness = TheLiveness();
        SetTimeCountDown(*lbNextTime, {}, liveness.GetForceNextBonusTime());
        std::optional<LivenessMgr::ForceBonus> open = liveness.ClaimableForceBonus();
        toTake = open ? open->tmpl : nullptr;
        ndBonus->SetVisible(bool(toTake));
        lbNoBonus->SetVisible(!toTake);
        if (toTake) {
            int64_t hours = (liveness.GetForceBonusTime() - TodayAt(0) + secondsPerDay) / 3600 % 24;
            SetLocalString(*lbBonusTime, hours);
            SetLocalString(*lbBonusForce, open->force);
            ShowBonus(lyRwd, toTake);
        }
        auto country = CampaignMapMgr::Country();
        force = country ? country->force() : 0;
        current = country ? liveness.GetForceBonusDropTmpl(force) : nullptr;
        const auto& tiers = liveness.ForceBonusTmpls();
        list->UpdateData(ListRows(tiers.begin(), tiers.end()));
    }

    // Scrolls so that the tier of the player's country is the lowest visible row.
    void ScrollToCurrent() {
        const std::vector<config::countrybonus>& tiers = TheLiveness().ForceBonusTmpls();
        auto own = std::find(tiers.begin(), tiers.end(), current);
        if (!current || own == tiers.end()) return;
        float below = rowHeight * static_cast<float>(tiers.end() - own - 1);
        list->SetOffset({0, std::max(list->MinimumOffset().y, list->MaximumOffset().y - below)});
    }

    void Take() {
        if (!toTake) return;
        AskServer(*this, request::War_ForceBonusTake(), [taken = toTake] {
            for (const Drop& drop : ReadDrops(taken.dropList())) FloatDrop(drop);
        });
    }
};

const ViewClass livenessForceBonusView{"liveness.uilivenessforcebonus",
                                       {.layout = "ui/campaign_battle/map_active_power.csb"},
                                       Make<UILivenessForceBonus>};
const ViewDot livenessForceBonusDot{"liveness.uilivenessforcebonus",
                                    [] { return bool(TheLiveness().ClaimableForceBonus()); }};

}  // namespace
