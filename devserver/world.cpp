#include "devserver/world.h"

#include <filesystem>

#include "base/clock.h"
#include "base/files.h"
#include "base/format.h"
#include "native/msgtag.h"
#include "rules/records/playerdatamgr.h"
#include "script/script.h"

namespace dev {

const RecordSchema& World::Schema(const std::string& tag) {
    const RecordSchema* schema = GetManager<PlayerDataMgr>().Schema(tag);
    if (!schema) throw std::runtime_error("the development server's world names the unknown record " + tag);
    return *schema;
}

const Datum& Row::Get(std::string_view field) const {
    int index = schema_->IndexOf(field);
    if (index < 0) throw std::runtime_error(base::Format("the row %s has no field %s", tag(), field));
    return values_[index];
}

void Row::Set(std::string_view field, const Datum& value) {
    int index = schema_->IndexOf(field);
    if (index < 0) throw std::runtime_error(base::Format("the row %s has no field %s", tag(), field));
    if (values_[index] == value) return;
    values_[index] = value;
    world_->changed_[tag()].insert(id_);
}

std::shared_ptr<World> World::Load(int64_t playerId, const std::string& account) {
    auto world = std::make_shared<World>();
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(DEVSERVER_WORLD)) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    script::SetGlobal("playerId", playerId);
    script::SetGlobal("account", account);
    script::SetGlobal("now", static_cast<int64_t>(base::TheClock().Device()));
    for (const auto& path : files) {
        std::string text = base::Files::ReadPath(path.string()).value_or("");
        for (const script::Entry& table : script::Evaluate(text, path.filename().string()).AsTable().Entries())
            for (const script::Entry& row : table.value.AsTable().Entries()) {
                Fields fields;
                for (const script::Entry& field : row.value.AsTable().Entries())
                    fields.push_back({field.key.Text(), Datum::From(field.value)});
                world->Add(table.key.Text(), fields);
            }
    }
    return world;
}

Row* World::Find(const std::string& tag, int64_t id) {
    auto& table = tables_[tag];
    auto found = table.find(id);
    return found == table.end() ? nullptr : found->second.get();
}

std::vector<Row*> World::All(const std::string& tag, const Fields& filter) {
    std::vector<Row*> rows;
    for (auto& [id, row] : tables_[tag])
        if (std::all_of(filter.begin(), filter.end(), [&](const FieldIs& field) {
                return field.name == "dataId" ? field.value.whole == id : row->Get(field.name) == field.value;
            }))
            rows.push_back(row.get());
    return rows;
}

Row* World::One(const std::string& tag, const Fields& filter) {
    auto rows = All(tag, filter);
    return rows.empty() ? nullptr : rows.front();
}

Row& World::Must(const std::string& tag, const Fields& filter) {
    if (Row* row = One(tag, filter)) return *row;
    throw std::runtime_error("the player has no such " + tag);
}

Row& World::Add(const std::string& tag, const Fields& fields) {
    const RecordSchema& schema = Schema(tag);
    auto& table = tables_[tag];
    auto row = std::make_unique<Row>();
    row->world_ = this;
    row->schema_ = &schema;
    row->id_ = table.empty() ? 1 : table.rbegin()->first + 1;
    for (const RecordSchema::Column& column : schema.columns)
        row->values_.push_back(column.isText ? Datum("") : Datum(0));
    for (const FieldIs& field : fields)
        if (field.name == "dataId") row->id_ = field.value.whole;
    for (const FieldIs& field : fields)
        if (field.name != "dataId") row->Set(field.name, field.value);
    changed_[tag].insert(row->id_);
    deleted_[tag].erase(row->id_);
    return *(table[row->id_] = std::move(row));
}

void World::Delete(Row& row) {
    std::string tag = row.tag();
    int64_t id = row.id();
    changed_[tag].erase(id);
    deleted_[tag].insert(id);
    tables_[tag].erase(id);
}

std::optional<TqrNetMsg> World::TakeChanges(bool everything) {
    auto changed = std::exchange(changed_, {}), deleted = std::exchange(deleted_, {});
    if (everything) {
        deleted.clear();
        for (auto& [tag, table] : tables_)
            for (auto& [id, row] : table) changed[tag].insert(id);
    }
    auto isEmpty = [](const auto& entry) { return entry.second.empty(); };
    std::erase_if(changed, isEmpty);
    std::erase_if(deleted, isEmpty);
    if (changed.empty() && deleted.empty()) return std::nullopt;

    TqrNetMsg message(MSG_TAG::MsgTpLogicSyncData);
    auto head = [&](const std::string& tag, size_t count) {
        message.Write(tag).Write(static_cast<int64_t>(Schema(tag).structtag)).Write(static_cast<int64_t>(count));
    };
    message.Write(256).Write(static_cast<int64_t>(changed.size()));
    for (auto& [tag, ids] : changed) {
        std::erase_if(ids, [&](int64_t id) { return !tables_[tag].contains(id); });
        head(tag, ids.size());
        for (int64_t id : ids) {
            message.Write(id);
            for (const Datum& value : tables_[tag][id]->values_) {
                if (value.isText)
                    message.Write(value.text);
                else if (static_cast<double>(value.whole) == value.real)
                    message.Write(value.whole);
                else
                    message.Write(value.real);
            }
        }
    }
    message.Write(static_cast<int64_t>(deleted.size()));
    for (const auto& [tag, ids] : deleted) {
        head(tag, ids.size());
        for (int64_t id : ids) message.Write(id);
    }
    return message;
}

}  // namespace dev
