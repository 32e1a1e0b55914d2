#include "app/views/liveness/uilivenessactivity.h"

#include <algorithm>

#include "app/controls/hintbase.h"
#include "app/controls/markup.h"
#include "app/controls/portraitutil.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "app/views/war/eventscores.h"
#include "config/liveness.h"
#include "config/season.h"
#include "record/season.h"
#include "rules/economy/dropmanager.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/livenessmgr.h"

using namespace engine;

namespace {

constexpr int64_t always = -1;
struct Kind {
    const char* picture;
    int64_t bit;  // the event's bit in the mask of running events
};
const std::map<int64_t, Kind> kinds{
    {ACT_TYPE_MONSTER, {"guaiwugongcheng", WAR_ACTIVITY_TYPE::TypeDef_Monster}},
    {ACT_TYPE_Holy, {"shengyouzhicheng", WAR_ACTIVITY_TYPE::TypeDef_Holy}},
    {ACT_TYPE_XunLuoJun, {"lixingxunluo", always}},
    {ACT_TYPE_CampaignFight, {"btn_break", WAR_ACTIVITY_TYPE::TypeDef_Fight}},
    {ACT_TYPE_CityJewel, {"baoxiang", WAR_ACTIVITY_TYPE::TypeDef_CityJewel}}};

std::string ScheduleText(const config::eventcard& event) {
    const config::season season = LivenessMgr::Season();
    const int64_t level = season ? season.warLevel() : 1;
    for (const config::eventtime& time : event.acTime().Rows())
        if (std::ranges::any_of(time.warlevel().Entries(),
                                [&](const script::Entry& entry) { return entry.value.Int() == level; }))
            return time.desc();
    return "";
}

bool IsSeasonRunning() {
    auto season = War().Season();
    return season && season->seasonTime() >= season->startTime();
}

const ViewClass livenessActivityView{"liveness.uilivenessactivity",
                                     {.layout = "ui/campaign_battle/map_active_activity.csb"},
                                     Make<UILivenessActivity>};

}  // namespace

void UILivenessActivity::onUpdate(const config::eventcard& event) {
    actvityName->SetText(event.acName());
    activityTime->SetText(ScheduleText(event));
    ShowInfo(event);

    DropList drops = ReadDrops(event.dropList());
    size_t index = 0;
    for (Reward& slot : panel) {
        bool used = index < drops.size();
        slot.Root().SetVisible(used);
        if (used) SetDrop(drops[index++], {.icon = &*slot.ndItem, .amount = &*slot.lbamount});
    }

    auto kind = kinds.find(event.acType());
    bool known = kind != kinds.end();
    if (known) SetIcon(*ndimgicon, std::string("liveness/") + kind->second.picture, {.async = false});
    bool runs = known && IsSeasonRunning() &&
                (kind->second.bit == always || War().GetCurWarActivityType() & kind->second.bit);
    isOpen->SetVisible(runs);
    notOpen->SetVisible(!runs);
}

void UILivenessActivity::ShowInfo(const config::eventcard& event) {
    if (const script::Function action = event.acInfo().AsFunction())
        return btnInfo->OnClick([this, action] { action.TryCall(Self()); });
    script::Table popup = event.acInfo().AsTable();
    if (!popup) return SetHintString(*btnInfo, event.acInfo().Text(), *btnInfo, HintSide::Left);
    btnInfo->OnClick([this, name = popup.Text("view"), ask = popup.IsTrue("ask")] {
        ask ? RequestScoresAndOpen(*this, name) : void(OpenFeature(name));
    });
}
