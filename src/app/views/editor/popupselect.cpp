#include "app/views/editor/popupselect.h"

#include "app/controls/tableviewutil.h"
#include "app/models/editor/templatedefine.h"
#include "app/views/editor/modallayer.h"
#include "app/views/editor/searchbox.h"
#include "app/views/editor/viewconfig.h"
#include "base/log.h"
#include "engine/palette.h"

using namespace engine;
using script::Table;
using script::Value;
using viewconfig::PropHeight;

namespace {

constexpr Size listSize{480, 320};

struct Rows {
    SelectValues values;
    std::vector<std::string> texts;
    std::function<bool(const Value&)> isChosen;
    std::function<void(const Value&)> touched;
};

// Adds a list to the middle of the cover, with a search field above it.
void AddList(ModalLayer& cover, Rows rows) {
    if (rows.texts.size() != rows.values.size()) {
        rows.texts.clear();
        for (const Value& value : rows.values) rows.texts.push_back(value.Text());
    }
    Vec2 corner{(cover.GetSize().width - listSize.width) / 2, (cover.GetSize().height - listSize.height) / 2};
    AddBackground(cover, {corner.x, corner.y, listSize.width, listSize.height + 40}, PaletteColor("slate"));
    auto list = New<ListView>(listSize);
    list->SetAnchor({0, 0});
    list->SetPosition(corner);
    list->SetName("list");
    cover.AddChild(list);
    auto shared = std::make_shared<Rows>(std::move(rows));
    list->Setup({.make =
                     [] {
                         auto row = New<Text>("", viewconfig::FontSize);
                         row->SetAlign(Text::Align::Center);
                         row->SetVerticalAlign(Text::VerticalAlign::Center);
                         row->SetArea({listSize.width, PropHeight}, true);
                         row->SetAnchor({0, 0});
                         return row;
                     },
                 .cellSize = {listSize.width, PropHeight},
                 .update =
                     [shared](Text& view, int64_t row) {
                         auto i = static_cast<size_t>(row);
                         auto& text = view;
                         text.SetText(shared->texts[i]);
                         text.SetSignalColor(shared->isChosen && shared->isChosen(shared->values[i])
                                                 ? Color{100, 100, 255}
                                                 : Color{});
                     },
                 .touched =
                     [shared](int64_t row, int number) {
                         printInfo("cell touched at index: %d", number - 1);
                         shared->touched(shared->values[static_cast<size_t>(row)]);
                     }});
    auto fill = [shared, list = list.get()](const std::string& search) {
        ListRows found;
        for (size_t i = 0; i < shared->texts.size(); ++i)
            if (shared->texts[i].find(search) != std::string::npos) found.emplace_back(static_cast<int>(i));
        list->UpdateData(std::move(found));
    };
    fill("");
    AddSearchBox(cover, {corner.x + 4, corner.y + listSize.height + 4, listSize.width - 8, 32}, fill);
}

}  // namespace

void PopUpSelect(const SelectValues& list, const std::vector<std::string>& showList,
                 Kept<void(const Value&)> onPick) {
    auto cover = ModalLayer::Open();
    AddList(*cover, {list, showList, nullptr, [cover = cover.get(), onPick](const Value& picked) {
                         cover->Close();
                         onPick(picked);
                     }});
}

void PopUpMultySelect(const SelectValues& list, const std::vector<std::string>& showList, Table selected,
                      Kept<void(const Table&)> onConfirm) {
    auto place = [selected](const Value& value) {
        for (int i = 1; i <= selected.Length(); ++i)
            if (selected[i] == value) return i;
        return 0;
    };
    for (int i = selected.Length(); i > 0; --i)
        if (std::find(list.begin(), list.end(), selected[i]) == list.end()) RemoveElement(selected, i);

    auto cover = ModalLayer::Open();
    AddList(*cover, {list, showList, [place](const Value& value) { return place(value) > 0; },
                     [=, cover = cover.get()](const Value& value) mutable {
                         int index = place(value);
                         index > 0 ? RemoveElement(selected, index) : selected.Append(value);
                         cover->Find<ListView>("list")->Reload();
                     }});
    const Vec2 middle{cover->GetSize().width / 2, cover->GetSize().height / 2};
    AddBackground(*cover, {middle.x - listSize.width / 2, middle.y - 200, listSize.width, 40},
                  PaletteColor("slate"));
    AddTextButton(*cover, "confirm", {middle.x, middle.y - 180}, [selected, onConfirm, cover = cover.get()] {
        cover->Close();
        onConfirm(selected);
    });
}
