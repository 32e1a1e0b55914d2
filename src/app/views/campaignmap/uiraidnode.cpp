// A castle on the war map that can be raided, or the player's own: "campaignmap.uiraidnode".
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/controls/signalcolors.h"
#include "app/views/base/features.h"
#include "app/views/campaignmap/citynodes.h"
#include "app/views/campaignmap/raidnames.h"
#include "record/city.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/records/pastrecords.h"
#include "rules/tables/localization.h"
#include "rules/world/raidreport.h"

using namespace engine;

namespace {

class UIRaidNode final : public UICampaignCity {
    Member<engine::Text> lbName{*this, "lbName"};
    Member<Node> ndProtect{*this, "ndProtect"};
    std::weak_ptr<Node> report;
    Color plain;

    void onCreate(CallArgs args) override {
        UICampaignCity::onCreate(args);
        SetVisible(false);
        plain = lbName->TextColor();
        clickViewFunc = [this] {
            if (!report.expired() && report.lock()->Parent()) return;
            if (!OneRecord<record::raidtarget>()) return FloatMsg("需通过【北境之地】才可开启", false);
            report = OpenFeature("raid.uiinvestigate", cityConfig->id);
        };
    }

    bool customVisible() override { return OneRecord<record::raidtarget>() != nullptr; }

    void onUpdate(const WarPlace& place) override {
        const bool isNew = !cityConfig;
        UICampaignCity::onUpdate(place);
        if (isNew)
            ListenPlayerDataChange(*this, {"raidtarget"}, [this] {
                if (iconLoaded) Appear();
            });
        const KeepCurrent kept(*this, [this] {
            if (cityConfig) onUpdate(*cityConfig);
        });
        if (place.id > ownCastleSiteBase) return ShowOwn();
        const auto target = LatestRecord<record::raidtarget>({.targetPlayerSite = place.id});
        if (!target) return;
        lbName->SetSignalColor(RaidNameColor(*target, plain));
        SetLocalString(*lbName, target->targetPlayerName(), target->targetPlayerLevel());
        ShowProtection(target->targetPlayerWPTime());
    }

    void ShowOwn() {
        const auto player = OneRecord<record::player>();
        lbName->SetSignalColor(ownCastleColor);
        SetLocalString(*lbName, GetDesc("我的城堡"), player ? player->level() : 1);
        ShowProtection(WallProtectedUntil());
    }

    void ShowProtection(int64_t until) {
        SetSkeletonAnima(*ndProtect, IsInFuture(until) ? "skeleton/war/protect" : "", "Effect");
    }
};

const ViewClass raidNodeView{
    "campaignmap.uiraidnode", {.layout = "ui/campaign_battle/raid_node.csb"}, Make<UIRaidNode>};

}  // namespace
