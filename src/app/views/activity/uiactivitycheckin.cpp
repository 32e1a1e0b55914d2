#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/tableviewutil.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/activity/activitypage.h"
#include "app/views/base/dropcell.h"
#include "app/views/base/features.h"
#include "config/activities.h"
#include "message/activity.h"
#include "rules/economy/activitymgr.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

SignDays& TheSignDays() { return Activities().signDays; }

// One day's reward.
class UIActivityCheckInNode final : public ViewBase {
    Member<Node> ndDrop{*this, "ndDrop"}, imgToday{*this, "imgToday"};
    Member<engine::Text> lbDay{*this, "lbDay"};
    ViewPtr drop;

    void onCreate(CallArgs) override { drop = AddDropCell(*ndDrop); }

  public:
    void onUpdate(const config::signinday& day) {
        int64_t id = day.id();
        ShowDropCell(*drop, Drop(day.dropList().Sub(1)),
                     {.named = false, .taken = id <= SignDays::ClaimedDays()});
        SetLocalString(*lbDay, id);
        imgToday->SetVisible(id == TheSignDays().DayToClaim());
    }
};

// Daily login rewards. A tap on today's reward claims it, a tap on another day's reward shows its contents.
class UIActivityCheckIn final : public ViewBase {
    Member<engine::Text> lbSigned{*this, "lbSigned"};
    Member<Node> lyList{*this, "lyList"};
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        list = AddGrid(*lyList, {.viewName = "activity.uiactivitycheckinnode",
                                 .cellSize = {120, 120},
                                 .update = [](UIActivityCheckInNode& cell,
                                              const config::signinday& day) { cell.onUpdate(day); },
                                 .touched = [this](const config::signinday& day) { TakeOrPreview(day); }});
        Refresh();
        list->ScrollToStart();
        RegisterGuidePlace(*this, "today", [this](int64_t) {
            return FindRowPlace(
                list, [](const script::Value& day) { return day["id"].Int() == TheSignDays().DayToClaim(); });
        });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        SignDays::Round round = TheSignDays().GetCurSignTmplAry();
        lbSigned->SetText(GetDesc("已签到：{1}次", round.taken));
        list->UpdateData(ListRows(round.days.begin(), round.days.end()));
    }

    void TakeOrPreview(const config::signinday& day) {
        enum { Received, Taken, Preview };
        auto show = [drops = day.dropList()](int state) {
            OpenFeature("activity.uiactivityget", drops, state);
        };
        if (day.id() != TheSignDays().DayToClaim())
            return show(day.id() <= SignDays::ClaimedDays() ? Taken : Preview);
        AskServer(*this, request::Activity_SignIn(), [show] { show(Received); });
    }
};

const ViewClass activityCheckInView{
    "activity.uiactivitycheckin", {.layout = "ui/activity/activity_checkin.csb"}, Make<UIActivityCheckIn>};
const ViewClass activityCheckInNodeView{"activity.uiactivitycheckinnode",
                                        {.layout = "ui/activity/activity_checkin_node.csb"},
                                        Make<UIActivityCheckInNode>};
const ActivityPage activityCheckInPage{"sign",
                                       {.shows = [] { return !TheSignDays().AreAllClaimed(); },
                                        .dot = [] { return TheSignDays().DayToClaim() != 0; }}};

}  // namespace
