#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/usedplaces.h"
#include "app/controls/viewstack.h"
#include "app/models/alliancenews.h"
#include "app/views/alliance/guildchange.h"
#include "app/views/alliance/memberoperations.h"
#include "app/views/alliance/uiflagedit.h"
#include "app/views/base/features.h"
#include "base/log.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "message/alliance.h"
#include "record/alliance.h"
#include "rules/social/alliancemanager.h"
#include "rules/social/writtentext.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

using Right = AllianceManager::Authority;

void ChangeFlag() {
    const auto alliance = OwnAlliance();
    const FlagOption now{static_cast<int>(alliance->flag()), static_cast<int>(alliance->fColor()),
                         static_cast<int>(alliance->fEmblem())};
    OpenFeature("alliance.uiflagedit", ToValue(now), Callback([](CallArgs answer) {
                    const FlagOption chosen = ReadFlagOption(answer[0]);
                    SendGuildChange({{AllianceChangeKey::Flag, {chosen[0], chosen[1], chosen[2]}}},
                                    [](const ChangeErrors& errors) {
                                        for (const auto& [key, error] : errors) FloatMsg(error, false);
                                    });
                }));
}

void ShowOtherAlliances() {
    enum { ManageTab = 4, BrowseTab = 1, OtherCountries = 1 };
    ViewStack.pushView([] { AppStatic->enterScene("alliance.uialliancemain", int{ManageTab}); });
    AppStatic->enterScene("alliance.uialliancelist", int{BrowseTab}, int{OtherCountries});
}

void LeaveAlliance() {
    const auto own = OwnMembership();
    if (!own) return printMismatch("player not in alliance!?");
    if (own->authority() == AllianceRank::Leader &&
        Alliances().GetMemberDataByDevote(own->guildId()).size() > 1)
        return FloatMsg("帮派还有其他成员，不能解散", false);
    Confirm({.text = GetDesc("确定要退出联盟吗？"),
             .ok =
                 [] {
                     AskServer(request::Guild_Member{.playerId = PlayerId(), .operation = MemberOp::Remove},
                               [] { ViewStack.openBottom(); });
                 },
             .okTitle = "确定",
             .cancelTitle = "取消"});
}

struct Entry {
    const char *label, *right;  // `right` is null if all members may do it
    void (*action)();
};
const Entry entries[] = {
    {"更改名称", Right::Change, [] { OpenFeature("alliance.uinameedit"); }},
    {"更改公告", Right::Change,
     [] { OpenFeature("alliance.uidescedit", TranslateServerText(OwnAlliance()->inDesc()), true); }},
    {"更改宣言", Right::Change,
     [] { OpenFeature("alliance.uidescedit", TranslateServerText(OwnAlliance()->outDesc()), false); }},
    {"更改旗帜", Right::Change, ChangeFlag},
    {"入门审批", Right::Apply, [] { OpenFeature("alliance.uiverify"), AllianceNews::WatchApply(); }},
    {"邀请成员", Right::Invite, [] { OpenFeature("alliance.uiallianceinvite"); }},
    {"群发邮件", Right::Mail, [] { OpenFeature("mail.uimailwrite", 2); }},
    {"联盟留言", nullptr, [] { OpenFeature("alliance.uiguestbook", OwnAlliance()->dataId()); }},
    {"其他联盟", nullptr, ShowOtherAlliances},
    {"退出联盟", nullptr, LeaveAlliance},
};

// Buttons for managing the alliance. Those that the member's rank doesn't allow are grey.
class UIMainManage final : public ViewBase {
    struct Slot : Scope {
        Member<Node> ndIcon{*this, "ndIcon"}, imgDot{*this, "imgDot"};
        Member<engine::Text> lbName{*this, "lbName"};
    };
    PlacesInOrder<Slot> slots{*this, "slots"};

    void onCreate(CallArgs) override { onUpdate(); }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        const auto member = OwnMembership();
        for (int i = 1; i <= slots.Count(); ++i) {
            auto& button = slots[i].RootAs<Button>();
            button.SetVisible(i <= static_cast<int>(std::size(entries)));
            if (!button.IsVisible()) continue;
            const Entry& entry = entries[i - 1];
            const bool may = !entry.right || Alliances().HaveAuthority(member, entry.right);
            slots[i].lbName->SetText(GetDesc(entry.label));
            SetIcon(*slots[i].ndIcon, "alln/m" + std::to_string(i));
            slots[i].imgDot->SetVisible(entry.right == Right::Apply && AllianceNews::IsHaveApply());
            GrayNode(button, !may);
            button.OnClick(
                [&entry, may] { may&& OwnAlliance() ? entry.action() : FloatMsg("权限不足", false); });
        }
    }
};

const ViewClass mainManageView{
    "alliance.uimainmanage", {.layout = "ui/alliance/main_manage.csb"}, Make<UIMainManage>};

}  // namespace
