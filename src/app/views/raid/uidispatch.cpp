#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/models/askforpayment.h"
#include "app/views/base/features.h"
#include "app/views/base/modelinits.h"
#include "app/views/raid/uidispatchnode.h"
#include "message/raids.h"
#include "record/army.h"
#include "record/city.h"
#include "rules/army/teammgr.h"
#include "rules/clock/durationtext.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/world/raidreport.h"

using namespace engine;

namespace {

// Sends up to three teams on a raid.
class UIDispatch final : public ViewBase {
    Members<Node> ndTeam{*this, "ndTeam"};
    Member<Text> lbTime{*this, "lbTime"}, lbCarry{*this, "lbCarry"};
    Member<Node> ndCost{*this, "ndCost"}, ndWarning{*this, "ndWarning"};
    Member<Button> btnDispatch{*this, "btnDispatch"}, btnClose{*this, "btnClose"};

    std::vector<std::shared_ptr<UIDispatchNode>> cells;
    // The request contains all slots, even those that the layout lacks.
    std::array<PtrTo<record::team>, maximumRaidTeams> slots;
    int64_t target = 0;
    double largestLoot = 0;

    void onCreate(CallArgs args) override {  // args: id of the "raidtarget" record
        const auto record = GetRecord<record::raidtarget>(args[0].Int());
        target = args[0].Int();
        largestLoot = record ? LargestLoot(*record) : 0;
        SetLocalString(*lbTime, DurationText(LogicGlobalDef.Int("Raid_DispatchTime")));
        SetLocalString(*lbCarry, 0);
        ndWarning->SetVisible(false);
        ShowCostRow(*ndCost, {Price()});
        for (Node& place : ndTeam) {
            if (cells.size() == slots.size()) break;
            cells.push_back(AppStatic->createViewAs<UIDispatchNode>("raid.uidispatchnode"));
            PutInto(place, cells.back());
        }
        ShowSlots();
        btnDispatch->OnClick([this] { Send(); });
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        if (const auto team = TeamManager::StrongestOf(Teams().GetIdleTeams())) SelectTeam(0, team);
    }

    static Cost Price() {
        return {DROP_TYPE::Currency, CURRENCY_TYPE::ActionPt, LogicGlobalDef.Number("Raid_DispatchActPt")};
    }

    void SelectTeam(size_t slot, const PtrTo<record::team>& team) {
        if (slot >= cells.size()) return;  // the layout doesn't have this slot
        slots[slot] = team;
        ShowSlots();
        CalculateyourResInfo();
    }

    void ShowSlots() {
        for (size_t i = 0; i < cells.size(); ++i)
            cells[i]->onUpdate(
                slots[i], [this, i] { OpenTeamChoice(i); }, [this, i] { SelectTeam(i, nullptr); });
    }

    void CalculateyourResInfo() {
        double carry = 0;
        for (const auto& team : slots) carry += team ? LootCapacity(team->dataId()) : 0;
        SetLocalString(*lbCarry, carry);
        ndWarning->SetVisible(carry < largestLoot);
    }

    void OpenTeamChoice(size_t slot) {
        PtrsTo<record::team> teams = Teams().GetIdleTeams();
        std::erase_if(teams, [this](const auto& team) {
            return std::any_of(slots.begin(), slots.end(),
                               [&](const auto& taken) { return taken && taken->dataId() == team->dataId(); });
        });
        if (teams.empty()) return FloatMsg("没有空闲的队伍", false);
        OpenFeature(
            "raid.uiteamselect", script::ToScript(teams).first,
            WeakCallback([this, slot](CallArgs args) { SelectTeam(slot, args[0].As<record::team>()); }));
    }

    void Send() {
        if (std::all_of(slots.begin(), slots.end(), [](const auto& team) { return !team; }))
            return FloatMsg("没有选择任何队伍", false);
        if (!AskForPayment(Price())) return;
        const auto team = [this](size_t slot) { return slots[slot] ? slots[slot]->dataId() : 0; };
        AskServer(*this,
                  request::Raid_Dispatch{.playerId = PlayerId(),
                                         .targetId = target,
                                         .team1 = team(0),
                                         .team2 = team(1),
                                         .team3 = team(2)},
                  [this] { CloseSecondaryView(*this); });
    }

    // SelectTeam() for scripts, which count the slots from 1.
    void PutTeam(int64_t slot, const script::Value& team) {
        SelectTeam(static_cast<size_t>(slot - 1), team.As<record::team>());
    }
    const script::Methods* ScriptMethods() const override {
        using script::Method;
        static const script::Methods methods{
            {{"SelectTeam", Method<&UIDispatch::PutTeam>},
             {"CalculateyourResInfo", Method<&UIDispatch::CalculateyourResInfo>}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass dispatchView{"raid.uidispatch",
                             {.layout = "ui/campaign_battle/battle_expedition.csb", .popup = true},
                             Make<UIDispatch>};

}  // namespace
