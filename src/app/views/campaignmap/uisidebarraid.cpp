// Page with the castles that can be raided now and the time until the truce begins or ends:
// "campaignmap.uisidebarraid" (the map).
#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/models/campaignmap/truce.h"
#include "app/models/guide/wartutorialsteps.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/uisidebarraidnode.h"
#include "engine/text.h"
#include "record/city.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/records/sortby.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

using namespace engine;

namespace {

class UISideBarRaid final : public ViewBase {
    Member<engine::Text> lbTime{*this, "lbTime"}, lbNone{*this, "lbNone"};
    Member<Node> lyList{*this, "lyList"};
    std::shared_ptr<CampaignMap> map;
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs args) override {
        map = args.GetOrThrow<CampaignMap>(0, "the war map");
        EnsureSize(*lyList, {228, 475});
        list = AddList(
            *lyList,
            {.viewName = "campaignmap.uisidebarraidnode",
             .sizeOf =
                 [](const script::Value& target, int) {
                     return Size{0, UISideBarRaidNode::RowHeight(target.GetOrThrow<record::raidtarget>())};
                 },
             .update = [](UISideBarRaidNode& row, const record::raidtarget& target) { row.onUpdate(target); },
             .touched = [this](const script::Value& target) { GoTo(target["targetPlayerSite"].Int()); }});
        Refresh();
    }

    void GoTo(int64_t site) {
        if (War().GetRaidStatus() != 1) return TellTruceHours("已进入休战期，无法作战", "Raid_TruceTime");
        map->MoveCameraToCity(site, {.tap = true, .waits = true});
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const int status = War().GetRaidStatus();
        const CampaignMapMgr::Truce truce = War().NextTruce();
        struct RaidCountdown {
            const char* text;
            int64_t time;
        };
        const RaidCountdown next = status == 1   ? RaidCountdown{"{1}后休战", truce.start}
                                   : status == 2 ? RaidCountdown{"{1}后刷新", truce.middle}
                                                 : RaidCountdown{"{1}后开战", truce.end};
        SetTimeCountDown(
            *lbTime,
            [text = next.text](int64_t left) {
                return GetDesc(text, DescTime("hhmmss", left, {.maxUnits = 2}));
            },
            next.time);
        PtrsTo<record::raidtarget> targets;
        if (status < 3)
            for (const auto& target : AllRecords<record::raidtarget>())
                if (IsInFuture(target->endTime())) targets.push_back(target);
        lbNone->SetVisible(targets.empty());
        SetLocalString(*lbNone);
        const auto player = OneRecord<record::player>();
        // Raids are available after the war tutorial.
        if (player && player->warGuide() == TutorialState::Running) {
            const std::string next = TutorialSteps().DescribeNextCityToAttack();
            lbNone->SetText(GetDesc("请先完成【国王任务】") + (next.empty() ? "" : "\n\n" + next));
        }
        SortBy(targets, &record::raidtarget::targetPlayerLevel, true);
        list->UpdateData(ListRows(targets.begin(), targets.end()));
    }
};

const ViewClass sideBarRaidView{"campaignmap.uisidebarraid",
                                {.layout = "ui/campaign_battle/map_sidebar_battle.csb"},
                                Make<UISideBarRaid>};

}  // namespace
