#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/signalcolors.h"
#include "app/controls/tableviewutil.h"
#include "app/models/alliancerequests.h"
#include "app/views/alliance/memberrow.h"
#include "app/views/alliance/uiflag.h"
#include "app/views/alliance/ways.h"
#include "app/views/base/features.h"
#include "message/alliance.h"
#include "record/alliance.h"
#include "record/player.h"
#include "rules/social/alliancemanager.h"
#include "rules/social/writtentext.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

class UIInfoTitle final : public ViewBase {
    Member<Text> lbName{*this, "lbName"}, lbLeader{*this, "lbLeader"}, lbDesc{*this, "lbDesc"};

    void onCreate(CallArgs args) override { onUpdate(*RecordArgument<record::guild>(args, 0)); }

  public:
    void onUpdate(const record::guild& alliance) {
        SetLocalString(*lbName, alliance.tinyName(), alliance.name());
        SetLocalString(*lbLeader, alliance.presName());
        lbDesc->SetText(TranslateServerText(alliance.outDesc()));
    }
};

// Why the player can't join the alliance, or "" if they can.
const char* Refusal(const record::guild& alliance) {
    auto own = OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()});
    if (OwnMembership()) return "你已经有联盟了";
    if (alliance.joinStyle() == JoinStyle::Closed) return "禁止申请";
    if (PlayerRecord()->level() < alliance.joinMinLv()) return "等级不足";
    if (alliance.memberAmt() >= Alliances().GetMaxMember(alliance.level())) return "联盟人数已满";
    if (alliance.countryId() != (own ? own->countryId() : 0)) return "不是相同国家联盟";
    return "";
}

std::string JoinRuleText(int64_t style, int64_t level) {
    if (style != JoinStyle::Open && style != JoinStyle::Reviewed) return GetDesc("禁止申请");
    const bool open = style == JoinStyle::Open;
    if (level == 0) return GetDesc(open ? "任何人都可以加入" : "任何人都可以申请");
    return GetDesc(open ? "需要{1}级以上可加入" : "需要{1}级以上可申请", level);
}

// Public information about an alliance.
class UIAllianceInfo final : public ViewBase {
    Member<Node> ndFlag{*this, "ndFlag"}, lyHead{*this, "lyHead"}, lyList{*this, "lyList"},
        imgNoBack{*this, "imgNoBack"};
    Member<Text> lbLevel{*this, "lbLevel"}, lbMembers{*this, "lbMembers"}, lbJoinStyle{*this, "lbJoinStyle"};
    Member<Button> btJoin{*this, "btJoin"}, btNotes{*this, "btNotes"}, btClose{*this, "btClose"},
        btBack{*this, "btBack"};
    std::shared_ptr<UIFlag> flag;
    std::shared_ptr<UIInfoTitle> head;
    PtrTo<record::guild> alliance;

    void onCreate(CallArgs args) override {  // "guild" record
        alliance = RecordArgument<record::guild>(args, 0);
        BindExitButtons(*btClose, *btBack, *imgNoBack);
        flag = UIFlag::AddTo(*ndFlag);
        head = AppStatic->createViewAs<UIInfoTitle>("alliance.uiinfotitle", alliance);
        PutInto(*lyHead, head);
        btNotes->OnClick([this] { OpenFeature("alliance.uiguestbook", alliance->dataId()); });
        btJoin->OnClick([this] { JoinAlliance(); });
        Show();
        ListMembers();
    }

    void Show() {
        flag->Show(*alliance);
        head->onUpdate(*alliance);
        SetLocalString(*lbLevel, alliance->level());
        SetLocalString(*lbMembers, alliance->memberAmt(), Alliances().GetMaxMember(alliance->level()));
        const bool refused = *Refusal(*alliance), isOpen = alliance->joinStyle() == JoinStyle::Open;
        lbJoinStyle->SetText(JoinRuleText(alliance->joinStyle(), alliance->joinMinLv()));
        lbJoinStyle->SetSignalColor(refused ? lackingColor : Color{});
        btJoin->SetTitle(GetDesc(isOpen ? "加入" : "申请加入"));
        GrayNode(*btJoin, refused);
    }
    void JoinAlliance() {
        if (const char* refusal = Refusal(*alliance); *refusal) return FloatMsg(refusal, false);
        if (IsHastyTap()) return;
        const auto showResult = WeakCallback([this] {
            const bool isIn = OwnMembership() || alliance->joinStyle() == JoinStyle::Open;
            isIn ? EnterOwnAlliance(*this) : FloatMsg("申请成功", true);
        });
        // Reloads the alliance before the result is shown: its joining rule may have changed while the page
        // was open, and some servers send changes only on request.
        AskServer(*this, request::Guild_Join{.playerId = PlayerId(), .guildId = alliance->dataId()},
                  [showResult] { OwnMembership() ? showResult() : ReqNewAlliance(showResult); });
    }

    void ListMembers() {
        EnsureSize(*lyList, {690, 270});
        auto list = AddGrid(*lyList, {.viewName = "alliance.uiinfonode",
                                      .cellSize = {690, 68},
                                      .update = [](MemberRow& row, const PtrTo<record::guildmember>& member,
                                                   int index) { row.onUpdate(member, index + 1); },
                                      .touched =
                                          [](const script::Value& member, int, MemberRow& row) {
                                              constexpr int profileOnly = 1;
                                              auto hint = AppStatic->createViewAs<HintBase>(
                                                  "alliance.hintmember", member, profileOnly);
                                              hint->ShowHint(row.GetHintPos(), HintSide::Right);
                                          }});
        ReqAllianceMemberData(
            alliance->dataId(),
            WeakCallback([this, list = list.get()](const PtrsTo<record::guildmember>& members) {
                if (const auto now = GetRecord<record::guild>(alliance->dataId())) alliance = now;
                Show();
                list->UpdateData({members.begin(), members.end()});
                list->ScrollToStart();
            }));
    }
};

const ViewClass title{"alliance.uiinfotitle", {.layout = "ui/alliance/info_title.csb"}, Make<UIInfoTitle>};
const ViewClass allianceInfoView{
    "alliance.uiallianceinfo", {.layout = "ui/alliance/info.csb", .autoLayout = true}, Make<UIAllianceInfo>};

}  // namespace
