// The editor's list of one kind of template. It assigns ids, has a selection, and is saved and exported as
// the tables that the game reads. Each kind's manager (soldiereditor.h and its siblings) has one. Scripts
// call its operations by the kind's names: editorscript.cpp.
//
// Records are shared tables: rows and pages write to their fields. All fields of a record
// are kept, also unknown ones.
#pragma once
#include <map>
#include <optional>

#include "app/models/editor/editortags.h"
#include "app/models/editor/heldnumbers.h"
#include "app/models/editor/templatedefine.h"
#include "rules/managers.h"

struct TemplateKind {
    const char* configFolder;  // folder of the list below "EditorConfig/": "soldier/"
    const char* exportFolder;  // folder of the tables below the export folder: "res/config/soldiers/"
    const char* idField = "tmplid";
    int listChanged, selectionChanged, dataChanged;  // notifications (values of NOTIFY_TAG)
    script::Table (*make)();                         // a new record, without its id
    // The text that identifies a record in lists; its `name` by default.
    std::string (*describe)(const script::Table& record) = nullptr;
    bool hasResid = false;  // a record without `resid` gets its id as `resid`
    // Convert between the record that the pages show and the game's table. Both change a copy.
    void (*toGame)(script::Table& record) = nullptr;
    void (*fromGame)(script::Table& record) = nullptr;
    bool escaped = false;  // its files are written by the editor's own serializer
    // A field that is computed from the others: a different value doesn't count as a change of the record.
    const char* computed = nullptr;

    static std::string TableFile(double id) { return script::Value(id).Text() + ".lua"; }
    // E.g. "config/soldiers/".
    std::string TableFolder() const {
        return std::string(exportFolder).substr(std::string_view("res/").size());
    }
};

// For records whose table has another id than its file name: this field contains the table's id.
constexpr const char* numberInTable = "numberintable";

// Checksums of a record's text, here and in another version of the list, from the last time
// when both had the same content.
struct CommonRecord {
    uint64_t here = 0, there = 0;
};
using CommonRecords = std::map<double, CommonRecord>;

class TemplateList {
  public:
    explicit TemplateList(const TemplateKind& kind) : kind(kind) {}
    const TemplateKind& kind;

    void Load();  // creates an empty file if there is none; throws if the file contains no list
    script::Table Add();
    void Del(double id);
    void ChangeSel(double id);
    // Returns false if there is no such record, or if the id is in use, also in another editor.
    bool ChangeID(double former, double id);
    // While the returned lock exists, no other editor can save the list or assign an id.
    std::shared_ptr<base::FileLock> LockList();
    bool Save();  // saves and exports the list
    // Returns false if another editor has saved the list since it was read here, or if a merge has changed
    // its tables in the sources. Then nothing is written: the other changes are merged into this list, and an
    // alert reports them.
    bool SaveList();
    void ExportToClient();
    bool IsSaveInterrupted() const;  // a save has written the list, but not all of its tables
    std::string TableOf(const script::Table& record) const;  // the table that the game reads
    std::map<std::string, std::string> Tables() const;  // all tables by file name
    // A checksum that changes with the record; 0 without a record.
    uint64_t ChecksumOf(const script::Table& record) const;

    // Keeps a table that would otherwise be lost in "former/" next to the list: the last version under its
    // own name, earlier ones with a number.
    void BackUpTable(const std::string& file, const std::string& table) const;
    void Put(double id, const script::Table& record);  // replaces a record with the same id
    void Remove(double id);
    void Sort();  // sorts the records by id

    script::Table Find(double id) const;
    script::Table Selected() const { return m_nSelID ? Find(*m_nSelID) : nullptr; }
    std::vector<script::Value> Ids() const;  // ascending
    std::string NameOf(const script::Table& record) const;
    std::string IdAndName(const script::Value& id) const;

    // Additional work on a list when the editor starts.
    static inline void (*begin)(TemplateList& list) = nullptr;
    // Called when the selection changes. It must call `tell` and may do something before and after that.
    std::function<void(const std::function<void()>& tell)> selecting;

    std::function<void()> saved;  // called after a save, for other kinds that depend on this one

    std::vector<script::Table> m_tRecords;
    std::map<double, script::Table> m_tByID;
    double m_nSeqID = 1;
    std::optional<double> m_nSelID;
    std::string configFile;
    bool isNew = false;  // nothing has been saved yet, not even an empty list
    CommonRecords inGame;
    CommonRecords fromTables;  // records that were added at the start and aren't in the file until a save

  private:
    std::string ToFileText(const script::Table& value) const;
    std::vector<script::Table> Read(const std::string& text) const;
    // The ids in other editors' lists, and in the file if it has changed since it was read.
    std::set<double> IdsUsedElsewhere() const;
    std::set<double> OwnIds() const;
    void MergeOtherEditorsSave(const std::string& text);
    std::weak_ptr<base::FileLock> alone_;
    HeldNumbers held_{configFile};
    std::string saved_;  // the file's text when it was last read or written
    std::set<double> savedIds_;
    std::map<std::string, uint64_t> exported_;  // checksums of the tables that were written, by file name
};

// A manager with one list.
class TemplateEditor : public ManagerBase {
  public:
    explicit TemplateEditor(const TemplateKind& kind) : list(kind) {}
    void init() override { list.Load(); }
    void Save() { list.Save(); }
    void ExportToClient() { list.ExportToClient(); }
    const script::Methods* ScriptMethods() const override;
    TemplateList list;
};

// A field that refers to one or several records of another kind.
TemplateField RecordChoiceField(TemplateList& (*list)(), const char* name, bool several);
template <class Manager>
TemplateList& ListOf() {
    return GetManager<Manager>().list;
}

// Returns the manager's list, or null if its file can't be read. Pages of other kinds then work without the
// names in this list.
template <class Manager>
TemplateList* ReadableList() {
    try {
        return &ListOf<Manager>();
    } catch (const std::exception&) {
        return nullptr;
    }
}

inline void NotifyEditor(int tag, std::vector<script::Value> parameters = {}) {
    NotifyDispatch.DispatchNotification({tag, std::move(parameters), nullptr});
}
