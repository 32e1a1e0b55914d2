// The war teams that the player can join, and the players who want to join the player's own.
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "engine/button.h"
#include "message/country.h"
#include "rules/war/unionmgr.h"

using namespace engine;
using script::Value;

namespace {

class UnionRow : public ViewBase {
  public:
    virtual void onUpdate(const Value& entry) = 0;
};

class UICountryUnionReqNode final : public UnionRow {
    Member<Text> lbName{*this, "lbName"}, lbLeader{*this, "lbLeader"}, lbMembers{*this, "lbMembers"};
    Member<Button> btApply{*this, "btApply"};
    Member<Node> lbApplied{*this, "lbApplied"};

    void onUpdate(const Value& entry) override {
        lbName->SetText(entry["unionName"].Text());
        SetLocalString(*lbLeader, entry["leadPlayerName"], entry["leadPlayerLevel"]);
        SetLocalString(*lbMembers, entry["memUnionPlayerAmt"], UnionMgr::MAX_MEMBER);
        ShowApplied(entry["isApplied"].Int() == 1);
        btApply->OnClick([this, entry] {
            AskServer(*this, request::WarCamUnion_Apply{.teamId = entry["unionId"].Int()}, [this, entry] {
                FloatMsg("申请成功", true);
                entry.AsTable().Set("isApplied", 1);
                ShowApplied(true);
            });
        });
    }
    void ShowApplied(bool applied) {
        btApply->SetVisible(!applied);
        lbApplied->SetVisible(applied);
    }
};

class UICountryUnionApplyNode final : public UnionRow {
    Member<Text> lbName{*this, "lbName"}, lbPower{*this, "lbPower"};
    Member<Button> btJoin{*this, "btJoin"};

    void onUpdate(const Value& entry) override {
        SetLocalString(*lbName, entry["name"], entry["level"]);
        SetLocalString(*lbPower, entry["fightPower"]);
        btJoin->OnClick([this, id = entry["applyId"]] {
            if (IsHastyTap()) return;
            AskServer(*this, request::WarCamUnion_Join{.playerId = id.Int()}, [] {
                FloatMsg("加入成功", true);
                if (ViewPtr popup = FindSceneView("war.country.uicountryunionapply"))
                    CloseSecondaryView(*popup);
            });
        });
    }
};

class UnionList : public ViewBase {
    Member<Node> lyList{*this, "lyList"};

    void onCreate(CallArgs args) override {  // args: entries
        auto list =
            AddGrid(*lyList, {.viewName = getName() + "node",
                              .cellSize = {0, 58},
                              .update = [](UnionRow& view, const Value& entry) { view.onUpdate(entry); }});
        ListRows rows;
        for (const script::Entry& entry : args[0].AsTable().Entries()) rows.push_back(entry.value);
        list->UpdateData(std::move(rows));
    }
};

const ViewClass team{"war.country.uicountryunionreqnode",
                     {.layout = "ui/country/union_req_node.csb"},
                     Make<UICountryUnionReqNode>};
const ViewClass applicant{"war.country.uicountryunionapplynode",
                          {.layout = "ui/country/union_apply_node.csb"},
                          Make<UICountryUnionApplyNode>};
const ViewClass teams{
    "war.country.uicountryunionreq", {.layout = "ui/country/union_req.csb", .popup = true}, Make<UnionList>};
const ViewClass applicants{"war.country.uicountryunionapply",
                           {.layout = "ui/country/union_apply.csb", .popup = true},
                           Make<UnionList>};

}  // namespace
