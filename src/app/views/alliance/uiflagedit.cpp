#include "app/views/alliance/uiflagedit.h"

#include "app/controls/app.h"
#include "app/controls/popup.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/tableviewutil.h"
#include "app/views/alliance/uiflag.h"
#include "base/files.h"
#include "engine/button.h"
#include "script/bind.h"

using namespace engine;

namespace {

enum Kind { Flag, Cloth, Emblem };
constexpr int visibleCells = 5,
              margin = visibleCells / 2;  // empty cells before the first and after the last item
constexpr Size cellSize{172, 174};

int CountPictures(const std::string& name) {
    int count = 0;
    while (base::TheFiles().Exists("icon/allnflag/" + name + std::to_string(count + 1) + ".png")) ++count;
    return count;
}

// A scrolling row of flags. The one in the middle is selected.
class Carousel {
  public:
    struct Place : Scope {
        Member<Widget> btLess{*this, "btLess"}, btMore{*this, "btMore"};
    };
    using Draw = std::function<void(UIFlag& flag, int item)>;
    Carousel(Place& place, int count, Draw draw, std::function<void(int item)> choose)
        : count_(count), choose_(std::move(choose)) {
        Node& area = place.Root();
        place.btLess->OnClick([this] { GoTo(std::max(1, MiddleItem() - 1), true); });
        place.btMore->OnClick([this] { GoTo(std::min(count_, MiddleItem() + 1), true); });
        list_ = New<ListView>(Size{cellSize.width * visibleCells, cellSize.height});
        list_->SetPosition(area.GetSize().width / 2, area.GetSize().height / 2);
        area.AddChild(list_);
        list_->Setup({.make =
                          [] {
                              NodePtr flag = AppStatic->createView("alliance.uiflag");
                              flag->SetPosition(cellSize.width / 2, cellSize.height / 2);
                              return flag;
                          },
                      .cellSize = cellSize,
                      .update =
                          [this, draw = std::move(draw)](UIFlag& cell, int64_t item, int index) {
                              auto& flag = cell;
                              item ? draw(flag, static_cast<int>(item)) : flag.onUpdate({}, {});
                              Scale(flag, index);
                          },
                      .touched = [this](int64_t item) { GoTo(static_cast<int>(item), true); },
                      .horizontal = true});
        ListRows items(static_cast<size_t>(count + 2 * margin), 0);
        for (int item = 1; item <= count; ++item) items[static_cast<size_t>(item - 1 + margin)] = item;
        list_->UpdateData(items);
        list_->OnScroll([this](ScrollView::Scrolling how) {
            for (int i = 0; i < static_cast<int>(list_->Rows().size()); ++i)
                if (NodePtr flag = list_->ViewAt(i)) Scale(*flag, i);
            if (how == ScrollView::Scrolling::Ended) SnapToItem();
        });
    }
    Carousel(const Carousel&) = delete;

    void GoTo(int item, bool animated) {
        if (item > 0) list_->SetOffset({static_cast<float>(1 - item) * cellSize.width, 0}, animated);
    }
    void Redraw() { list_->Reload(); }

  private:
    void Scale(Node& flag, int index) const {
        float middle = visibleCells * cellSize.width / 2 - list_->Offset().x,
              own = (static_cast<float>(index) + 0.5f) * cellSize.width;
        flag.SetScale(1 - std::min(std::abs(middle - own), cellSize.width / 2) / cellSize.width * 0.1f);
    }
    int MiddleItem() const {
        return std::clamp(static_cast<int>(std::round(-list_->Offset().x / cellSize.width)) + 1, 1, count_);
    }
    // When scrolling stops between two items, scrolls on to the nearer
    // one. It is selected once it is centred.
    void SnapToItem() {
        float place = -list_->Offset().x / cellSize.width;
        int item = MiddleItem();
        if (std::abs(place - static_cast<float>(item - 1)) * cellSize.width > 1) return GoTo(item, true);
        choose_(item);
    }

    std::shared_ptr<ListView> list_;
    int count_;
    std::function<void(int)> choose_;
};

class UIFlagEdit final : public ViewBase {
    Members<Carousel::Place> lyChoice{*this, "lyChoice"};
    Member<Node> ndFlag{*this, "ndFlag"};
    Member<Button> btSure{*this, "btSure"};
    std::shared_ptr<UIFlag> preview;
    std::array<std::unique_ptr<Carousel>, 3> carousels;
    FlagOption flagOption{};

    void onCreate(CallArgs args) override {  // current flag, callback for the new one
        flagOption = ReadFlagOption(args[0]);
        preview = UIFlag::AddTo(*ndFlag);
        const FlagOption counts = GetFlagMaxIndex();
        const Carousel::Draw draw[] = {
            [](UIFlag& flag, int item) { flag.onUpdate({}, item); },
            [this](UIFlag& flag, int item) { flag.onUpdate({}, flagOption[Flag], item); },
            [](UIFlag& flag, int item) { flag.onUpdate({}, {}, {}, item); }};
        for (size_t kind = 0; kind < carousels.size(); ++kind) {
            carousels[kind] =
                std::make_unique<Carousel>(lyChoice[static_cast<int>(kind) + 1], counts[kind], draw[kind],
                                           [this, kind](int item) { Choose(kind, item); });
            carousels[kind]->GoTo(flagOption[kind], false);
        }
        ShowPreview();
        btSure->OnClick([this, answer = args[1].AsFunction()] {
            answer(ToValue(flagOption));
            CloseSecondaryView(*this);
        });
    }

    void Choose(size_t kind, int item) {
        if (std::exchange(flagOption[kind], item) == item) return;
        if (kind == Flag) carousels[Cloth]->Redraw();
        ShowPreview();
    }
    void ShowPreview() { preview->onUpdate({}, flagOption[Flag], flagOption[Cloth], flagOption[Emblem]); }
};

const ViewClass flagEditView{
    "alliance.uiflagedit", {.layout = "ui/alliance/flag_edit.csb", .popup = true}, Make<UIFlagEdit>};
const ScriptModule flagEditModule{
    "UIFlagEdit", {{"GetFlagMaxIndex", script::Method<[] { return ToValue(GetFlagMaxIndex()); }>}}};

}  // namespace

FlagOption GetFlagMaxIndex() {
    return {CountPictures("flag_bg_"), static_cast<int>(UIFlag::FLAG_COLOR.size()), CountPictures("emblem_")};
}

script::Value ToValue(const FlagOption& option) {
    return script::Table::List({option[0], option[1], option[2]});
}

FlagOption ReadFlagOption(const script::Value& value) {
    FlagOption option{1, 1, 1};
    script::Table list = value.AsTable();
    for (int kind = 0; list && kind < 3; ++kind)
        option[static_cast<size_t>(kind)] = static_cast<int>(list.Int(kind + 1, 1));
    return option;
}
