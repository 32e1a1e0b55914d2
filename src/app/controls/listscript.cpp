// Lists that scripts in the data create: tables whose rows are all known, and huge lists that load more. A
// script shows them with node:addChild(list).
#include "app/controls/hugelistutil.h"
#include "app/controls/scriptmodule.h"

namespace {

using engine::New;
using engine::Node;
using engine::NodePtr;
using script::Field;
using script::Function;
using script::Method;
using script::Results;
using script::Table;
using script::Value;

// The view of a row is created by its name or by a function.
template <class Options>
Options OptionsFor(const Value& cellView, const Function& update, const Function& touched) {
    Options options;
    if (const Function make = cellView.AsFunction())
        options.make = [make] { return make().GetOrThrow<Node>().Self(); };
    else
        options.viewName = cellView.Text();
    if (update)
        options.update = [update](Node& view, const Value& row, int index) {
            update(view.Self(), row, index);
        };
    if (touched)
        options.touched = [touched](const Value& row, int number, Node& view) {
            touched(row, number, view.Self());
        };
    return options;
}

template <class List>
std::shared_ptr<List> PrepareForScript(std::shared_ptr<List> list, const Value& rows) {
    list->SetAnchor({0, 0});
    if (const Table table = rows.AsTable()) list->SetRowTable(table);
    return list;
}

float CellLength(const Value& side, const Value& row, int index) {
    const Function function = side.AsFunction();
    return static_cast<float>((function ? function(row, index) : side).Number());
}

template <bool spread>
std::shared_ptr<ListView> CreateTableView(float width, float height, const Value& cellView,
                                          const Value& cellWidth, const Value& cellHeight, const Value& rows,
                                          const Function& update, const Function& touched,
                                          std::optional<double> appearDelay, const Function& tagOf) {
    auto options = OptionsFor<ListOptions>(cellView, update, touched);
    if (cellWidth.AsFunction() || cellHeight.AsFunction())
        options.sizeOf = [cellWidth, cellHeight](const Value& row, int index) {
            return engine::Size{CellLength(cellWidth, row, index), CellLength(cellHeight, row, index)};
        };
    else
        options.cellSize = {CellLength(cellWidth, {}, 0), CellLength(cellHeight, {}, 0)};
    if (tagOf) options.kindOf = [tagOf](const Value& row) { return static_cast<int>(tagOf(row).Int()); };
    options.appearDelay = appearDelay;
    options.spread = spread;
    auto list = PrepareForScript(
        New<ListView>(engine::Size{width, height}, script::Convert<ListRows>::From(rows)), rows);
    list->Setup(std::move(options));
    return list;
}

const ScriptModule tablesModule{
    "component.tableViewUtil",
    {{"CreateTableView", Method<&CreateTableView<false>>},
     {"CreateTableViewDelay", Method<&CreateTableView<true>>},
     {"UpdateData", Method<[](ListView& list, const Table& rows) {
          list.UpdateData(script::Convert<ListRows>::From(rows));
          list.SetRowTable(rows);
      }>},
     {"getCustomCellSize", Method<[](const Node& node, float width, float height) -> Results {
          const engine::Size size = getCustomCellSize(node, {width, height});
          return {size.width, size.height};
      }>},
     {"cellSpaceTime", Field<ListEntrance::spacing>},
     {"cellActionTime1", Field<ListEntrance::grow>},
     {"cellActionTime2", Field<ListEntrance::settle>},
     {"cellActionTotleTime", Field<ListEntrance::whole>}}};

std::shared_ptr<HugeList> CreateHugeList(float width, float height, const Value& cellView,
                                         const Value& cellHeight, const Value& rows, bool complete,
                                         const Function& keyOf, const Function& update,
                                         const Function& touched, const std::function<void()>& loadMore,
                                         bool hideStatus) {
    auto options = OptionsFor<HugeListOptions>(cellView, update, touched);
    if (const Function heightOf = cellHeight.AsFunction())
        options.heightOf = [heightOf](const Value& row, std::optional<float> known) {
            return script::Convert<std::optional<float>>::From(
                heightOf(row, known ? Value(*known) : Value()));
        };
    else
        options.cellHeight = static_cast<float>(cellHeight.Number(options.cellHeight));
    if (keyOf) options.keyOf = keyOf;
    options.loadMore = loadMore;
    options.hideStatus = hideStatus;
    auto list = PrepareForScript(New<HugeList>(engine::Size{width, height}, std::move(options),
                                               script::Convert<ListRows>::From(rows), complete),
                                 rows);
    list->ScriptSet("compWidth", width);
    list->ScriptSet("compHeight", height);
    return list;
}

const ScriptModule hugeListsModule{"component.hugeListUtil",
                                   {{"Create", Method<&CreateHugeList>},
                                    {"Update", Method<[](HugeList& list, const Table& rows, bool complete) {
                                         list.Update(script::Convert<ListRows>::From(rows), complete);
                                         list.SetRowTable(rows);
                                     }>}}};

}  // namespace
