#include "app/controls/askserver.h"
#include "app/controls/listening.h"
#include "app/controls/reports.h"
#include "app/debug/consolepages.h"
#include "app/debug/datarows.h"
#include "base/log.h"
#include "engine/editbox.h"
#include "native/tags/session.h"

using namespace engine;

namespace {

constexpr Color plainRecord{238, 238, 238}, shownRecord{51, 204, 255};
constexpr Color header{255, 187, 51}, chosenField{51, 187, 255}, white;
constexpr float editHeight = 40;

// Shows the tags of the record store, their records, and the fields of one record. On a test server, fields
// can be changed.
class DataPage final : public Node {
  public:
    explicit DataPage(Size size) : size(size) {
        SetName("data page");
        list = NewConsoleList(
            {0, consoleStrip, size.width / 2, size.height - 2 * consoleStrip},
            {[this] { return static_cast<int>(rows.Rows().size()); },
             [this](int index) {
                 const DataRows::Row& row = rows.Rows()[index];
                 Color color = !row.record ? white : row.record == record ? shownRecord : plainRecord;
                 return ConsoleLine{row.text, color};
             },
             nullptr, [this](int index) { TapRow(index); }});
        AddChild(list);
        ListenPlayerDataChange(*this, {}, [this] { changed = true; });
        SetFrequenceCall(*this, 0.3, [this] {
            if (std::exchange(changed, false)) Reload();
        });
    }

  private:
    void TapRow(int index) {
        DataRows::Row row = rows.Rows()[index];
        if (rows.TapRow(index))
            ShowRecord(row.record);
        else if (record && record->tag() == row.name)
            ShowRecord(nullptr);
        Reload();
    }

    void Reload() {
        list->Reload();
        if (detail) detail->Reload();
    }

    void ShowRecord(const RecordPtr& shown) {
        if (shown != record) ChooseField(-1);
        record = shown;
        if (detail) std::exchange(detail, nullptr)->RemoveFromParent();
        if (!record) return;
        detail = NewConsoleList({size.width / 2, consoleStrip + editHeight, size.width / 2,
                                 size.height - 2 * consoleStrip - editHeight},
                                {[this] { return static_cast<int>(record->schema().columns.size()) + 1; },
                                 [this](int index) { return FieldLine(index - 1); }, nullptr,
                                 [this](int index) {
                                     ChooseField(index - 1);
                                     detail->Reload();
                                 }});
        AddChild(detail);
    }

    ConsoleLine FieldLine(int column) const {
        if (column < 0) return {"column    value", header};
        const std::string& name = record->schema().columns[column].name;
        return {name + "    " + record->Get(name).AsValue().Text(), column == chosen ? chosenField : white};
    }

    void ChooseField(int column) {
        chosen = column;
        if (column < 0 || !Hooks().testServer) {  // records can only be changed on test servers
            if (input) std::exchange(input, nullptr)->RemoveFromParent();
            if (modify) std::exchange(modify, nullptr)->RemoveFromParent();
            return;
        }
        if (input) return;
        input = New<EditBox>();
        input->SetAnchor({0, 0});
        input->SetSize({size.width / 2, editHeight});
        input->SetPosition(size.width / 2, consoleStrip);
        input->SetTextColor(header);
        input->SetName("data input");
        AddChild(input);
        modify = NewConsoleButton("do modify", {size.width / 2, 10}, [this] { Modify(); });
        AddChild(modify);
    }

    void Modify() {
        printInfo("modify button is clicked , something may happened");
        if (!record || chosen < 0) return ShowConsoleWarning(*this, "no data modify info");
        const RecordSchema::Column& column = record->schema().columns[chosen];
        try {
            script::Value value = ParseDatum(column, input->GetText()).AsValue();
            TqrNetMsg change(MSG_TAG::Cheat_ModifyData);
            change.Write(record->tag()).Write(record->dataId()).Write(column.name);
            WriteValue(change, value);
            TellServer(change);
        } catch (const std::exception& error) {
            ShowConsoleWarning(*this, error.what());
        }
    }

    Size size;
    DataRows rows;
    std::shared_ptr<TableView> list, detail;
    RecordPtr record;  // record whose fields are shown
    int chosen = -1;   // column of the selected field; -1 if none
    std::shared_ptr<EditBox> input;
    std::shared_ptr<Widget> modify;
    bool changed = false;
};

}  // namespace

NodePtr NewDataPage(Size size) { return New<DataPage>(size); }
