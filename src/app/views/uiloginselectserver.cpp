#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "engine/button.h"
#include "rules/tables/localization.h"

using namespace engine;
using script::Table;
using script::Value;

namespace {

constexpr float tabHeight = 72, rowHeight = 63, titleHeight = 46;

// A label's colour before its server was greyed out.
struct OwnColor {
    std::optional<Color> color;
};

// Selects the game server. The servers of the last logins have a tab of their own.
class UILoginSelectServer final : public ViewBase {
    Member<Button> btClose{*this, "btClose"};
    Member<Node> lyTabList{*this, "lyTabList"}, lyServerList{*this, "lyServerList"};

    Table servers;
    std::vector<double> last;
    int64_t now = 0;
    script::Function select;
    std::shared_ptr<ListView> tabs, list;
    int current = 1;

    // Args: servers by id, ids of the last logins, server time, callback.
    void onCreate(CallArgs args) override {
        servers = args[0].AsTable();
        last = args[1].AsTable().Numbers();
        now = args[2].Int();
        select = args[3].AsFunction();
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        tabs = CreateList(*lyTabList, "ui/login/login_server_tabnode.csb", tabHeight,
                          [this](ViewBase& cell, const Value& title, int index) {
                              ShowTab(cell, title.Text(), index + 1);
                          });
        list = CreateList(*lyServerList, "ui/login/login_server_normal_node.csb", rowHeight,
                          [this](ViewBase& cell, const Value& row, int) { ShowRow(cell, row.AsTable()); });
        SelectTab(1);
    }

    // Creates a list in `place`. Rows with a title are higher than the others and show it at the top.
    std::shared_ptr<ListView> CreateList(Node& place, const char* layout, float height,
                                         std::function<void(ViewBase&, const Value&, int)> update) {
        float width = place.GetSize().width;
        auto view = AddList(
            place,
            {.make =
                 [=] {
                     ViewPtr cell = AppStatic->createView("base.view.uiemptyview", layout);
                     cell->SetPosition(PositionForView({width, height}, *cell));
                     return cell;
                 },
             .sizeOf = [=](const Value& row,
                           int) { return Size{width, height + (row["title"].IsNil() ? 0 : titleHeight)}; },
             .update = std::move(update)});
        return view;
    }

    void SelectTab(int tab) {
        current = tab;
        ListRows titles = {"推荐服务器"};
        if (!last.empty()) titles.insert(titles.begin(), "我的服务器");
        tabs->UpdateData(titles);
        list->UpdateData(tab < static_cast<int>(titles.size()) ? RecentServerRows() : AllServerRows());
        list->ScrollToStart();
    }

    Value MakeRow(size_t i, const std::vector<double>& ids, const char* title = nullptr) const {
        Table row = Table::New();
        for (int slot = 1; slot <= 2 && i + static_cast<size_t>(slot) <= ids.size(); ++slot)
            row.Set(slot, servers[ids[i + static_cast<size_t>(slot) - 1]]);
        if (title) row.Set("title", title);
        return row;
    }
    ListRows RecentServerRows() const {
        ListRows rows;
        for (size_t i = 0; i < last.size(); i += 2)
            rows.push_back(MakeRow(i, last, i == 0 ? "上次登录" : nullptr));
        return rows;
    }
    ListRows AllServerRows() const {
        std::vector<double> ids;
        for (const script::Entry& entry : servers.Entries()) ids.push_back(entry.key.Number());
        std::sort(ids.begin(), ids.end(), std::greater<>());
        ListRows rows;
        for (size_t i = 0; i < ids.size(); i += 2) rows.push_back(MakeRow(i, ids));
        return rows;
    }

    void ShowTab(Node& cell, const std::string& title, int number) {
        auto& name = FindPart<engine::Text>(cell, "lbTitle");
        name.SetText(GetDesc(title));
        ColorTabName(name, number == current);
        auto& button = FindPart<Button>(cell, "btTab");
        button.SetEnabled(number != current);
        if (const NodePtr chosen = button.Find("imgSel"))
            chosen->SetVisible(number == current);
        else
            button.SetBright(number != current);
        button.OnClick([this, number] { SelectTab(number); });
    }

    void ShowRow(ViewBase& cell, const Table& row) {
        cell.Part("ndTitle").SetVisible(row.Has("title"));
        cell.Part<engine::Text>("lbTitle").SetText(GetDesc(row.Text("title")));
        int place = 0;  // counted here, because some layouts number their slots from 0 and others from 1
        for (const script::Entry& slot : cell.ReadMember("lyServer").AsTable().Entries())
            ShowServer(*slot.value.As<Node>(), row.Sub(++place));
    }

    void ShowServer(Node& slot, const Table& server) {
        slot.SetVisible(bool(server));
        if (!server) return;
        auto& name = FindPart<engine::Text>(slot, "lbTitle");
        auto& own = name.Attach<OwnColor>().color;
        if (!own) own = name.TextColor();
        SetLocalString(FindPart<engine::Text>(slot, "lbName"), server["lsServerSerialId"]);
        bool isClosed = server.Int("lsServerPayload") == -1,
             opensLater = isClosed && server.Int("lsServerOpenTime") > now;
        name.SetText(opensLater ? GetDesc("即将开启") : server.Text("lsServerName"));
        name.SetTextColor(opensLater ? Color{255, 255, 255} : *own);
        GrayNode(slot, isClosed);
        auto& button = FindPart<Button>(slot, "btServer");
        button.SetEnabled(!isClosed);
        button.OnClick([this, id = server["lsServerId"]] {
            if (select && select(id).IsTrue()) CloseSecondaryView(*this);
        });
    }
};

const ViewClass loginSelectServerView{
    "uiloginselectserver", {.layout = "ui/login/login_server.csb", .popup = true}, Make<UILoginSelectServer>};

}  // namespace
