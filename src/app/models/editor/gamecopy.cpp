#include "app/models/editor/gamecopy.h"

#include <algorithm>

#include "app/controls/feedback.h"
#include "app/controls/markup.h"
#include "app/models/editor/editor.h"
#include "app/models/editor/gametables.h"
#include "app/models/editor/listmerge.h"
#include "base/files.h"
#include "base/format.h"
#include "base/markup.h"
#include "rules/tables/serialize.h"
#include "script/script.h"

using script::Table;
using script::Value;

namespace {

std::string ChecksumFilePath(const TemplateList& list) {
    return TheEditor().m_sConfigPath + list.kind.configFolder + "game.lua";
}

CommonRecords ReadCommonChecksums(const TemplateList& list) {
    CommonRecords common;
    const auto text = base::Files::ReadPath(ChecksumFilePath(list));
    if (list.isNew || !text) return common;
    const auto sum = [](const Value& hex) { return std::strtoull(hex.Text().c_str(), nullptr, 16); };
    for (const auto& [id, sums] : script::ReadLiteral(*text).AsTable().Entries())
        common[id.Number()] = {sum(sums.AsTable()[1]), sum(sums.AsTable()[2])};
    return common;
}

void WriteCommonChecksums(const TemplateList& list) {
    Table written = Table::New();
    const auto hex = [](uint64_t sum) { return base::Format("%x", sum); };
    for (const auto& [id, common] : list.inGame)
        written.Set(id, Table::List({hex(common.here), hex(common.there)}));
    WriteEditorFile(ChecksumFilePath(list), Serialize.serialize(written));
}

std::map<double, IncomingRecord> ReadIncomingRecords(const TemplateKind& kind, const TableTexts& tables) {
    std::map<double, IncomingRecord> records;
    for (const auto& [id, text] : tables)
        if (!text.empty())
            records[id] = {TextChecksum(text), [&kind, id, &text] { return ReadGameTable(kind, id, text); }};
    return records;
}

void MergeFromGame(TemplateList& list, const TableTexts& tables) {
    const CommonRecords former = ReadCommonChecksums(list);
    const std::vector<Table> records = list.m_tRecords;
    const MergeResult merged = MergeRecords(list, ReadIncomingRecords(list.kind, tables), former);
    list.inGame = merged.common;
    for (auto& [id, common] : list.inGame)  // a record that was deleted elsewhere stays in the game
        if (!list.Find(id) && !list.IsSaveInterrupted()) common.here = 0;
    if (!merged.hasChanged && !list.isNew) return;
    list.Sort();
    // The sources may lack tables that were changed here, e.g. in a cleaned checkout. Keeps copies of the
    // records that the merge has replaced or removed.
    for (const Table& record : records)
        if (const double id = record.Number(list.kind.idField); !(list.Find(id) == record))
            list.BackUpTable(TemplateKind::TableFile(id), list.TableOf(record));
    if (!merged.gone.empty())
        AlertImportant(base::EscapeMarkup(
            "Gone from the game's tables, and so from " + std::string(list.kind.configFolder) +
            "config.lua. Kept in former/ beside it:" + CheckLongString(merged.gone, 200)));
    if (!list.SaveList()) return;
    WriteCommonChecksums(list);
    list.ExportToClient();
}

}  // namespace

void TakeGameTablesAtStart(TemplateList& list) {
    const TableTexts games = GameTables(list.kind);
    if (TheEditor().FollowsGameTables()) {
        MergeFromGame(list, games);
    } else {
        // The next save removes all tables from the export folder that aren't in the list. The list therefore
        // takes all tables of this folder now.
        const TableTexts exported = TablesIn(TheEditor().m_sExportPath + list.kind.exportFolder);
        if (!list.IsSaveInterrupted()) AddTables(list, list.isNew && exported.empty() ? games : exported);
        for (const auto& [id, text] : games)
            if (const uint64_t sum = list.ChecksumOf(list.Find(id)))
                list.inGame[id] = {sum, TextChecksum(text)};
        if (list.IsSaveInterrupted())  // the game's tables lack the changes of the interrupted save
            for (const auto& [id, common] : ReadCommonChecksums(list)) list.inGame[id] = common;
    }
    if (!list.IsSaveInterrupted()) return;
    const auto alone = list.LockList();  // another editor may be doing this
    if (list.IsSaveInterrupted()) list.ExportToClient();
}

void WriteTablesToSources(
    TemplateList& list, const std::map<std::string, std::string>& files,
    const std::function<bool(const std::string& file, const std::string& text)>& isOwn) {
    if (TheEditor().editedTables.empty()) return;
    const std::string edited = TheEditor().editedTables + list.kind.TableFolder();
    const auto replace = [&](const std::string& file, const std::optional<std::string>& text) {
        const auto former = base::Files::ReadPath(edited + file);
        if (former && !former->empty() && former != text && !isOwn(file, *former))
            list.BackUpTable(file, *former);
        text ? void(WriteEditorFile(edited + file, *text)) : base::Files::RemovePath(edited + file);
    };
    for (const auto& [id, record] : list.m_tByID) {
        CommonRecord& common = list.inGame[id];
        const uint64_t sum = list.ChecksumOf(record);
        if (common.here == sum) continue;
        const std::string file = TemplateKind::TableFile(id), &text = files.at(file);
        const std::string game = UneditedTable(list.kind, file).value_or("");
        const Table unchanged = game.empty() ? Table() : ReadGameTable(list.kind, id, game);
        const bool isGames =
            unchanged && (list.ChecksumOf(unchanged) == sum || list.TableOf(unchanged) == text);
        replace(file, isGames ? std::nullopt : std::optional(text));
        common = {sum, TextChecksum(isGames ? game : text)};
    }
    std::erase_if(list.inGame, [&](const auto& common) {
        if (list.Find(common.first) || common.second.here == 0) return false;
        const std::string file = TemplateKind::TableFile(common.first);
        // If the game has a table of its own for this record, an empty file hides that table.
        replace(file, UneditedTable(list.kind, file) ? std::optional<std::string>("") : std::nullopt);
        return true;
    });
    WriteCommonChecksums(list);
}

void RewriteTable(TemplateList& list, double id, const std::string& text,
                  const std::function<bool(const std::string& there)>& isFormer) {
    const std::string file = TemplateKind::TableFile(id);
    const auto rewrite = [&](const std::string& path) {
        const auto there = base::Files::ReadPath(path);
        if (!there || *there == text || !isFormer(*there)) return false;
        WriteEditorFile(path, text);
        return true;
    };
    rewrite(TheEditor().m_sExportPath + list.kind.exportFolder + file);
    if (TheEditor().editedTables.empty() ||
        !rewrite(TheEditor().editedTables + list.kind.TableFolder() + file))
        return;
    list.inGame[id].there = TextChecksum(text);
    WriteCommonChecksums(list);
}

void RereadCommonChecksums(TemplateList& list) {
    if (!TheEditor().editedTables.empty()) list.inGame = ReadCommonChecksums(list);
}

bool MergeGameChanges(TemplateList& list) {
    if (TheEditor().editedTables.empty()) return false;
    TableTexts tables = GameTables(list.kind);
    CommonRecords former = list.inGame;
    if (!TheEditor().FollowsGameTables()) {  // other lists keep their records
        const auto isUnchanged = [&](const auto& entry) {
            const auto common = list.inGame.find(entry.first);
            return list.ChecksumOf(list.Find(entry.first)) ==
                   (common == list.inGame.end() ? 0 : common->second.here);
        };
        const double last = tables.empty() ? 0 : tables.rbegin()->first;
        std::erase_if(tables, isUnchanged);
        std::erase_if(former, isUnchanged);
        if (std::ranges::any_of(tables, [&](const auto& table) { return !former.contains(table.first); }))
            list.m_nSeqID = std::max(list.m_nSeqID, last + 1);  // a free id for a record that has to move
    }
    const MergeResult merged = MergeWhileOpen(list, ReadIncomingRecords(list.kind, tables), former);
    for (const auto& [id, common] : former) list.inGame.erase(id);
    for (const auto& [id, common] : merged.common) list.inGame[id] = common;
    for (const double id : merged.both) list.BackUpTable(TemplateKind::TableFile(id), tables.at(id));
    if (!merged.hasChanged && merged.both.empty() && merged.moved.empty()) return false;
    ReportMerge(list, "others have changed the game's tables since", merged);
    return true;
}
