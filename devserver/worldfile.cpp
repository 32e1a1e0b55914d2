#include "devserver/worldfile.h"

#include <sqlite3.h>

#include <nlohmann/json.hpp>

#include "base/log.h"
#include "devserver/realm.h"
#include "devserver/schemas.h"

namespace dev {
namespace {

constexpr int version = 2;  // never lower it: worlds of higher versions are refused
constexpr int mark = 0x4c4f5244;  // marks the file as one of ours (SQLite's application_id)

nlohmann::json FieldsOf(const Row& row) {
    nlohmann::json fields = nlohmann::json::object();
    for (const RecordSchema::Column& column : row.schema().columns) {
        const Datum& value = row.Get(column.name);
        if (value.IsText() ? value.Text().empty() : value.AsDouble() == 0) continue;
        if (value.IsText())
            fields[column.name] = value.Text();
        else if (static_cast<double>(value.AsInt()) == value.AsDouble())
            fields[column.name] = value.AsInt();
        else
            fields[column.name] = value.AsDouble();
    }
    return fields;
}

// Returns SQLite's latest error together with the system's, since SQLite may report a full disk
// only as "disk I/O error".
std::string SqliteError(sqlite3* file) {
    const int system = sqlite3_system_errno(file);
    return sqlite3_errmsg(file) + (system ? std::string(", ") + std::strerror(system) : "");
}

// Stored beside a row's fields: the names of the fields whose due time has been processed.
constexpr const char* past = "/past";

std::string ToJsonText(const Row& row, const nlohmann::json& fields) try {
    return fields.dump();
} catch (const nlohmann::json::exception& error) {  // a text isn't valid UTF-8
    printErrorWithoutThrow("%s %d contains invalid characters, which aren't saved: %s", row.tag(), row.id(),
                           error.what());
    return fields.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

Datum Number(const nlohmann::json& value) {
    return value.is_number_integer() ? Datum(value.get<int64_t>()) : Datum(value.get<double>());
}

// Converts a value that was written when the field had another type.
Datum ToDatum(const RecordSchema::Column& column, const nlohmann::json& value) {
    if (column.isText) return value.dump();
    const nlohmann::json number = value.is_string()
                                      ? nlohmann::json::parse(value.get<std::string>(), nullptr, false)
                                      : nlohmann::json();
    return number.is_number() ? Number(number) : Datum(0);
}

// Returns a row's values in the order of the schema. The file stores them by name: new fields are empty,
// removed ones are ignored.
std::vector<Datum> ValuesOf(const RecordSchema& schema, const nlohmann::json& fields, bool& isRepaired) {
    std::vector<Datum> values;
    for (const RecordSchema::Column& column : schema.columns) {
        const auto field = fields.find(column.name);
        if (field == fields.end()) {
            values.push_back(column.isText ? Datum("") : Datum(0));
        } else if (column.isText ? field->is_string() : field->is_number()) {
            values.push_back(column.isText ? Datum(field->get<std::string>()) : Number(*field));
        } else {
            values.push_back(ToDatum(column, *field));
            isRepaired = true;
            printErrorWithoutThrow("the world file contains %s for %s.%s, which is read as %s", field->dump(),
                                   schema.tag, column.name, values.back().AsValue().Text());
        }
    }
    return values;
}

}  // namespace

class WorldFile::Statement {
  public:
    Statement(WorldFile& worldFile, const char* sql) : worldFile_(worldFile) {
        Check(sqlite3_prepare_v2(worldFile.file_.get(), sql, -1, &statement_, nullptr));
    }
    ~Statement() { sqlite3_finalize(statement_); }

    template <class... T>
    void Execute(const T&... values) {
        sqlite3_reset(statement_);
        int place = 0;
        (Bind(++place, values), ...);
        Next();
    }
    bool Next() {
        int result = sqlite3_step(statement_);
        if (result != SQLITE_ROW && result != SQLITE_DONE) Check(result);
        return result == SQLITE_ROW;
    }
    int64_t Int(int column) { return sqlite3_column_int64(statement_, column); }
    std::string Text(int column) {
        auto text = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
        return text ? std::string(text, static_cast<size_t>(sqlite3_column_bytes(statement_, column)))
                    : std::string();
    }

  private:
    void Check(int result) {
        if (result != SQLITE_OK)
            throw std::runtime_error("can't use the world file: " + SqliteError(worldFile_.file_.get()));
    }
    void Bind(int place, int64_t value) { Check(sqlite3_bind_int64(statement_, place, value)); }
    void Bind(int place, const std::string& value) {
        Check(sqlite3_bind_text(statement_, place, value.data(), static_cast<int>(value.size()),
                                SQLITE_TRANSIENT));
    }

    WorldFile& worldFile_;
    sqlite3_stmt* statement_ = nullptr;
};

void WorldFile::Run(const char* sql) { Statement(*this, sql).Next(); }

void WorldFile::Close::operator()(sqlite3* file) const { sqlite3_close(file); }

WorldFile::WorldFile(Realm& realm, const std::string& path) : lock_(path), realm_(realm) {
    const auto refuse = [&](const char* why) {
        throw UnreadableWorld(base::Format("%s %s: start a new world with --new-world", path, why));
    };
    sqlite3* file = nullptr;
    const bool isOpen = sqlite3_open(path.c_str(), &file) == SQLITE_OK;
    file_.reset(file);
    if (!isOpen)
        throw std::runtime_error(base::Format("can't open the world file %s: %s", path, SqliteError(file)));
    int64_t wrote = 0, kind = 0;
    try {
        Statement format(*this, "PRAGMA user_version"), owner(*this, "PRAGMA application_id"),
            tables(*this, "SELECT count(*) FROM sqlite_master");
        format.Next(), owner.Next(), tables.Next();
        wrote = format.Int(0);
        kind = tables.Int(0) == 0 ? mark : owner.Int(0);
    } catch (const std::exception&) {
        if (const int reason = sqlite3_errcode(file); reason != SQLITE_NOTADB && reason != SQLITE_CORRUPT)
            throw;
        refuse("isn't a world file");
    }
    if (kind != mark) refuse("isn't a world file");
    if (wrote > version) refuse("was written by a newer server");
    realm_.hasWorldFile_ = true;
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = NORMAL");
    if (wrote == 0) {
        Run("BEGIN");
        Run("CREATE TABLE lord (id INTEGER PRIMARY KEY, account TEXT, secret TEXT, rooms TEXT)");
        Run("CREATE TABLE row (tag TEXT, kind INTEGER, room INTEGER, id INTEGER, fields TEXT, PRIMARY KEY (tag, kind, room, id)) WITHOUT ROWID");
        Run("CREATE TABLE number (name TEXT PRIMARY KEY, value INTEGER)");
        Run(base::Format("PRAGMA application_id = %d", mark).c_str());
        Run(base::Format("PRAGMA user_version = %d", version).c_str());
        Run("COMMIT");
    }
    Load();
}

WorldFile::~WorldFile() {
    base::RunGuarded("saving the world", [this] { Save(); });
}

void WorldFile::Load() {
    for (Statement numbers(*this, "SELECT name, value FROM number"); numbers.Next();) {
        std::string name = numbers.Text(0);
        if (name == "/lots")
            realm_.randomState_ = static_cast<uint64_t>(numbers.Int(1));
        else if (name == "/day")
            realm_.dailyUntil_ = numbers.Int(1);
        else if (name == "/time")
            realm_.reached_ = numbers.Int(1);
        else if (name == "/ahead")
            realm_.timeOffset = numbers.Int(1);
        else if (name == "/bridge")
            realm_.clockCorrection_ = numbers.Int(1);
        else if (name == "/back")
            realm_.wentBackAt_ = numbers.Int(1);
        else
            realm_.numbers_[name] = numbers.Int(1);
    }
    for (Statement lords(*this, "SELECT id, account, secret, rooms FROM lord"); lords.Next();) {
        int64_t id = lords.Int(0);
        auto lord = std::make_unique<Lord>(realm_, id);
        lord->account = lords.Text(1);
        lord->secret = lords.Text(2);
        for (const auto& room : nlohmann::json::parse(lords.Text(3)))
            lord->Enter({static_cast<Room::Kind>(room[0].get<int>()), room[1].get<int64_t>()});
        realm_.lords_[id] = std::move(lord);
    }
    decltype(realm_.unsaved_) repaired;
    for (Statement rows(*this, "SELECT tag, kind, room, id, fields FROM row"); rows.Next();) {
        const RecordSchema* schema = FindSchema(rows.Text(0));
        if (!schema) continue;  // the game no longer has such records
        const Room room{static_cast<Room::Kind>(rows.Int(1)), rows.Int(2)};
        const nlohmann::json fields = nlohmann::json::parse(rows.Text(4), nullptr, false);
        bool isRepaired = !fields.is_object();
        if (isRepaired) {
            printErrorWithoutThrow("%s %d of the world file can't be read, so it is left out: %s",
                                   schema->tag, rows.Int(3), rows.Text(4));
            repaired.emplace(schema->tag, room, rows.Int(3));
            continue;
        }
        auto row = MakeRow(realm_, room, *schema, rows.Int(3));
        RecordTable::Fill(*row, ValuesOf(*schema, fields, isRepaired));
        realm_.InsertRow(row);
        if (fields.contains(past))
            realm_.RestorePastTimes(*row, fields[past].get<std::vector<std::string>>());
        if (isRepaired) repaired.emplace(schema->tag, room, row->id());
    }
    realm_.AdjustToClockChange(std::max(realm_.reached_, realm_.dailyUntil_));
    savedDay_ = realm_.dailyUntil_;
    realm_.unsaved_ = std::move(repaired);
    realm_.unsavedLords_.clear();
    realm_.changedLords_.clear();
}

void WorldFile::Save() {
    if (realm_.unsaved_.empty() && realm_.unsavedLords_.empty() && realm_.dailyUntil_ == savedDay_) return;
    Write(realm_, false);
    savedDay_ = realm_.dailyUntil_;
}

void WorldFile::CopyTo(const std::string& path) { Statement(*this, "VACUUM INTO ?").Execute(path); }

void WorldFile::StartOver(const std::function<void(Realm& next)>& begin) {
    Realm next;
    next.hasWorldFile_ = true;
    begin(next);
    Write(next, true);
    realm_.unsaved_.clear();  // drops unsaved changes of the old world
    realm_.unsavedLords_.clear();
}

void WorldFile::Write(Realm& realm, bool anew) {
    Run("BEGIN");
    try {
        if (anew)
            for (const char* all : {"DELETE FROM row", "DELETE FROM lord", "DELETE FROM number"}) Run(all);
        WriteRows(realm);
        WriteLords(realm);
        WriteNumbers(realm);
        Run("COMMIT");
    } catch (...) {
        // SQLite has already rolled back if the disk is full.
        if (!sqlite3_get_autocommit(file_.get())) Run("ROLLBACK");
        throw;
    }
    realm.unsaved_.clear();
    realm.unsavedLords_.clear();
}

void WorldFile::LimitSize(int64_t pages) { Run(base::Format("PRAGMA max_page_count = %d", pages).c_str()); }

void WorldFile::WriteRows(Realm& realm) {
    Statement write(*this, "REPLACE INTO row VALUES (?, ?, ?, ?, ?)"),
        remove(*this, "DELETE FROM row WHERE tag = ? AND kind = ? AND room = ? AND id = ?");
    for (const auto& [tag, room, id] : realm.unsaved_) {
        RecordTable* table = realm.Table(room, SchemaOf(tag));
        const auto kind = static_cast<int64_t>(room.kind);
        const RecordPtr record = table ? table->Find(id) : nullptr;
        if (!record) {
            remove.Execute(tag, kind, room.id, id);
            continue;
        }
        const Row& row = static_cast<const Row&>(*record);
        nlohmann::json fields = FieldsOf(row);
        if (const auto times = realm.PastTimes(row); !times.empty()) fields[past] = times;
        write.Execute(tag, kind, room.id, id, ToJsonText(row, fields));
    }
}

void WorldFile::WriteLords(Realm& realm) {
    Statement write(*this, "REPLACE INTO lord VALUES (?, ?, ?, ?)"),
        remove(*this, "DELETE FROM lord WHERE id = ?");
    for (int64_t id : realm.unsavedLords_) {
        Lord* lord = realm.Find(id);
        if (!lord) {
            remove.Execute(id);
            continue;
        }
        nlohmann::json rooms = nlohmann::json::array();
        for (const Room& room : lord->rooms()) rooms.push_back({static_cast<int>(room.kind), room.id});
        write.Execute(id, lord->account, lord->secret, rooms.dump());
    }
}

void WorldFile::WriteNumbers(Realm& realm) {
    Statement write(*this, "REPLACE INTO number VALUES (?, ?)");
    for (const auto& [name, value] : realm.numbers_) write.Execute(name, value);
    write.Execute(std::string("/lots"), static_cast<int64_t>(realm.randomState_));
    write.Execute(std::string("/day"), realm.dailyUntil_);
    write.Execute(std::string("/time"), realm.Now());
    write.Execute(std::string("/ahead"), realm.timeOffset);
    write.Execute(std::string("/bridge"), realm.clockCorrection_);
    write.Execute(std::string("/back"), realm.wentBackAt_);
}

}  // namespace dev
