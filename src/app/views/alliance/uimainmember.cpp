#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/models/alliancerequests.h"
#include "app/views/alliance/memberrow.h"
#include "app/views/alliance/uialliancereward.h"
#include "app/views/alliance/uimembertitle.h"
#include "base/log.h"
#include "engine/button.h"
#include "record/alliance.h"
#include "rules/clock/servertime.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Members ranked by this week's devotion, and the chest for the player's rank.
class UIMainMember final : public ViewBase {
    Member<Node> lyTitle{*this, "lyTitle"}, lyList{*this, "lyList"}, ndDevote{*this, "ndDevote"},
        ndChest{*this, "ndChest"}, ndCountdown{*this, "ndCountdown"};
    Member<Text> lbPlace{*this, "lbPlace"}, lbDevote{*this, "lbDevote"}, lbCountdown{*this, "lbCountdown"};
    Member<Widget> btChest{*this, "btChest"}, btHelp{*this, "btHelp"};
    std::shared_ptr<UIMemberTitle> title;
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        ndChest->SetVisible(false);
        ndCountdown->SetVisible(false);
        auto alliance = OwnAlliance();
        if (!alliance) return printMismatch("player not in alliance!?");
        title = AppStatic->createViewAs<UIMemberTitle>("alliance.uimembertitle", alliance);
        PutInto(*lyTitle, title);
        list = AddGrid(*lyList, {.viewName = "alliance.uimembernode",
                                 .cellSize = {700, 62},
                                 .update = [](MemberRow& row, const PtrTo<record::guildmember>& member,
                                              int index) { row.onUpdate(member, index + 1); },
                                 .touched =
                                     [](const script::Value& member, int, MemberRow& row) {
                                         AppStatic->createViewAs<HintBase>("alliance.hintmember", member)
                                             ->ShowHint(row.GetHintPos(), HintSide::Right);
                                     }});
        SetIcon(*ndDevote, "currency/devote");
        SetHintString(*btHelp, GetDesc("通过联盟互动可以增加贡献"), *btHelp, HintSide::Up);
        Refresh();
        list->ScrollToStart();
        ReqAllianceMemberData(alliance->dataId(),
                              WeakCallback([this](const PtrsTo<record::guildmember>&) { Refresh(); }));
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        auto alliance = OwnAlliance();
        auto own = OwnMembership();
        if (!alliance) return;  // the player has just been removed from the alliance
        title->onUpdate(alliance);
        PtrsTo<record::guildmember> members = Alliances().GetMemberDataByDevote(alliance->dataId());
        list->UpdateData({members.begin(), members.end()});
        for (size_t i = 0; i < members.size(); ++i)
            if (members[i]->dataId() == own->dataId())
                ShowOwn(*own, static_cast<int64_t>(i) + 1, alliance->level());
    }

    void ShowOwn(const record::guildmember& own, int64_t place, int64_t level) {
        const DevotionRankRange* band = Alliances().GetDevoteRewardTmpl(level, place);
        SetLocalString(*lbPlace, place,
                       band ? RankRangeText(*band, Alliances().GetMaxMember(level), true) : "");
        lbDevote->SetText(script::Value(own.weekDevote() + own.devote()).Text());

        const int64_t won = own.chest();
        ndChest->SetVisible(won != 0);
        ndCountdown->SetVisible(won == 0);
        if (won)
            StopTimeCountDown(*lbCountdown);
        else
            SetTimeCountDown(*lbCountdown, {}, TodayAt(24));
        btChest->OnClick([won, level, first = band ? band->rank : 0] {
            won ? OpenDevoteRewards(won >> 16 & 0xff, won & 0xffff) : OpenDevoteRewards(level, first);
        });
    }
};

const ViewClass mainMemberView{
    "alliance.uimainmember", {.layout = "ui/alliance/main_member.csb"}, Make<UIMainMember>};

}  // namespace
