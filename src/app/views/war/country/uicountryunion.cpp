#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/usedplaces.h"
#include "app/models/askforpayment.h"
#include "app/views/base/features.h"
#include "config/season.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/loadingbar.h"
#include "engine/richtext.h"
#include "message/country.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/unionmgr.h"

using namespace engine;
using script::Table;

namespace {

std::string LastOnlineText(int64_t time) {
    constexpr int64_t hour = 3600;
    if (time == 0) return GetDesc("在线");
    if (const int64_t days = PeriodsSince(time, secondsPerDay)) return GetDesc("{1}天前", days);
    return GetDesc("{1}小时前", PeriodsSince(time + 1, hour) + 1);  // includes the hour that has begun
}

struct MemberRow : Scope {
    Member<Text> lbName{*this, "lbName"}, lbPower{*this, "lbPower"}, lbOnline{*this, "lbOnline"},
        lbLevel{*this, "lbLevel"}, lbScore{*this, "lbScore"};
    Member<LoadingBar> barScore{*this, "barScore"};
    Member<Button> btMail{*this, "btMail"}, btExpel{*this, "btExpel"};

    void Show(const record::warcamunionplayer& member) const {
        config::warlevel level = War().GetWarCampaignlvTmplByWarlevel(member.warLevel());
        int64_t score = member.warLevelScore(), most = level ? level.maxScore() : 0;
        lbName->SetText(member.name());
        SetLocalString(*lbPower, member.fightPower());
        lbOnline->SetText(LastOnlineText(member.lastOnlineTime()));
        lbLevel->SetText(level ? GetDesc(level.name()) : "");
        lbScore->SetText(std::to_string(score));
        barScore->SetPercent(most ? 100.f * static_cast<float>(score) / static_cast<float>(most) : 0);
    }
};

// The player's war team: two players who enter seasons together, for the same country.
class UICountryUnion final : public ViewBase {
    Member<Node> lyNone{*this, "lyNone"}, lyTeam{*this, "lyTeam"}, imgDot{*this, "imgDot"};
    Member<RichText> lbNoTeam{*this, "lbNoTeam"}, lbWhy{*this, "lbWhy"};
    Member<Text> lbPrice{*this, "lbPrice"}, lbName{*this, "lbName"}, lbMembers{*this, "lbMembers"};
    Member<Button> btCreate{*this, "btCreate"}, btFind{*this, "btFind"}, btHint{*this, "btHint"},
        btApplies{*this, "btApplies"}, btQuit{*this, "btQuit"};
    Members<MemberRow> lyMember{*this, "lyMember"};

    void onCreate(CallArgs) override {
        ShowRules();
        int64_t price = LogicGlobalDef.Int("WarCamUnion_CreateGold");
        lbPrice->SetText(std::to_string(price));
        btCreate->OnClick([price] {
            if (AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, static_cast<double>(price)}))
                OpenFeature("war.country.uicountryunionname");
        });
        btFind->OnClick([this] { FindTeams(); });
        btApplies->OnClick([this] { RequestApplications(); });
        btQuit->OnClick([this] {
            AskConfirmation("确定退出该战队吗？",
                            [this] { RemoveMember(WarUnion().findIdInUnion(PlayerId()), "退出战队成功"); });
        });
        Redraw();
    }

    // Fills the texts that explain war teams. A newer layout has texts of its own that explain what a war
    // team is good for.
    void ShowRules() {
        const auto hint = [this](const char* first, const char* second) {
            SetHintString(*btHint, GetDesc(first) + "\n" + GetDesc(second), *btHint, HintSide::Down, 480);
        };
        if (UsesNewDesign(*btHint))
            return hint("1，加入战队后，与同战队玩家加入同一赛季时，必定加入同一国家",
                        "2，战队玩家击杀黑暗君王时，同赛季其他队友可以通过邮件也获得高级召唤券*1");
        hint(
            "1，只有当战队成员加入相同赛季时，战队关系才会生效，让同战队玩家加入同一国家；"
            "除此之外，战队不会影响玩家的国家分配。",
            "2，玩家超过3天未上线时，会自动退出战队。");
        lbNoTeam->SetText(
            GetDesc("您尚未加入战队，请选择一个战队<font color='#00ff00'>加入</font>，或自己<font "
                    "color='#00ff00'>创建</font>战队！ "));
        lbWhy->SetText(
            GetDesc("加入战队后，与<font color='#00ff00'>同战队</font>玩家加入同一赛季时，<font "
                    "color='#00ff00'>必定进入</font>同一国家"));
    }

    void Redraw() {
        const KeepCurrent kept(*this, [this] { Redraw(); });
        auto team = WarUnion().unionInfo();
        lyTeam->SetVisible(bool(team));
        lyNone->SetVisible(!team);
        if (!team) return;
        const auto& [record, members] = *team;
        lbName->SetText(record->name());
        SetLocalString(*lbMembers, static_cast<int64_t>(members.size()), UnionMgr::MAX_MEMBER);
        GrayNode(*btApplies, members.size() >= UnionMgr::MAX_MEMBER);
        imgDot->SetVisible(WarUnion().IsDot());
        ShowInPlaces(lyMember, members,
                     [this](MemberRow& place, const auto& member) { ShowMember(place, *member); });
    }

    void ShowMember(const MemberRow& row, const record::warcamunionplayer& member) {
        row.Show(member);
        bool isSelf = member.warPlayerId() == PlayerId();
        row.btMail->SetVisible(!isSelf);
        row.btMail->OnClick([name = member.name()] { OpenFeature("mail.uimailwrite", 1, name); });
        row.btExpel->SetVisible(!isSelf && !WarUnion().isLeader(member.dataId()));
        row.btExpel->OnClick([this, id = member.dataId()] {
            AskConfirmation("确认把该队员开除出战队吗？", [this, id] { RemoveMember(id, "开除成功"); });
        });
    }

    void AskConfirmation(const char* question, std::function<void()> yes) {
        Confirm({.text = GetDesc(question), .ok = WeakCallback(std::move(yes))});
    }
    void RemoveMember(int64_t member, const char* done) {
        if (member)
            AskServer(*this, request::WarCamUnion_Quit{.memberId = member}, [done] { FloatMsg(done, true); });
    }

    void RequestApplications() {
        if (!WarUnion().isLeader(WarUnion().findIdInUnion(PlayerId())))
            return FloatMsg("只有队长才可进行此操作", false);
        AskServer(*this, request::WarCamUnion_ReqApply(), [](const reply::WarCamUnion_ReqApply& reply) {
            Table list = Table::New();
            for (const auto& player : reply.applicants)
                list.Append(Table::New({{"applyId", player.playerId},
                                        {"name", player.name},
                                        {"level", player.level},
                                        {"fightPower", player.fightPower}}));
            if (list.Length() == 0) return FloatMsg("暂无玩家申请", false);
            OpenFeature("war.country.uicountryunionapply", list);
        });
    }

    void FindTeams() {
        AskServer(*this, request::WarCamUnion_ReqUnion(), [](const reply::WarCamUnion_ReqUnion& reply) {
            Table list = Table::New();
            for (const auto& team : reply.teams)
                if (team.members < UnionMgr::MAX_MEMBER)
                    list.Append(Table::New({{"unionId", team.teamId},
                                            {"unionName", team.name},
                                            {"leadPlayerName", team.leaderName},
                                            {"leadPlayerLevel", team.leaderLevel},
                                            {"memUnionPlayerAmt", team.members},
                                            {"isApplied", int64_t{team.hasApplied}}}));
            if (list.Length() == 0) return FloatMsg("暂时没有可加入的战队，请一会再来看看", false);
            OpenFeature("war.country.uicountryunionreq", list);
        });
    }
};

const ViewClass countryUnionView{
    "war.country.uicountryunion", {.layout = "ui/country/union.csb"}, Make<UICountryUnion>};

}  // namespace
