#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tableviewutil.h"
#include "app/views/alliance/buildinghelp.h"
#include "app/views/alliance/communicate/offercard.h"
#include "message/social.h"

using namespace engine;

namespace {

class UIHelpNode final : public OfferCard {
  public:
    void onUpdate(const RecordPtr& request) {
        ShowIcon("other/hammer");
        // Country requests contain the player's title, alliance requests the player's office.
        const Datum* title = request->Find("helpPlayerTitle");
        ShowPerson(request->Text("helpPlayerName"), title ? 0 : request->Int("helpPlayerWorkId"),
                   title ? title->Text() : "");
        SetLocalString(*lbInfo, BuildingName(*request), request->Int("helpBuildLv"));
        ShowProgress(static_cast<int64_t>(HelpersOf(*request).size()), request->Int("helpTotleAmount"));
        btAct->OnClick([request] { SendBuildingHelp(*request); });
    }
};

// Buildings in the player's country and alliance that the player can help with.
class UIHelp final : public ViewBase {
    Member<Node> lyList{*this, "lyList"}, lbNone{*this, "lbNone"};
    Member<Button> btHelpAll{*this, "btHelpAll"};
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        EnsureSize(*lyList, {660, 272});
        list = AddList(*lyList,
                       {.viewName = "alliance.uihelpnode",
                        .cellSize = {660, 92},
                        .update = [](UIHelpNode& row, const RecordPtr& request) { row.onUpdate(request); }});
        btHelpAll->OnClick([this] { HelpAll(); });
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        ListRows requests;
        for (const RecordPtr& request : HelpRequests())
            if (CanHelp(request)) requests.push_back(request);
        lbNone->SetVisible(requests.empty());
        list->UpdateData(std::move(requests));
    }
    void HelpAll() {
        const auto waiting = static_cast<int64_t>(list->Rows().size());
        AskServer(*this, request::Country_HelpAllMember(), [waiting] {
            if (waiting > 0) ShowHelpReward(waiting);
        });
    }
};

const ViewClass helpNodeView{
    "alliance.uihelpnode", {.layout = "ui/alliance/help_node.csb"}, Make<UIHelpNode>};
const ViewClass helpView{"alliance.uihelp", {.layout = "ui/alliance/help.csb", .popup = true}, Make<UIHelp>};

}  // namespace
