// Castles that can be raided now, and when the truce begins or ends: "campaignmap.uisidebarraid" (the map).
#include "app/controls/app.h"
#include "app/controls/component/baseutil.h"
#include "app/controls/component/listening.h"
#include "app/controls/component/tableviewutil.h"
#include "app/controls/component/timeutil.h"
#include "app/controls/component/viewutil.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/uisidebarraidnode.h"
#include "engine/text.h"
#include "rules/clock/servertime.h"
#include "rules/records/sortby.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

constexpr int64_t day = 86400;

// Moments of the daily truce, each the next one from now.
struct Truce {
    int64_t start, middle, end;
};
Truce NextTruce() {
    const script::Table window = LogicGlobalDef.List("Raid_TruceTime");
    const auto seconds = [&](const char* key) {
        const script::Table at = window.Sub(key);
        return at.Int("hour") * 3600 + at.Int("min") * 60 + at.Int("second");
    };
    const int64_t from = seconds("from"), length = (seconds("to") - from + day) % day, now = ServerTime(),
                  midnight = TodayAt(0);
    const auto next = [=](int64_t at) {
        int64_t time = midnight + at % day;
        return time <= now ? time + day : time;
    };
    return {next(from), next(from + length / 2), next(from + length)};
}

class UISideBarRaid final : public ViewBase {
    Member<engine::Text> lbTime{*this, "lbTime"};
    Member<Node> lyList{*this, "lyList"};
    std::shared_ptr<CampaignMap> map;
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs args) override {
        map = args[0].As<CampaignMap>();
        list = New<ListView>(lyList->GetSize());
        list->SetAnchor({0, 0});
        lyList->AddChild(list);
        const float width = lyList->GetSize().width;
        list->Setup(
            {.viewName = "campaignmap.uisidebarraidnode",
             .sizeOf =
                 [width](const script::Value& target, int) {
                     return Size{width, UISideBarRaidNode::Height(target.Need<Record>())};
                 },
             .update = [](Node& row, const script::Value& target,
                          int) { dynamic_cast<UISideBarRaidNode&>(row).onUpdate(target.Need<Record>()); },
             .touched = [this](const script::Value& target, int,
                               Node&) { GoTo(target["targetPlayerSite"].Int()); }});
        ListenPlayerDataChange(*this, {"raidtarget"}, [this] { Refresh(); });
        Refresh();
    }

    void GoTo(int64_t site) {
        if (War().GetRaidStatus() != 1) return FloatMsg("已进入休战期，无法作战", false);
        map->MoveCameraToCity(site, {.tap = true, .waits = true});
    }

    void Refresh() {
        const int status = War().GetRaidStatus();
        const Truce truce = NextTruce();
        struct Next {
            const char* text;
            int64_t time;
        };
        const Next next = status == 1   ? Next{"{1}后休战", truce.start}
                          : status == 2 ? Next{"{1}后刷新", truce.middle}
                                        : Next{"{1}后开战", truce.end};
        SetTimeCountDown(
            *lbTime,
            [text = next.text](int64_t left) {
                return GetDesc(text, DescTime("hhmmss", left, {.maxUnits = 2}));
            },
            next.time + 1, [this] { Refresh(); });
        RecordList targets;
        if (status < 3)
            for (const RecordPtr& target : AllRecords("raidtarget"))
                if (target->Int("endTime") > ServerTime()) targets.push_back(target);
        SortBy(targets, "targetPlayerLevel", true);
        list->UpdateData(ListRows(targets.begin(), targets.end()));
    }
};

const ViewClass view{"campaignmap.uisidebarraid",
                     {.layout = "ui/campaign_battle/map_sidebar_battle.csb"},
                     Make<UISideBarRaid>};

}  // namespace
