#include "app/views/editor/templatelistview.h"

#include "app/views/editor/searchbox.h"
#include "base/log.h"
#include "engine/palette.h"

using namespace engine;
using script::Table;
using script::Value;
using viewconfig::listHeight;
using viewconfig::PropHeight;
using viewconfig::sideWidth;

namespace {

class TemplateCell final : public Node {
  public:
    explicit TemplateCell(TemplateList& list) : list_(list), editID(New<EditBox>()) {
        SetAnchor({0, 0});
        SetSize({sideWidth, PropHeight});
        labelSel = AddLabel(*this, "-->>", {4, PropHeight / 2});
        labelSel->SetTextColor(PaletteColor("gold"));
        labelSel->SetName("selected");
        editID->SetAnchor({0, 0.5f});
        editID->SetPosition(52, PropHeight / 2);
        editID->SetSize({84, PropHeight});
        editID->SetFontSize(viewconfig::FontSize);
        editID->SetPlaceholder("输入id");
        editID->SetName("id");
        editID->OnBegin([this] { SetPulsing(true); });
        editID->OnBack([this] { Update(config); });
        editID->OnEnd([this] { ApplyTypedId(); });
        AddChild(editID);
        name_ = AddLabel(*this, "", {140, PropHeight / 2}, 130);
        auto del = AddTextButton(*this, "del", {292, PropHeight / 2},
                                 [this] { list_.Del(config.Number(list_.kind.idField)); });
        del->TitleText().SetTextColor({255, 100, 100});
    }

    void Update(const Table& record) {
        config = record;
        double id = record.Number(list_.kind.idField);
        editID->SetText(Value(id).Text());
        name_->SetText(list_.NameOf(record));
        labelSel->SetVisible(list_.m_nSelID == id);
    }

  private:
    // Animates the colour of the number that is being edited from white to blue and back, once per second.
    void SetPulsing(bool on) {
        editID->SetTextColor({255, 255, 255});
        if (!on) return editID->ClearUpdate();
        editID->SetUpdate([this, time = 0.0](double elapsed) mutable {
            time = std::fmod(time + elapsed, 1.0);
            double share = time < 0.5 ? time * 2 : 2 - time * 2;
            auto shade = static_cast<uint8_t>(255 - 155 * share);
            editID->SetTextColor({shade, shade, 255});
        });
    }

    void ApplyTypedId() {
        SetPulsing(false);
        double id = Value(editID->GetText()).Number(NAN), former = config.Number(list_.kind.idField);
        if (!std::isfinite(id) || !list_.ChangeID(former, id)) editID->SetText(Value(former).Text());
    }

    TemplateList& list_;
    Table config;
    std::shared_ptr<EditBox> editID;
    std::shared_ptr<engine::Text> labelSel, name_;
};

}  // namespace

void TemplateListView::onCreate(CallArgs) {
    constexpr float below = 60;
    AddBackground(*this, {0, 0, sideWidth, listHeight});
    tableView = New<ListView>(Size{sideWidth, listHeight - below});
    tableView->SetAnchor({0, 0});
    tableView->SetPosition(0, below);
    tableView->SetName("list");
    AddChild(tableView);
    tableView->Setup({.make = [this] { return New<TemplateCell>(list_); },
                      .cellSize = {sideWidth, PropHeight},
                      .update = [](TemplateCell& cell, const script::Table& record) { cell.Update(record); },
                      .touched =
                          [this](const script::Table& record, int number) {
                              printInfo("cell touched at index: %d", number - 1);
                              list_.ChangeSel(record.Number(list_.kind.idField));
                          }});
    auto search = AddSearchBox(*this, {sideWidth / 2 + 32, 12, sideWidth / 2 - 40, 36},
                               [this](const std::string& text) {
                                   search_ = text;
                                   Fill();
                               });
    AddTextButton(*this, "add", {sideWidth / 2, below / 2}, [this, search] {
        search->SetText(search_ = "");
        ScrollTo(list_.Add());
    });
    ListenEditor(*this, {list_.kind.listChanged, list_.kind.selectionChanged}, [this] { Fill(); });
    ListenEditor(*this, {list_.kind.dataChanged}, [this] { tableView->Reload(); });  // refreshes the names
    Fill();
    ScrollTo(list_.Selected());
}

void TemplateListView::ScrollTo(const Table& record) {
    const ListRows& rows = tableView->Rows();
    auto found = std::find(rows.begin(), rows.end(), Value(record));
    if (record && found != rows.end()) tableView->ScrollToCell(static_cast<int>(found - rows.begin()));
}

// Lists the records whose number starts with the searched text or whose name contains it.
void TemplateListView::Fill() {
    ListRows rows;
    for (const Table& record : list_.m_tRecords)
        if (record.Text(list_.kind.idField).starts_with(search_) ||
            list_.NameOf(record).find(search_) != std::string::npos)
            rows.emplace_back(record);
    tableView->UpdateData(std::move(rows));
}
