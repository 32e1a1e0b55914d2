#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/models/askforpayment.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/features.h"
#include "app/views/mail/mailtime.h"
#include "app/views/team/defenderrow.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "message/raids.h"
#include "record/city.h"
#include "rules/army/teammgr.h"
#include "rules/clock/servertime.h"
#include "rules/records/pastrecords.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

constexpr int64_t ownCastles = 10000000;  // site ids above this are the player's own castle
constexpr float rowHeight = 144;

class DefenceRow final : public ViewBase {
    void onCreate(CallArgs) override { row.Build(); }
    Member<Text> lbIndex{*this, "lbIndex"};
    Member<Button> btnRemove{*this, "btnRemove"};
    DefenderRow row{*this};

  public:
    void Show(const Defender& defender, int number, bool isOwn) {
        lbIndex->SetText(std::to_string(number));
        row.Show(defender);
        btnRemove->SetVisible(isOwn && defender.place > 0);
        btnRemove->OnClick([place = defender.place] {
            if (IsHastyTap()) return;
            AskServerInBackground(
                request::Raid_SetDefenceTeam{.playerId = PlayerId(), .pos = place, .teamId = 0});
            RefuseHastyNextTap();  // the next team moves up into this row
        });
    }
};

// Shows what is known about a castle, including the player's own one, and leads to the raid.
class UIInvestigate final : public ViewBase {
    Member<Node> lyReport{*this, "lyReport"}, lyEmpty{*this, "lyEmpty"}, lyList{*this, "lyList"},
        lyTarget{*this, "lyTarget"}, lyOwn{*this, "lyOwn"}, lyLoot{*this, "lyLoot"}, ndFlag{*this, "ndFlag"},
        lySpy{*this, "lySpy"}, lySpyWait{*this, "lySpyWait"}, lbProtectOn{*this, "lbProtectOn"},
        lbProtectOff{*this, "lbProtectOff"}, lbNobody{*this, "lbNobody"};
    Member<Text> lbWallLv{*this, "lbWallLv"}, lbTurretLv{*this, "lbTurretLv"}, lbAge{*this, "lbAge"},
        lbName{*this, "lbName"}, lbCountry{*this, "lbCountry"}, lbSpyTime{*this, "lbSpyTime"},
        lbProtectTime{*this, "lbProtectTime"};
    Member<Button> btnSpy{*this, "btnSpy"}, btnAttack{*this, "btnAttack"}, btnProtect{*this, "btnProtect"},
        btnDefence{*this, "btnDefence"}, btnClose{*this, "btnClose"};
    PlacesInOrder<PricePlace> spyCost{*this, "spyCost"}, ndResource{*this, "ndResource"};

    std::shared_ptr<ListView> list;
    std::vector<Defender> defence;
    int64_t site = 0;

    void onCreate(CallArgs args) override {  // args: the site on the war map
        site = args[0].Int();
        list =
            AddGrid(*lyList, {.viewName = "raid.defencerow",
                              .cellSize = {0, rowHeight},
                              .update = [this](DefenceRow& row, const script::Value&, int index) {
                                  row.Show(defence.at(static_cast<size_t>(index)), index + 1, IsOwnCastle());
                              }});
        btnSpy->OnClick([this] { Spy(); });
        btnAttack->OnClick([this] { Attack(); });
        btnProtect->OnClick([] { OpenFeature("raid.uiwallprotectopen"); });
        btnDefence->OnClick([] { OpenFeature("raid.uiraidsetdefenceteam"); });
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        RegisterGuidePlace(*this, "attack", [this](int64_t) {
            const auto target = Target();
            return target && WhyNotAttack(*target).empty() ? GuidePlace{btnAttack->Self()} : GuidePlace{};
        });
        Refresh();
    }

    bool IsOwnCastle() const { return site > ownCastles; }
    PtrTo<record::raidtarget> Target() const {
        return LatestRecord<record::raidtarget>({.targetPlayerSite = site});
    }
    static bool HasValidReport(const PtrTo<record::raidtarget>& target) {
        return target && IsInFuture(target->invValidTime() + 1);
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const auto target = IsOwnCastle() ? nullptr : Target();
        lyOwn->SetVisible(IsOwnCastle());
        lyTarget->SetVisible(target != nullptr);
        const bool known = IsOwnCastle() || HasValidReport(target);
        for (Node* part : {&*lyReport, &*lyLoot}) part->SetVisible(known);
        lyEmpty->SetVisible(!known);
        for (Text* text : {&*lbWallLv, &*lbTurretLv, &*lbAge}) text->SetVisible(!IsOwnCastle());
        if (IsOwnCastle()) ShowProtection();
        if (target) ShowTarget(*target);
        if (known) ShowReport(IsOwnCastle() ? SpyReportOnPlayer() : RaidReportOf(*target));
    }

    void ShowReport(const RaidReport& report) {
        defence = DefenceLine(report);
        lbNobody->SetVisible(defence.empty());
        ListRows rows;
        for (const Defender& defender : defence) rows.emplace_back(defender.place);
        list->UpdateData(std::move(rows));
        for (int i = 1; i <= HideUnusedAndCountUsed(ndResource, report.loot.size()); ++i)
            ndResource[i].Show(report.loot[static_cast<size_t>(i) - 1], false);
    }

    void ShowProtection() {
        const bool on = IsInFuture(WallProtectedUntil());
        lbProtectOn->SetVisible(on);
        lbProtectOff->SetVisible(!on);
        if (on) SetTimeCountDown(*lbProtectTime, {}, WallProtectedUntil());
    }

    void ShowTarget(const record::raidtarget& target) {
        const int64_t country = target.invCountryId(), ready = target.invEndTime();
        lbName->SetText(target.targetPlayerName());
        SetIcon(*ndFlag, "nation/flag" + std::to_string(country));
        lbCountry->SetText(War().GetHomePlaceName(country));
        SetLocalString(*lbWallLv, target.invWallLv());
        SetLocalString(*lbTurretLv, target.invTurretLv());
        const int64_t validUntil = target.invValidTime(),
                      spied = validUntil - LogicGlobalDef.Int("Raid_InvestigateValidTime");
        SetTimeCountDown(*lbAge, [spied](int64_t) { return MailAge(spied); }, validUntil);
        lySpy->SetVisible(ready <= 0);
        lySpyWait->SetVisible(ready > 0);
        if (ready > 0) return SetTimeCountDown(*lbSpyTime, {}, ready);
        const CostList price = SpyCost(target);
        spyCost[1].Root().SetVisible(!price.empty());
        if (!price.empty()) spyCost[1].Show(price.front());
    }

    void Spy() {
        const auto target = Target();
        if (!target || !AskForPayment(SpyCost(*target))) return;
        AskServer(*this, request::Raid_Investigate{.playerId = PlayerId(), .targetId = target->dataId()},
                  [this] { Refresh(); });
    }

    static std::string WhyNotAttack(const record::raidtarget& target) {
        if (!Teams().HaveTeamIdle()) return "没有空闲的队伍";
        return target.targetPlayerWPTime() > ServerTime() ? "目标正在保护期间，无法出征！" : "";
    }
    void Attack() {
        const auto target = Target();
        if (!target) return;
        if (const std::string refusal = WhyNotAttack(*target); !refusal.empty())
            return FloatMsg(refusal, false);
        if (WallProtectedUntil() <= ServerTime()) return Dispatch(target->dataId());
        Confirm({.text = GetDesc("当前已开启保护，如果发动进攻将会关闭保护，确认要发动进攻吗？"),
                 .ok = WeakCallback([this, id = target->dataId()] {
                     AskServer(request::Raid_SetProtect{.playerId = PlayerId(), .isOn = false});
                     Dispatch(id);
                 }),
                 .okTitle = GetDesc("进攻")});
    }

    void Dispatch(int64_t target) {
        OpenFeature("raid.uidispatch", target);
        CloseSecondaryView(*this);
    }
};

const ViewClass investigateView{"raid.uiinvestigate",
                                {.layout = "ui/campaign_battle/battle_spy.csb", .popup = true},
                                Make<UIInvestigate>},
    row{"raid.defencerow", {.layout = "ui/campaign_battle/battle_spy_node.csb"}, Make<DefenceRow>};

}  // namespace
