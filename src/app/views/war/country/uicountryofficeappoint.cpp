#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "config/country.h"
#include "engine/button.h"
#include "message/country.h"
#include "record/country.h"
#include "rules/tables/localization.h"
#include "rules/war/officemgr.h"

using namespace engine;

namespace {

// A player who has applied for a post, or holds one.
class UICountryOfficeAppointNode final : public ViewBase {
    Member<Text> lbName{*this, "lbName"}, lbPost{*this, "lbPost"}, lbDevote{*this, "lbDevote"};

  public:
    Member<Button> btAppoint{*this, "btAppoint"}, btDismiss{*this, "btDismiss"};
    void onUpdate(const OfficeMgr::Appointee& entry) {
        lbName->SetText(entry.apply->playerName());
        lbDevote->SetText(std::to_string(entry.apply->totalDevote()));
        lbPost->SetText(entry.servant ? GetDesc(Offices().getOfficeTmpl(entry.servant->tmplId()).name())
                                      : "");
        btAppoint->SetVisible(!entry.servant);
        btDismiss->SetVisible(entry.servant != nullptr);
    }
};

// Here the king appoints players to a post, or dismisses them.
class UICountryOfficeAppoint final : public ViewBase {
    Member<Node> lyList{*this, "lyList"}, lbNone{*this, "lbNone"};
    std::shared_ptr<ListView> list;
    std::vector<OfficeMgr::Appointee> entries;
    int64_t post = 0;

    void onCreate(CallArgs args) override {  // args: post
        post = args[0].Int();
        list = AddGrid(*lyList,
                       {.viewName = "war.country.uicountryofficeappointnode",
                        .cellSize = {0, 60.42f},
                        .update = [this](UICountryOfficeAppointNode& cell, const script::Value&, int index) {
                            Fill(cell, entries.at(static_cast<size_t>(index)));
                        }});
        Refresh();
        list->ScrollToStart();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        entries = Offices().getAppointList(post);
        lbNone->SetVisible(entries.empty());
        ListRows rows;
        for (const OfficeMgr::Appointee& entry : entries) rows.emplace_back(entry.apply);
        list->UpdateData(std::move(rows));
    }

    void Fill(UICountryOfficeAppointNode& row, const OfficeMgr::Appointee& entry) {
        row.onUpdate(entry);
        int64_t player = entry.apply->warPlayerId();
        row.btAppoint->OnClick([this, player] {
            if (IsHastyTap()) return;
            AskServer(*this, request::War_ServantAppoint{.playerId = player, .postId = post}, [this] {
                FloatMsg("任命成功！", false);
                CloseSecondaryView(*this);
            });
        });
        row.btDismiss->OnClick([this, player] {
            constexpr int noPost = 0;
            if (IsHastyTap()) return;
            AskServer(*this, request::War_ServantAppoint{.playerId = player, .postId = noPost},
                      [] { FloatMsg("已成功取消任命！", false); });
        });
    }
};

const ViewClass countryOfficeAppointNodeView{"war.country.uicountryofficeappointnode",
                                             {.layout = "ui/country/appoint_node.csb"},
                                             Make<UICountryOfficeAppointNode>};
const ViewClass countryOfficeAppointView{"war.country.uicountryofficeappoint",
                                         {.layout = "ui/country/appoint.csb", .popup = true},
                                         Make<UICountryOfficeAppoint>};

}  // namespace
