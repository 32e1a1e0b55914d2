#include "app/models/editor/templatelist.h"

#include <algorithm>
#include <filesystem>

#include "app/controls/feedback.h"
#include "app/models/editor/editor.h"
#include "app/models/editor/gamecopy.h"
#include "app/models/editor/listmerge.h"
#include "app/models/editor/serialize.h"
#include "base/files.h"
#include "base/log.h"
#include "base/markup.h"
#include "rules/tables/serialize.h"
#include "script/deepcopy.h"
#include "script/script.h"

using script::Table;
using script::Value;

void RemoveElement(Table list, int index) {
    for (int i = index, count = list.Length(); i <= count; ++i) list.Set(i, list[i + 1]);
}

namespace {

// Lists are read as data: nothing in them is run.
Table ReadList(const std::string& path, const std::string& text, bool escaped) {
    // A list may have any size. Duplicate keys are an error: they appear when someone
    // merges two versions of the file.
    constexpr script::LiteralLimits limits{.bytes = SIZE_MAX, .values = SIZE_MAX, .hasRepeats = false};
    std::string fault = "it contains no list";
    try {
        Table list =
            (escaped ? editor::unserialize(text, limits) : script::ReadLiteral(text, limits)).AsTable();
        if (list) return list;
        script::ReadLiteral(text, limits);
    } catch (const script::Error& error) {
        fault = error.what();
    }
    throw script::Error(path + ": " + fault);
}

// Returns the path of a file that marks an unfinished save. It exists next to a list from its save until all
// tables are written. It contains a checksum of the list, since writing the list may have failed.
std::string UnfinishedSaveFile(const std::string& configFile) { return configFile + ".saving"; }

}  // namespace

std::vector<Table> TemplateList::Read(const std::string& text) const {
    const Table read = ReadList(configFile, text, kind.escaped);
    std::vector<Table> records;
    for (const auto& [row, value] : read.Entries()) {  // rows may have been removed by hand
        Table record = value.AsTable();
        Value id = record ? record[kind.idField] : Value();
        if (id.type() != script::Type::Number)
            throw script::Error(base::Format("%s, row %s: the field %s holds %s, not a number", configFile,
                                             row.Text(), kind.idField, id.Text()));
        if (kind.hasResid && !record.Has("resid")) record.Set("resid", id);
        records.push_back(record);
    }
    return records;
}

void TemplateList::Load() {
    configFile = TheEditor().m_sConfigPath + kind.configFolder + "config.lua";
    // Locks the list, which waits while another editor saves it. A list that doesn't follow the game's tables
    // is read without a lock, so that reading it creates no lock file.
    const auto alone = TheEditor().FollowsGameTables() || IsSaveInterrupted() ? LockList() : nullptr;
    auto text = base::Files::ReadPath(configFile);
    if (!text) WriteEditorFile(configFile, *(text = "{}"));
    isNew = *text == "{}";
    m_tRecords = Read(*text);
    saved_ = *text;
    std::vector<Table> earlier;  // records whose id a later one has, too
    for (const Table& record : m_tRecords) {
        const double id = record.Number(kind.idField);
        if (const Table same = std::exchange(m_tByID[id], record)) earlier.push_back(same);
        m_nSeqID = std::max(m_nSeqID, id + 1);
    }
    std::string told;
    for (Table record : earlier) {
        told += base::Format("\nThe first %s has the number %s now.", record.Text(kind.idField), m_nSeqID);
        record.Set(kind.idField, m_nSeqID);
        m_tByID[m_nSeqID++] = record;
    }
    if (!told.empty())
        AlertImportant(
            base::EscapeMarkup(std::string(kind.configFolder) + "config.lua had a number twice." + told));
    savedIds_ = OwnIds();
    if (begin) begin(*this);
    if (TheEditor().FollowsGameTables())
        held_.Publish(OwnIds());  // other lists do this with their first change
}

std::shared_ptr<base::FileLock> TemplateList::LockList() {
    auto lock = alone_.lock();
    if (!lock)
        alone_ = lock = std::make_shared<base::FileLock>(configFile + ".lock", base::FileLock::Mode::Wait);
    return lock;
}

std::set<double> TemplateList::OwnIds() const {
    std::set<double> numbers;
    for (const auto& [id, record] : m_tByID) numbers.insert(id);
    return numbers;
}

std::set<double> TemplateList::IdsUsedElsewhere() const {
    std::set<double> numbers = held_.IdsInOtherEditors();
    if (const auto there = base::Files::ReadPath(configFile); there && *there != saved_)
        for (const Table& record : Read(*there)) numbers.insert(record.Number(kind.idField));
    return numbers;
}

Table TemplateList::Add() {
    const auto alone = LockList();
    if (const std::set<double> others = IdsUsedElsewhere(); !others.empty())
        m_nSeqID = std::max(m_nSeqID, *others.rbegin() + 1);
    Table record = kind.make();
    record.Set(kind.idField, m_nSeqID);
    if (kind.hasResid) record.Set("resid", m_nSeqID);
    m_tRecords.push_back(record);
    m_tByID[m_nSeqID++] = record;
    held_.Publish(OwnIds());
    NotifyEditor(kind.listChanged);
    return record;
}

void TemplateList::Put(double id, const Table& record) {
    const auto found = std::ranges::find(m_tRecords, Find(id));
    found == m_tRecords.end() ? m_tRecords.push_back(record) : void(*found = record);
    m_tByID[id] = record;
    m_nSeqID = std::max(m_nSeqID, id + 1);
}

void TemplateList::Remove(double id) {
    std::erase_if(m_tRecords, [&](const Table& record) { return record.Number(kind.idField) == id; });
    m_tByID.erase(id);
}

void TemplateList::Sort() {
    std::ranges::stable_sort(m_tRecords, {},
                             [this](const Table& record) { return record.Number(kind.idField); });
}

void TemplateList::Del(double id) {
    if (id == 0) return;
    auto found = std::find_if(m_tRecords.begin(), m_tRecords.end(),
                              [&](const Table& record) { return record.Number(kind.idField) == id; });
    if (found != m_tRecords.end()) m_tRecords.erase(found);
    m_tByID.erase(id);
    NotifyEditor(kind.listChanged);
}

void TemplateList::ChangeSel(double id) {
    if (m_nSelID == id) return;
    m_nSelID = id;
    auto tell = [this] { NotifyEditor(kind.selectionChanged); };
    selecting ? selecting(tell) : tell();
}

bool TemplateList::ChangeID(double former, double id) {
    Table record = Find(former);
    if (!record || m_tByID.contains(id)) return false;
    const auto alone = LockList();
    if (!savedIds_.contains(id) && IdsUsedElsewhere().contains(id)) return false;
    record.Set(kind.idField, id);
    m_tByID.erase(former);
    m_tByID[id] = record;
    m_nSeqID = std::max(m_nSeqID, id + 1);
    held_.Publish(OwnIds());
    return true;
}

Table TemplateList::Find(double id) const {
    auto found = m_tByID.find(id);
    return found == m_tByID.end() ? Table() : found->second;
}

std::vector<Value> TemplateList::Ids() const {
    std::vector<Value> ids;
    for (const auto& [id, record] : m_tByID) ids.emplace_back(id);
    return ids;
}

std::string TemplateList::NameOf(const Table& record) const {
    return kind.describe ? kind.describe(record) : record.Text("name");
}

std::string TemplateList::IdAndName(const Value& id) const {
    Table record = Find(id.Number());
    return id.Text() + (record ? "  " + NameOf(record) : "");
}

TemplateField RecordChoiceField(TemplateList& (*list)(), const char* name, bool several) {
    return {.name = name,
            .type = several ? "array" : "number",
            .issel = !several,
            .listfunc = [list] { return list().Ids(); },
            .nameOf = [list](const Value& id) { return list().IdAndName(id); }};
}

std::string TemplateList::ToFileText(const Table& value) const {
    return kind.escaped ? *editor::serialize(value) : Serialize.serialize(value);
}

bool TemplateList::Save() {
    const auto alone = LockList();
    if (!SaveList()) return false;
    ExportToClient();
    if (saved) saved();
    return true;
}

bool TemplateList::SaveList() {
    const auto alone = LockList();
    if (const auto there = base::Files::ReadPath(configFile); there && *there != saved_)
        return MergeOtherEditorsSave(*there), false;
    if (MergeGameChanges(*this)) return false;
    if (exported_.empty())  // the first save since the start
        for (const Table& record : Read(saved_))
            exported_[TemplateKind::TableFile(record.Number(kind.idField))] = TextChecksum(TableOf(record));
    const std::string text = ToFileText(Table::List({m_tRecords.begin(), m_tRecords.end()}));
    if (!WriteEditorFile(UnfinishedSaveFile(configFile), std::to_string(TextChecksum(text))) ||
        !WriteEditorFile(configFile, text))
        return false;
    saved_ = text;
    fromTables.clear();
    savedIds_ = OwnIds();
    held_.Publish(savedIds_);
    isNew = false;
    return true;
}

void TemplateList::MergeOtherEditorsSave(const std::string& text) {
    std::map<double, IncomingRecord> others;
    for (const Table& record : Read(text)) {
        const double id = record.Number(kind.idField);
        if (others.contains(id))
            throw script::Error(
                base::Format("Nothing was saved: %s has the number %s twice", configFile, id));
        others[id] = {ChecksumOf(record), [record] { return record; }};
    }
    CommonRecords common = std::exchange(fromTables, {});
    for (const Table& record : Read(saved_)) {
        const uint64_t sum = ChecksumOf(record);
        common[record.Number(kind.idField)] = {sum, sum};
    }
    const MergeResult merged = MergeWhileOpen(*this, others, common);
    for (const double id : merged.both)
        BackUpTable(TemplateKind::TableFile(id), TableOf(others.at(id).read()));
    isNew = false;
    saved_ = text;
    savedIds_.clear();
    for (const auto& [id, other] : others) savedIds_.insert(id);
    held_.Publish(OwnIds());
    RereadCommonChecksums(*this);
    ReportMerge(*this, "another editor has changed " + std::string(kind.configFolder) + "config.lua since",
                merged);
}

void TemplateList::BackUpTable(const std::string& file, const std::string& table) const {
    const std::string path = TheEditor().m_sConfigPath + kind.configFolder + "former/" + file;
    const auto former = base::Files::ReadPath(path);
    if (former == table) return;
    if (former) {
        int count = 1;
        const auto earlier = [&] {
            return base::Format("%s-%d.lua", path.substr(0, path.size() - 4), count);
        };
        while (base::Files::ReadPath(earlier())) ++count;
        WriteEditorFile(earlier(), *former);
    }
    WriteEditorFile(path, table);
}

bool TemplateList::IsSaveInterrupted() const {
    const auto saving = base::Files::ReadPath(UnfinishedSaveFile(configFile));
    return saving && *saving == std::to_string(TextChecksum(base::Files::ReadPath(configFile).value_or("")));
}

std::string TemplateList::TableOf(const Table& record) const {
    Table table = DeepCopy(record).AsTable();
    if (table.Has(numberInTable)) table.Set(kind.idField, table[numberInTable]);
    table.Set(numberInTable, {});
    if (kind.toGame) kind.toGame(table);
    return ToFileText(table);
}

uint64_t TemplateList::ChecksumOf(const Table& record) const {
    if (!record || !kind.computed) return TextChecksum(record);
    Table others = DeepCopy(record).AsTable();
    others.Set(kind.computed, {});
    return TextChecksum(others);
}

std::map<std::string, std::string> TemplateList::Tables() const {
    std::map<std::string, std::string> files;
    for (const auto& [id, record] : m_tByID) files[TemplateKind::TableFile(id)] = TableOf(record);
    return files;
}

// Writes the tables that the game reads. They are replaced one by one, so that none is ever missing. If this
// is interrupted, some tables are old, and the next start continues.
void TemplateList::ExportToClient() {
    const std::string folder = TheEditor().m_sExportPath + kind.exportFolder;
    const std::map<std::string, std::string> files = Tables();
    std::map<std::string, std::string> former;
    for (const std::string& path : ListFilesIn(folder))
        former[std::filesystem::path(path).filename()] = base::Files::ReadPath(path).value_or("");
    // Keeps copies of tables that the editor hasn't written: tables from a workbook or written by hand may
    // contain more than the record with the same id. Tables of deleted records are kept as well, since the
    // deletion may have been a mistake.
    const std::map<std::string, uint64_t> written = std::exchange(exported_, {});
    const auto isOwn = [&](const std::string& name, const std::string& text) {
        const auto own = written.find(name);
        return own != written.end() && own->second == TextChecksum(text);
    };
    for (const auto& [name, text] : former) {
        const auto file = files.find(name);
        if (file == files.end() || (file->second != text && !isOwn(name, text))) BackUpTable(name, text);
    }
    for (const auto& [name, text] : files) {
        if (!former.contains(name) || former[name] != text) WriteEditorFile(folder + name, text);
        exported_[name] = TextChecksum(text);
    }
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(folder, error))
        if (!files.contains(entry.path().filename())) base::Files::RemovePath(entry.path());
    if (files.empty()) base::Files::RemovePath(folder);
    WriteTablesToSources(*this, files, isOwn);
    base::Files::RemovePath(UnfinishedSaveFile(configFile));
    base::TheFiles().ForgetFoundPaths();
}
