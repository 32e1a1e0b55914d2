#include "app/models/editor/gamecopy.h"

#include "app/models/editor/editor.h"
#include "app/models/editor/gametables.h"
#include "app/models/editor/listmerge.h"
#include "base/files.h"
#include "base/format.h"
#include "rules/tables/serialize.h"
#include "script/script.h"

using script::Table;
using script::Value;

namespace {

std::string CommonFile(const TemplateList& list) {
    return TheEditor().m_sConfigPath + list.kind.configFolder + "game.lua";
}

CommonRecords ReadCommon(const TemplateList& list) {
    CommonRecords common;
    const auto text = base::Files::ReadPath(CommonFile(list));
    if (list.isNew || !text) return common;
    const auto sum = [](const Value& hex) { return std::strtoull(hex.Text().c_str(), nullptr, 16); };
    for (const auto& [id, sums] : script::ReadLiteral(*text).AsTable().Entries())
        common[id.Number()] = {sum(sums.AsTable()[1]), sum(sums.AsTable()[2])};
    return common;
}

void WriteCommon(const TemplateList& list) {
    Table written = Table::New();
    const auto hex = [](uint64_t sum) { return base::Format("%x", sum); };
    for (const auto& [id, common] : list.inGame)
        written.Set(id, Table::List({hex(common.here), hex(common.there)}));
    WriteEditorFile(CommonFile(list), Serialize.serialize(written));
}

void FollowGame(TemplateList& list, const TableTexts& tables) {
    std::map<double, OtherRecord> others;
    for (const auto& [id, text] : tables)
        if (!text.empty())
            others[id] = {TextSum(text),
                          [&kind = list.kind, id, &text] { return ReadGameTable(kind, id, text); }};
    const CommonRecords former = ReadCommon(list);
    const std::vector<Table> records = list.m_tRecords;
    const Merged merged = MergeRecords(list, others, former);
    list.inGame = merged.common;
    for (auto& [id, common] : list.inGame)
        if (!list.Find(id)) common.here = 0;  // it was deleted elsewhere, and stays in the game
    if (!merged.hasChanged && !list.isNew) return;
    list.Sort();
    // Tables may have gone from the sources that were changed here, as with a cleaned checkout.
    for (const Table& record : records)
        if (const double id = record.Number(list.kind.idField); !(list.Find(id) == record))
            list.KeepAside(TemplateKind::TableFile(id), list.TableOf(record));
    if (!list.SaveList()) return;
    WriteCommon(list);
    list.ExportToClient();
}

}  // namespace

void BeginWithGame(TemplateList& list) {
    const TableTexts games = GameTables(list.kind);
    if (TheEditor().FollowsGame()) {
        FollowGame(list, games);
    } else {
        // The next save leaves no tables there but those of the list: it takes all of them.
        const TableTexts exported = TablesIn(TheEditor().m_sExportPath + list.kind.exportFolder);
        if (!list.IsCutOff()) TakeTables(list, list.isNew && exported.empty() ? games : exported);
        for (const auto& [id, text] : games)
            if (const uint64_t sum = list.SumOf(list.Find(id))) list.inGame[id] = {sum, TextSum(text)};
    }
    if (list.IsCutOff()) list.ExportToClient();
}

void ChangeSources(TemplateList& list, const std::map<std::string, std::string>& files) {
    if (TheEditor().editedTables.empty()) return;
    const std::string edited = TheEditor().editedTables + list.kind.TableFolder();
    for (const auto& [id, record] : list.m_tByID) {
        CommonRecord& common = list.inGame[id];
        const uint64_t sum = list.SumOf(record);
        if (common.here == sum) continue;
        const std::string file = TemplateKind::TableFile(id), &text = files.at(file);
        const std::string own = UneditedTable(list.kind, file).value_or("");
        const Table unchanged = own.empty() ? Table() : ReadGameTable(list.kind, id, own);
        const bool isOwn = unchanged && (list.SumOf(unchanged) == sum || list.TableOf(unchanged) == text);
        if (isOwn)
            base::Files::RemovePath(edited + file);
        else
            WriteEditorFile(edited + file, text);
        common = {sum, TextSum(isOwn ? own : text)};
    }
    std::erase_if(list.inGame, [&](const auto& common) {
        if (list.Find(common.first) || common.second.here == 0) return false;
        const std::string file = TemplateKind::TableFile(common.first);
        if (UneditedTable(list.kind, file))
            WriteEditorFile(edited + file, "");  // hides it
        else
            base::Files::RemovePath(edited + file);
        return true;
    });
    if (TheEditor().FollowsGame()) WriteCommon(list);
}
