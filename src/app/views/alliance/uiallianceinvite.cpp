#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hugelistutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/usedplaces.h"
#include "app/models/alliancerequests.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "message/alliance.h"
#include "record/alliance.h"
#include "rules/records/playerdatamgr.h"
#include "rules/records/records.h"

using namespace engine;

namespace {

// A row with two players.
class UIAllianceInviteNode final : public ViewBase {
    struct Slot : Scope {
        Member<Text> lbName{*this, "lbName"}, lbLevel{*this, "lbLevel"}, lbFightPower{*this, "lbFightPower"};
        Member<Button> btInvite{*this, "btInvite"};
    };
    PlacesInOrder<Slot> slots{*this, "slots"};

  public:
    void onUpdate(const script::Table& pair) {
        for (int i = 1; i <= slots.Count(); ++i) {
            const auto player = pair[i].As<record::guildmemrecommond>();
            slots[i].Root().SetVisible(player != nullptr);
            if (!player) continue;
            slots[i].lbName->SetText(player->name());
            SetLocalString(*slots[i].lbLevel, player->level());
            SetLocalString(*slots[i].lbFightPower, player->fightPower());
            slots[i].btInvite->OnClick([this, player] {
                AskServer(
                    *this,
                    request::Guild_MemInvite{.playerId = player->infoPlayerId(), .name = player->name()},
                    [] { FloatMsg("邀请成功", true); });
            });
        }
    }
};

// Invites players by name, or from the server's recommendations, which are loaded page by page.
class UIAllianceInvite final : public ViewBase {
    Member<EditBox> editName{*this, "editName"};
    Member<Button> btInvite{*this, "btInvite"};
    Member<Node> lyList{*this, "lyList"};
    std::shared_ptr<HugeList> list;
    PtrsTo<record::guildmemrecommond> players;
    bool complete = false;

    void onCreate(CallArgs) override {
        auto& records = GetManager<PlayerDataMgr>();
        records.PauseAutoNotify();
        records.DeletePlayerDataAll(record::guildmemrecommond::recordTag);
        records.ResumeAutoNotify();
        list = New<HugeList>(
            EnsureSize(*lyList, {744, 302}),
            HugeListOptions{
                .viewName = "alliance.uiallianceinvitenode",
                .heightOf = [](const script::Value&, std::optional<float>) { return 104.f; },
                .keyOf =
                    [](const script::Value& row) {
                        return std::to_string(row.AsTable()[1].GetOrThrow<Record>().dataId());
                    },
                .update = [](UIAllianceInviteNode& row, const script::Table& pair) { row.onUpdate(pair); },
                .loadMore = [this] { RequestPage(); }});
        FillArea(*lyList, list);
        btInvite->OnClick([this] { InviteByName(); });
        editName->OnReturn([this] { InviteByName(); });
    }

    void InviteByName() {
        if (editName->GetText().empty()) return;
        AskServer(*this, request::Guild_MemInvite{.playerId = 0, .name = editName->GetText()}, [this] {
            editName->SetText("");
            FloatMsg("邀请已发", true);
        });
    }

    void RequestPage() {
        const int64_t last = players.empty() ? 0 : players.back()->dataId();
        AskForPage(
            *this, request::Guild_MemRecommondReq{.lastId = last, .unused = 0},
            [this](bool wasLast) {
                complete = complete || wasLast;
                Refresh();
            },
            [this] { list->OnLoadFailed(); });
    }
    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        players = AllRecords<record::guildmemrecommond>();
        auto order = [](const auto& player) { return std::pair(-player->level(), -player->dataId()); };
        std::sort(players.begin(), players.end(),
                  [&](const auto& a, const auto& b) { return order(a) < order(b); });
        ListRows rows;
        for (size_t i = 0; i < players.size(); i += 2)
            rows.push_back(script::Table::List(
                {players[i], i + 1 < players.size() ? script::Value(players[i + 1]) : script::Value()}));
        list->Update(std::move(rows), complete);
    }
};

const ViewClass allianceInviteNodeView{
    "alliance.uiallianceinvitenode", {.layout = "ui/alliance/invite_node.csb"}, Make<UIAllianceInviteNode>};
const ViewClass allianceInviteView{
    "alliance.uiallianceinvite", {.layout = "ui/alliance/invite.csb", .popup = true}, Make<UIAllianceInvite>};

}  // namespace
