#include "app/controls/binding.h"
#include "app/controls/layoutlook.h"
#include "app/controls/rowplaces.h"
#include "app/controls/tableviewutil.h"
#include "rules/records/records.h"
#include "rules/social/alliancemanager.h"

using namespace engine;

namespace {

// A member of the player's alliance.
class UIMailContractNode final : public ViewBase {
    Member<engine::Text> lbName{*this, "lbName"}, lbLevel{*this, "lbLevel"}, lbTitle{*this, "lbTitle"};

  public:
    void Update(const RecordPtr& member) {
        const TextTail level(*lbName, *lbLevel);
        lbName->SetText(member->Text("name"));
        SetLocalString(*lbLevel, member->Int("level"));
        level.Place();
        lbTitle->SetText(Alliances().GetTitle(member));
    }
};

// Selects the receiver of a letter among the other members of the player's alliance.
class UIMailContract final : public ViewBase {
    Member<Node> lyAlliance{*this, "lyAlliance"}, lyList{*this, "lyList"}, lbEmpty{*this, "lbEmpty"};
    Maybe<Node> lbNoAlliance{*this, "lbNoAlliance"};

    void onCreate(CallArgs args) override {  // args: callback that gets the selected name
        RecordPtr own = OneRecord("guildmember", {{"memPlayerId", PlayerId()}});
        lyAlliance->SetVisible(own != nullptr);
        if (lbNoAlliance) lbNoAlliance->SetVisible(!own);
        if (!own) return;
        RecordList members = AllRecords("guildmember", {{"guildId", own->Int("guildId")}});
        std::erase(members, own);
        // The leader has rank 0 and comes first, then the highest ranks.
        auto order = [](const RecordPtr& member) {
            int64_t rank = member->Int("authority");
            return std::pair(rank == 0 ? std::numeric_limits<int64_t>::min() : -rank, -member->dataId());
        };
        std::sort(members.begin(), members.end(),
                  [&](const RecordPtr& a, const RecordPtr& b) { return order(a) < order(b); });
        lbEmpty->SetVisible(members.empty());

        EnsureSize(*lyList, {771, 285});
        auto list = AddList(
            *lyList,
            {.viewName = "mail.uimailcontractnode",
             .cellSize = {765, 70},
             .update = [](UIMailContractNode& cell, const RecordPtr& row) { cell.Update(row); },
             .touched = [pick = args[0].AsFunction()](const RecordPtr& row) { pick(row->Text("name")); }});
        list->UpdateData(ListRows(members.begin(), members.end()));
    }
};

const ViewClass mailContractView{
    "mail.uimailcontract", {.layout = "ui/mail/mail_new_contacts.csb"}, Make<UIMailContract>};
const ViewClass mailContractNodeView{
    "mail.uimailcontractnode", {.layout = "ui/mail/mail_new_contacts_node.csb"}, Make<UIMailContractNode>};

}  // namespace
