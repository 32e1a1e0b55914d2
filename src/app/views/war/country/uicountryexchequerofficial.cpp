#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/controls/tableviewutil.h"
#include "config/country.h"
#include "engine/button.h"
#include "message/country.h"
#include "record/country.h"
#include "rules/war/countryresourcemgr.h"
#include "rules/war/officemgr.h"

using namespace engine;
using script::Table;
using script::Value;

namespace {

double StockOf(const config::treasuryaward& award) {
    auto stock = OneRecord<record::countryresource>({.dropParam = award.dropParam()});
    return stock ? stock->dropAmount() : 0;
}

// A member, and the number of awards that this member got today.
class UICountryExchequerOfficialNode final : public ViewBase {
    Member<Node> ndPost{*this, "ndPost"}, lbFull{*this, "lbFull"};
    Member<Text> lbName{*this, "lbName"}, lbDevote{*this, "lbDevote"}, lbCount{*this, "lbCount"};
    Member<Button> btAward{*this, "btAward"};

  public:
    void onUpdate(const reply::WarCountryRes_TakenReq::Lord& member, const config::treasuryaward& award) {
        const int64_t player = member.playerId;
        SetLocalString(*lbName, member.name, member.level);
        lbDevote->SetText(std::to_string(member.devotion));
        config::office post = Offices().getPlayerOfficeTmpl(player);
        SetIcon(*ndPost, post ? "nation/servant" + post.icon() : "");
        int64_t taken = Treasury().getTaken(player), most = Treasury().getMaxTaken(player, member.titleId);
        SetLocalString(*lbCount, taken, most);
        btAward->SetVisible(taken < most);
        lbFull->SetVisible(taken >= most);
        btAward->OnClick([this, player, award] {
            if (award.dropAmount() > StockOf(award)) return FloatMsg("库存不足，无法封赏", false);
            if (IsHastyTap()) return;
            AskServer(*this, request::WarCountryRes_Take{.playerId = player, .awardId = award.id()},
                      [] { FloatMsg("封赏成功", true); });
        });
    }
};

// Here the king awards the treasury's resources to members.
class UICountryExchequerOfficial final : public ViewBase {
    Member<Text> lbStock{*this, "lbStock"}, lbAward{*this, "lbAward"};
    Member<Node> ndIcon{*this, "ndIcon"}, lyList{*this, "lyList"}, lbNone{*this, "lbNone"};
    std::shared_ptr<ListView> list;
    std::vector<reply::WarCountryRes_TakenReq::Lord> members;
    config::treasuryaward award;

    void onCreate(CallArgs args) override {  // args: award
        award = args[0].AsTable();
        list = AddGrid(*lyList,
                       {.viewName = "war.country.uicountryexchequerofficialnode",
                        .cellSize = {0, 70},
                        .update = [this](UICountryExchequerOfficialNode& view, const Value&, int index) {
                            view.onUpdate(members.at(static_cast<size_t>(index)), award);
                        }});
        Refresh();
        const auto show = WeakCallback([this](const reply::WarCountryRes_TakenReq& reply) {
            members = reply.lords;
            lbNone->SetVisible(members.empty());
            ListRows rows;  // with ids, so that the list notices when members change places
            for (const auto& member : members) rows.emplace_back(member.playerId);
            list->UpdateData(std::move(rows));
        });
        AskServer(request::WarCountryRes_TakenReq(), show);
        // In the background, because other players also change the treasury.
        ListenPlayerDataChange(*this, {"countryresource", "countryrestaken"}, [this, show] {
            Refresh();
            AskServerInBackground(request::WarCountryRes_TakenReq(), show);
        });
    }

    void Refresh() {
        config::treasurykind kind = Treasury().getResourceTmpl(award.dropParam());
        SetIcon(*ndIcon, kind ? "countryresource/" + kind.icon() : "");
        SetLocalString(*lbStock, StockOf(award));
        SetLocalString(*lbAward, award.dropAmount());
    }
};

const ViewClass countryExchequerOfficialNodeView{"war.country.uicountryexchequerofficialnode",
                                                 {.layout = "ui/country/exchequer_member.csb"},
                                                 Make<UICountryExchequerOfficialNode>};
const ViewClass countryExchequerOfficialView{"war.country.uicountryexchequerofficial",
                                             {.layout = "ui/country/exchequer_official.csb", .popup = true},
                                             Make<UICountryExchequerOfficial>};

}  // namespace
