#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "app/models/alliancerequests.h"
#include "app/views/alliance/guildchange.h"
#include "app/views/alliance/uiswitch.h"
#include "base/log.h"
#include "engine/button.h"
#include "message/alliance.h"
#include "record/alliance.h"
#include "rules/economy/playermgr.h"
#include "rules/records/playerdatamgr.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

class UIVerifyNode final : public ViewBase {
    Member<Text> lbName{*this, "lbName"}, lbLevel{*this, "lbLevel"}, lbFightPower{*this, "lbFightPower"};
    Member<Button> btAccept{*this, "btAccept"}, btRefuse{*this, "btRefuse"};

  public:
    void onUpdate(const record::guildapply& apply, Kept<void(int64_t id)> done) {
        lbName->SetText(apply.name());
        SetLocalString(*lbLevel, apply.level());
        SetLocalString(*lbFightPower, apply.fightpower());
        enum { Accept = 1, Refuse };
        for (auto [button, decision] : {std::pair(&*btAccept, Accept), {&*btRefuse, Refuse}})
            button->OnClick(
                [decision = int{decision}, player = apply.applyPlayerId(), id = apply.dataId(), done] {
                    if (IsHastyTap()) return;
                    AskServer(request::Guild_ApplyOpt{.playerId = player, .decision = decision},
                              [done, id] { done(id); });
                });
    }
};

// The alliance's joining rule and the open applications. A changed rule is sent when the popup closes.
class UIVerify final : public ViewBase {
    Member<Text> lbStyle{*this, "lbStyle"}, lbMinLevel{*this, "lbMinLevel"};
    Members<Button> btStyle{*this, "btStyle"}, btMinLevel{*this, "btMinLevel"};  // each: less, more
    Member<Node> lyList{*this, "lyList"}, lbNone{*this, "lbNone"};
    Member<Button> btIgnoreAll{*this, "btIgnoreAll"}, btClose{*this, "btClose"};
    std::unique_ptr<UISwitch> styleSwitch, levelSwitch;
    std::shared_ptr<ListView> list;
    PtrTo<record::guild> alliance;
    int style = 0, minLevel = 0, formerStyle = 0, formerLevel = 0;

    void onCreate(CallArgs) override {
        const auto member = OwnMembership();
        alliance = OwnAlliance();
        if (!member) return printMismatch("can't find player guild member data");
        if (!alliance) return printMismatch("can't find player guild data");
        BindRule(Alliances().HaveAuthority(member, AllianceManager::Authority::Change));
        formerStyle = style;
        formerLevel = minLevel;
        list = AddGrid(*lyList, {.viewName = "alliance.uiverifynode",
                                 .cellSize = {700, 70},
                                 .update = [this](UIVerifyNode& row, const record::guildapply& apply) {
                                     row.onUpdate(
                                         apply, WeakCallback([this](int64_t id) { RemoveApplication(id); }));
                                 }});
        Show({});
        lbNone->SetVisible(false);
        ReqAllianceApplyData(alliance->dataId(),
                             WeakCallback([this](const PtrsTo<record::guildapply>& applications) {
                                 Show(applications);
                                 list->ScrollToStart();
                             }));
        btIgnoreAll->OnClick([this] { IgnoreAllApplications(); });
        btClose->OnClick([this] { Close(); });
    }

    void BindRule(bool mayChange) {
        styleSwitch = std::make_unique<UISwitch>(
            btStyle[1], btStyle[2], UISwitch::Range{JoinStyle::Open, JoinStyle::Closed, true},
            static_cast<int>(alliance->joinStyle()), [this](int value) {
                constexpr const char* names[] = {"开放加入", "需要审核", "禁止申请"};
                lbStyle->SetText(GetDesc(names[style = std::clamp(value, 0, 2)]));
            });
        levelSwitch = std::make_unique<UISwitch>(
            btMinLevel[1], btMinLevel[2], UISwitch::Range{0, GetManager<PlayerMgr>().MaxLevel()},
            static_cast<int>(alliance->joinMinLv()),
            [this](int value) { SetLocalString(*lbMinLevel, minLevel = value); });
        for (Members<Button>* buttons : {&btStyle, &btMinLevel})
            for (Button& button : *buttons) {
                button.SetEnabled(mayChange);
                GrayNode(button, !mayChange);
            }
    }

    void Show(const PtrsTo<record::guildapply>& applications) {
        list->UpdateData({applications.begin(), applications.end()});
        lbNone->SetVisible(applications.empty());
        btIgnoreAll->SetVisible(!applications.empty());
    }
    static void DeleteApplicationRecord(int64_t apply) {
        GetManager<PlayerDataMgr>().DeletePlayerData("guildapply", apply);
    }
    void RemoveApplication(int64_t apply) {
        DeleteApplicationRecord(apply);
        Show(AllianceManager::Applications(alliance->dataId()));
    }
    void IgnoreAllApplications() {
        if (IsHastyTap()) return;
        AskServer(*this, request::Guild_ApplySkip(), [this] {
            for (const auto& apply : AllianceManager::Applications(alliance->dataId()))
                DeleteApplicationRecord(apply->dataId());
            Show({});
        });
    }

    // Keeps the current value of a setting that wasn't edited here:
    // another officer may have changed it meanwhile.
    void Close() {
        const int64_t styleNow = alliance->joinStyle(), levelNow = alliance->joinMinLv(),
                      newStyle = style == formerStyle ? styleNow : style,
                      newLevel = minLevel == formerLevel ? levelNow : minLevel;
        const bool changed = newStyle != styleNow || newLevel != levelNow;
        if (changed && Alliances().HaveAuthority(OwnMembership(), AllianceManager::Authority::Change))
            SendGuildChange(
                {{AllianceChangeKey::JoinRule, {newStyle, newLevel}}},
                [](const ChangeErrors& errors) {
                    for (const auto& [key, error] : errors) FloatMsg(error, false);
                },
                false);
        CloseSecondaryView(*this);
    }
};

const ViewClass verifyNodeView{
    "alliance.uiverifynode", {.layout = "ui/alliance/verify_node.csb"}, Make<UIVerifyNode>};
const ViewClass verifyView{
    "alliance.uiverify", {.layout = "ui/alliance/verify.csb", .popup = true}, Make<UIVerify>};

}  // namespace
