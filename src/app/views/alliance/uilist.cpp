// The alliance lists: alliances by country, and search results.
#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/signalcolors.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/viewstack.h"
#include "app/models/alliancerequests.h"
#include "app/views/alliance/uiflag.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "record/alliance.h"
#include "record/player.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr Color enough{254, 197, 132};
enum ListPage { Browse = 1, Search };

class UIListNode final : public ViewBase {
    Member<Node> ndFlag{*this, "ndFlag"}, lbAnyone{*this, "lbAnyone"};
    Member<Text> lbName{*this, "lbName"}, lbLeader{*this, "lbLeader"}, lbMembers{*this, "lbMembers"},
        lbLevel{*this, "lbLevel"}, lbMinLevel{*this, "lbMinLevel"};
    std::shared_ptr<UIFlag> flag;

    void onCreate(CallArgs) override { flag = UIFlag::AddTo(*ndFlag); }

  public:
    void onUpdate(const record::guild& alliance) {
        flag->Show(alliance);
        SetLocalString(*lbName, alliance.tinyName(), alliance.name());
        SetLocalString(*lbLeader, alliance.presName());
        SetLocalString(*lbMembers, alliance.memberAmt(), Alliances().GetMaxMember(alliance.level()));
        SetLocalString(*lbLevel, alliance.level());
        const int64_t least = alliance.joinMinLv();
        const bool isClosed = alliance.joinStyle() == JoinStyle::Closed;
        lbAnyone->SetVisible(least <= 0 && !isClosed);
        lbMinLevel->SetVisible(!lbAnyone->IsVisible());
        lbMinLevel->SetSignalColor(isClosed || PlayerRecord()->level() < least ? lackingColor : enough);
        if (isClosed)
            lbMinLevel->SetText(GetDesc("禁止申请"));
        else
            SetLocalString(*lbMinLevel, least);
    }
};

// Adds a list of alliances. Tapping a row opens the alliance's screen, whose back button returns to this
// page.
std::shared_ptr<ListView> AddAllianceList(Node& area, ListPage page) {
    EnsureSize(area, {860, page == ListPage::Search ? 286.f : 390.f});
    return AddGrid(area,
                   {.viewName = "alliance.uilistnode",
                    .cellSize = {860, 130},
                    .update = [](UIListNode& row, const record::guild& alliance) { row.onUpdate(alliance); },
                    .touched =
                        [page](const script::Value& alliance) {
                            ViewStack.pushView([page] {
                                AppStatic->enterScene("alliance.uialliancelist", static_cast<int>(page));
                            });
                            AppStatic->enterScene("alliance.uiallianceinfo", alliance);
                        }});
}

template <class Keep>
ListRows FilterAlliances(Keep keep) {
    ListRows rows;
    for (const auto& alliance : AllRecords<record::guild>())
        if (keep(*alliance)) rows.push_back(alliance);
    return rows;
}

class UIListBrowse final : public ViewBase {
    Member<Node> lyList{*this, "lyList"}, lbNone{*this, "lbNone"};
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs args) override {  // table {1}: only alliances of other countries
        list = AddAllianceList(*lyList, Browse);
        lbNone->SetVisible(false);
        ReqAllAllianceData(WeakCallback([this, foreign = args[0].AsTable().Int(1) == 1] {
            auto own = OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()});
            int64_t country = own ? own->countryId() : 0;
            list->UpdateData(FilterAlliances(
                [&](const record::guild& alliance) { return (alliance.countryId() != country) == foreign; }));
            list->ScrollToStart();
            lbNone->SetVisible(list->Rows().empty());
        }));
    }
};

std::string ToUpperCase(std::string text) {
    for (char& c : text)
        if (c >= 'a' && c <= 'z') c = static_cast<char>(c - 'a' + 'A');
    return text;
}

class UIListSearch final : public ViewBase {
    Member<Node> lyList{*this, "lyList"}, lbNone{*this, "lbNone"}, lbHint{*this, "lbHint"};
    Member<EditBox> editSearch{*this, "editSearch"};
    Member<Button> btSearch{*this, "btSearch"};
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        list = AddAllianceList(*lyList, Search);
        editSearch->OnChange([this] { Find(); });
        btSearch->OnClick([this] {
            if (editSearch->GetText().empty()) FloatMsg("请输入关键字", false);
            Find();
        });
        Find();
    }

    void Find() {
        if (editSearch->GetText().empty()) return Show({});
        ReqAllAllianceData(WeakCallback([this] {
            const std::string word = ToUpperCase(editSearch->GetText());
            if (word.empty()) return Show({});  // the search text was deleted meanwhile
            Show(FilterAlliances([&](const record::guild& alliance) {
                return ToUpperCase(alliance.name()).find(word) != std::string::npos ||
                       ToUpperCase(alliance.tinyName()).find(word) != std::string::npos;
            }));
        }));
    }
    void Show(ListRows found) {
        const bool searches = !editSearch->GetText().empty();
        lbHint->SetVisible(!searches);
        lbNone->SetVisible(searches && found.empty());
        list->UpdateData(std::move(found));
        list->ScrollToStart();
    }
};

const ViewClass listNodeView{
    "alliance.uilistnode", {.layout = "ui/alliance/list_node.csb"}, Make<UIListNode>};
const ViewClass browse{
    "alliance.uilistbrowse", {.layout = "ui/alliance/list_browse.csb"}, Make<UIListBrowse>};
const ViewClass search{
    "alliance.uilistsearch", {.layout = "ui/alliance/list_search.csb"}, Make<UIListSearch>};

}  // namespace
