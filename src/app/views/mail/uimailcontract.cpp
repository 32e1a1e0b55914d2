#include "app/controls/binding.h"
#include "app/controls/layoutlook.h"
#include "app/controls/rowplaces.h"
#include "app/controls/tableviewutil.h"
#include "record/alliance.h"
#include "rules/records/records.h"
#include "rules/social/alliancemanager.h"

using namespace engine;

namespace {

// A member of the player's alliance.
class UIMailContractNode final : public ViewBase {
    Member<engine::Text> lbName{*this, "lbName"}, lbLevel{*this, "lbLevel"}, lbTitle{*this, "lbTitle"};

  public:
    void Update(const PtrTo<record::guildmember>& member) {
        const TextTail level(*lbName, *lbLevel);
        lbName->SetText(member->name());
        SetLocalString(*lbLevel, member->level());
        level.Place();
        lbTitle->SetText(Alliances().GetTitle(member));
    }
};

// Selects the receiver of a letter among the other members of the player's alliance.
class UIMailContract final : public ViewBase {
    Member<Node> lyAlliance{*this, "lyAlliance"}, lyList{*this, "lyList"}, lbEmpty{*this, "lbEmpty"};
    Maybe<Node> lbNoAlliance{*this, "lbNoAlliance"};

    void onCreate(CallArgs args) override {  // args: callback that gets the selected name
        auto own = OneRecord<record::guildmember>({.memPlayerId = PlayerId()});
        lyAlliance->SetVisible(own != nullptr);
        if (lbNoAlliance) lbNoAlliance->SetVisible(!own);
        if (!own) return;
        auto members = AllRecords<record::guildmember>({.guildId = own->guildId()});
        std::erase(members, own);
        // The leader has rank 0 and comes first, then the highest ranks.
        auto order = [](const auto& member) {
            int64_t rank = member->authority();
            return std::pair(rank == 0 ? std::numeric_limits<int64_t>::min() : -rank, -member->dataId());
        };
        std::sort(members.begin(), members.end(),
                  [&](const auto& a, const auto& b) { return order(a) < order(b); });
        lbEmpty->SetVisible(members.empty());

        EnsureSize(*lyList, {771, 285});
        auto list =
            AddList(*lyList, {.viewName = "mail.uimailcontractnode",
                              .cellSize = {765, 70},
                              .update = [](UIMailContractNode& cell,
                                           const PtrTo<record::guildmember>& row) { cell.Update(row); },
                              .touched = [pick = args[0].AsFunction()](
                                             const PtrTo<record::guildmember>& row) { pick(row->name()); }});
        list->UpdateData(ListRows(members.begin(), members.end()));
    }
};

const ViewClass mailContractView{
    "mail.uimailcontract", {.layout = "ui/mail/mail_new_contacts.csb"}, Make<UIMailContract>};
const ViewClass mailContractNodeView{
    "mail.uimailcontractnode", {.layout = "ui/mail/mail_new_contacts_node.csb"}, Make<UIMailContractNode>};

}  // namespace
