// The editor's list of one kind of templates: numbered, renumbered, selected, saved, and exported as the
// tables that the game reads. Each kind's manager (soldier/soldiereditor.h and its siblings) holds one and
// gives its operations their names.
//
// Records are tables and shared: rows and pages write their fields. Every field that a record brought is
// kept.
#pragma once
#include <map>
#include <optional>

#include "app/models/editor/editortags.h"
#include "app/models/editor/heldnumbers.h"
#include "app/models/editor/templatedefine.h"
#include "rules/managers.h"

struct TemplateKind {
    const char* configFolder;  // of its list, below "EditorConfig/": "soldier/"
    const char* exportFolder;  // of its tables, below the export folder: "res/config/soldiers/"
    const char* idField = "tmplid";
    int listChanged, selectionChanged, dataChanged;  // NOTIFY_TAG
    script::Table (*make)();                         // a new record, without its id
    // What tells a record from others in lists; its `name` when nothing else is said.
    std::string (*describe)(const script::Table& record) = nullptr;
    bool hasResid = false;  // a record without `resid` gets its id there
    // Between the record as its pages show it and the game's table; both change a copy.
    void (*toGame)(script::Table& record) = nullptr;
    void (*fromGame)(script::Table& record) = nullptr;
    bool escaped = false;  // its files are written by the editor's own serializer
    const char* computed =
        nullptr;  // a field that follows from the others: alone it is no change of a record

    static std::string TableFile(double id) { return script::Value(id).Text() + ".lua"; }
    std::string TableFolder() const {
        return std::string(exportFolder).substr(std::string_view("res/").size());
    }  // "config/soldiers/"
};

// Stands in records whose table holds another number than its file's name has: the number there.
constexpr const char* numberInTable = "numberintable";

// Sums of a record's text when this list and somebody else's last had the same: as it stood here, and there.
struct CommonRecord {
    uint64_t here = 0, there = 0;
};
using CommonRecords = std::map<double, CommonRecord>;

class TemplateList {
  public:
    explicit TemplateList(const TemplateKind& kind) : kind(kind) {}
    const TemplateKind& kind;

    void Load();  // makes an empty file when there is none; throws when it holds no list
    script::Table Add();
    void Del(double id);
    void ChangeSel(double id);
    // False: no such record, or the id is in use, also in another editor.
    bool ChangeID(double former, double id);
    // While somebody holds this, no other editor saves the list or gives a number.
    std::shared_ptr<base::FileLock> Alone();
    bool Save();  // and exports
    // False when another editor has saved the list since it was read here, or a merge has changed its tables among the sources:
    // nothing is written then, an alert tells it, and what was changed there is in this list, too.
    bool SaveList();
    void ExportToClient();
    bool IsCutOff() const;  // a save has written the list, but not all of its tables
    std::string TableOf(const script::Table& record) const;  // what the game reads
    std::map<std::string, std::string> Tables() const;  // by file names
    uint64_t SumOf(const script::Table& record) const;  // another one when somebody has changed it; 0 of none

    // In "former/" beside the list stand tables that would be gone otherwise: each as it was last, and earlier ones with a count.
    void KeepAside(const std::string& file, const std::string& table) const;
    void Put(double id, const script::Table& record);  // in the place of the one that has the number
    void Remove(double id);
    void Sort();  // by numbers

    script::Table Find(double id) const;
    script::Table Selected() const { return m_nSelID ? Find(*m_nSelID) : nullptr; }
    std::vector<script::Value> Ids() const;  // ascending
    std::string NameOf(const script::Table& record) const;
    std::string Described(const script::Value& id) const;  // number and name

    static inline void (*begin)(TemplateList& list) =
        nullptr;  // what else a start of the editor does with a list
    // What goes with another selection before it is told, or after.
    std::function<void(const std::function<void()>& tell)> selecting;

    std::function<void()> saved;  // what other kinds do about it

    std::vector<script::Table> m_tRecords;
    std::map<double, script::Table> m_tByID;
    double m_nSeqID = 1;
    std::optional<double> m_nSelID;
    std::string configFile;
    bool isNew = false;  // nothing was saved yet, not even an empty list
    CommonRecords inGame;
    CommonRecords fromTables;  // records that came with the start and that the file lacks until a save

  private:
    std::string Written(const script::Table& value) const;
    std::vector<script::Table> Read(const std::string& text) const;
    std::set<double> OthersNumbers() const;  // in lists of other editors, and in the file since it was read
    std::set<double> Numbers() const;
    void TakeOthers(const std::string& text);
    std::weak_ptr<base::FileLock> alone_;
    HeldNumbers held_{configFile};
    std::string saved_;  // the file as it was read or written last
    std::set<double> savedNumbers_;
    std::map<std::string, uint64_t> exported_;  // sums of the tables that were written for it, by file names
};

// A manager of one list.
class TemplateEditor : public ManagerBase {
  public:
    explicit TemplateEditor(const TemplateKind& kind) : list(kind) {}
    void init() override { list.Load(); }
    void Save() { list.Save(); }
    void ExportToClient() { list.ExportToClient(); }
    const script::Methods* ScriptMethods() const override;
    TemplateList list;
};

// A field that names one record of another kind, or several.
TemplateField ChoiceFrom(TemplateList& (*list)(), const char* name, bool several);
template <class Manager>
TemplateList& ListOf() {
    return GetManager<Manager>().list;
}

// Nothing while the kind's file can't be read: other kinds' pages go on without its names.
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
