#include "rules/records/playerdatamgr.h"

#include <nlohmann/json.hpp>

#include "base/files.h"
#include "base/log.h"
#include "config/warmap.h"
#include "rules/clock/synctimer.h"
#include "rules/records/cached.h"
#include "rules/records/readtags.h"
#include "rules/records/scriptfilter.h"
#include "rules/records/makerecord.h"
#include "rules/records/store.h"
#include "rules/tables/localization.h"
#include "rules/tables/settings.h"
#include "rules/tasks/openfuncs.h"
#include "rules/war/guidewarmgr.h"

namespace {
const bool registered = [] {
    RegisterManager("playerdata.playerdatamgr", typeid(PlayerDataMgr),
                    []() -> std::shared_ptr<ManagerBase> { return PlayerDataMgr::Instance(); });
    return true;
}();

void AddSchemas(std::map<std::string, std::unique_ptr<RecordSchema>, std::less<>>& schemas,
                const std::string& tag, const nlohmann::json& json, const std::string& parentTag) {
    auto schema = std::make_unique<RecordSchema>();
    schema->tag = tag;
    schema->parentTag = parentTag;
    for (const auto& field : json.at("fields"))
        schema->columns.push_back({field.at("name").get<std::string>(), field.at("type") == "string"});
    schema->Finish();
    if (json.contains("subtable"))
        for (const auto& [child, description] : json["subtable"].items()) {
            schema->children[child] = description.value("bind", "");
            if (!schemas.contains(child)) AddSchemas(schemas, child, description, tag);
            schemas[child]->parentTag = tag;
        }
    if (const auto known = schemas.find(tag); known != schemas.end() && parentTag.empty())
        schema->parentTag = known->second->parentTag;  // another schema has this tag as its child
    schemas[tag] = std::move(schema);
}

void NoteRead(const PlayerDataMgr& data, const std::string& tag) {
    if (!AreReadsTracked()) return;
    if (const RecordSchema* schema = data.Schema(tag)) ReadTracker::TrackRead(schema->tag.c_str());
}

}  // namespace

PlayerDataMgr::PlayerDataMgr() : current_(std::make_shared<Store>()), swap_(current_) {}
PlayerDataMgr::~PlayerDataMgr() = default;

const std::shared_ptr<PlayerDataMgr>& PlayerDataMgr::Instance() {
    static const auto* instance = new auto(std::make_shared<PlayerDataMgr>());
    return *instance;
}

void PlayerDataMgr::init() {
    logFields = Setting("DEBUG").Int() > 1;
    const char* name = "config/datastruct/structs.json";
    const bool isThere = base::TheFiles().ReadWithFallback(name, [this](const std::string& text) {
        schemas_.clear();
        const nlohmann::json file = nlohmann::json::parse(text);
        for (const auto& [tag, json] : file.items()) AddSchemas(schemas_, tag, json, "");
    });
    if (!isThere) throw std::runtime_error(std::string(name) + " is missing");
}

const RecordSchema* PlayerDataMgr::Schema(const std::string& tag) const {
    auto found = schemas_.find(tag);
    return found == schemas_.end() ? nullptr : found->second.get();
}

std::vector<std::string> PlayerDataMgr::Tags() const {
    std::vector<std::string> tags;
    for (const auto& [tag, schema] : schemas_) tags.push_back(tag);
    return tags;
}

// ---- queries

RecordTable* PlayerDataMgr::Table(const std::string& tag) {
    return (useSwap_ ? *swap_ : *current_).Find(tag);
}

RecordPtr PlayerDataMgr::GetPlayerData(const std::string& tag, int64_t dataId) {
    NoteRead(*this, tag);
    return TheRecordSource().FindRecord(tag, dataId);
}

std::vector<RecordPtr> PlayerDataMgr::GetPlayerDataAll(const std::string& tag, const RecordFilter& filter) {
    NoteRead(*this, tag);
    return TheRecordSource().SelectRecords(tag, filter, SIZE_MAX);
}

RecordPtr PlayerDataMgr::GetPlayerDataOne(const std::string& tag, const RecordFilter& filter) {
    NoteRead(*this, tag);
    auto found = TheRecordSource().SelectRecords(tag, filter, 1);
    return found.empty() ? nullptr : found.front();
}

int PlayerDataMgr::GetPlayerDataAmount(const std::string& tag, const RecordFilter& filter) {
    return static_cast<int>(GetPlayerDataAll(tag, filter).size());
}

// ---- the client's copy as a record source

RecordPtr PlayerDataMgr::FindRecord(const std::string& tag, int64_t dataId) {
    RecordTable* table = Table(tag);
    RecordPtr record = table ? table->Find(dataId) : nullptr;
    return record && covers_.contains(tag) ? ApplyOverlays(tag, {record}).front() : record;
}

std::vector<RecordPtr> PlayerDataMgr::SelectRecords(const std::string& tag, const RecordFilter& filter,
                                                    size_t limit) {
    RecordTable* table = Table(tag);
    if (!table) return {};
    if (!covers_.contains(tag)) return table->Select(filter, limit);
    std::vector<RecordPtr> covered = ApplyOverlays(tag, table->Select({}));
    std::erase_if(covered, [&](const RecordPtr& record) {
        return !std::all_of(filter.begin(), filter.end(), [&](const FieldValue& field) {
            const Datum* datum = record->Find(field.name);
            return datum && *datum == field.value;
        });
    });
    if (covered.size() > limit) covered.resize(limit);
    return covered;
}

uint64_t PlayerDataMgr::LastChangeNumber(const std::string& tag) {
    RecordTable* table = Table(tag);
    auto cover = covers_.find(tag);
    uint64_t overlay = cover == covers_.end() ? 0 : LastChangeNumber(cover->second.overlayTag);
    return std::max(table ? table->LastChangeNumber() : 0, overlay);
}

double PlayerDataMgr::SourceTime() const { return SyncTimer.SyncedTime(); }
int64_t PlayerDataMgr::SourceTimeZone() const { return SyncTimer.SyncedZone(); }

std::string PlayerDataMgr::DescribeForPlayer(const std::string&, const std::string& translation,
                                             const std::vector<script::Value>& values) const {
    return Localization::FillIn(translation, values);
}

int64_t PlayerDataMgr::MapOrLast(int64_t map) {
    int64_t& last = lastMaps_[m_nPlayerID];
    return last = map ? map : last;
}

GuideWarMgr& PlayerDataMgr::Tutorial() { return GetManager<GuideWarMgr>(); }

bool PlayerDataMgr::IsFuncOpen(int64_t funcId) {
    return FuncShownCheck() ? FuncShownCheck()(funcId) : RecordSource::IsFuncOpen(funcId);
}

void PlayerDataMgr::HandleMissingConstant(const base::Mismatch& missing) {
    printMismatch("%s", missing.what());
}

namespace {

struct Overlaid {
    RecordPtr record;
    RecordPtr overlay;  // its fields take precedence; null if there is none
    const Datum* Read(std::string_view name) const;
};

const Datum* Overlaid::Read(std::string_view name) const {
    const Datum* datum = overlay ? overlay->Find(name) : nullptr;
    return datum ? datum : record->Find(name);
}

// Shows both as one record, with the overlay's id. Writing to it has no effect.
template <class Kind>
class Covered final : public Kind, public Overlaid {
  public:
    explicit Covered(const Overlaid& both)
        : Kind(both.record->schema(), (both.overlay ? both.overlay : both.record)->dataId()),
          Overlaid(both) {}
    const Datum* Find(std::string_view name) const override { return Read(name); }
    void Write(std::string_view, const Datum&) override {}
};

}  // namespace

script::Table PlayerDataMgr::AsTable(const std::vector<RecordPtr>& records) {
    script::Table table = script::Table::New();
    for (const RecordPtr& record : records) {
        const auto* covered = dynamic_cast<const Overlaid*>(record.get());
        table.Set((covered ? covered->record : record)->dataId(), record);
    }
    return table;
}

// ---- overlays

void PlayerDataMgr::setCoverMapping(const std::string& tag, const std::string& overlayTag,
                                    const std::vector<std::string>& keyFields) {
    covers_[tag] = {overlayTag, keyFields};
}

std::vector<RecordPtr> PlayerDataMgr::ApplyOverlays(const std::string& tag,
                                                    const std::vector<RecordPtr>& records) {
    const Cover& cover = covers_.at(tag);
    NoteRead(*this, cover.overlayTag);
    RecordTable* overlays = Table(cover.overlayTag);
    if (!overlays) return records;
    auto keyOf = [&](const Record& record) {
        std::string key;
        for (const std::string& field : cover.keys)
            key += (key.empty() ? "" : "_") + field + "#" + record.Get(field).AsValue().Text();
        return key;
    };
    std::map<std::string, RecordPtr> byKey;
    for (const auto& [id, overlay] : overlays->All()) byKey[keyOf(*overlay)] = overlay;
    std::vector<RecordPtr> views;
    for (const RecordPtr& record : records) {
        auto overlay = byKey.find(keyOf(*record));
        views.push_back(MakeRecord<Covered>(
            tag, Overlaid{record, overlay == byKey.end() ? RecordPtr() : overlay->second}));
    }
    return views;
}

// ---- local changes

void PlayerDataMgr::DeletePlayerData(const std::string& tag, int64_t dataId) {
    if (!Schema(tag)) return printMismatch("data struct %s wrong, can't delete data!", tag);
    RecordTable* table = Table(tag);
    if (table && table->Remove(dataId)) {
        printInfo("find and delete Data %s id %d", tag, dataId);
        if (autoNotify_) Announce(tag, dataId, nullptr);
    }
    NotifyChange();
}

void PlayerDataMgr::DeletePlayerDataAll(const std::string& tag) {
    if (!Schema(tag)) return printMismatch("data struct %s wrong, can't delete data!", tag);
    if (RecordTable* table = Table(tag)) {
        printInfo("find and delete Data %s all", tag);
        for (const RecordPtr& record : table->Select({})) {
            table->Remove(record->dataId());
            if (autoNotify_) Announce(tag, record->dataId(), nullptr);
        }
    }
    NotifyChange();
}

void PlayerDataMgr::ClearFastDataAll(const std::string& tag) {
    if (RecordTable* table = Table(tag)) table->ForgetIndexes();
}

void PlayerDataMgr::ChangeLocally(Record& record, int column, const Datum& value) {
    record.table_->Change(record, column, value);
    auto self = std::static_pointer_cast<Record>(record.shared_from_this());
    if (!autoNotify_) return Announce(record.tag(), record.dataId(), self);
    printInfo("data %s id %s column %s client change to %s", record.tag(), record.dataId(),
              record.schema().columns[column].name, value.AsValue().Text());
    auto changes = std::make_shared<ChangeSet>();
    (*changes)[record.tag()].records[record.dataId()] = self;
    NotifyDispatch.AddNotification({NOTIFY_TAG::PLAYERDATA_CHANGE, {}, changes});
}

// ---- announcements

void PlayerDataMgr::Announce(const std::string& tag, int64_t dataId, const RecordPtr& record) {
    if (!pending_) pending_ = std::make_shared<ChangeSet>();
    (*pending_)[tag].records[dataId] = record;
}

void PlayerDataMgr::NotifyChange() {
    auto changes = std::exchange(pending_, nullptr);
    if (changes && !notifyPaused_)
        NotifyDispatch.DispatchNotification({NOTIFY_TAG::PLAYERDATA_CHANGE, {}, changes});
}

void PlayerDataMgr::ResumeAutoNotify() {
    pending_ = nullptr;
    autoNotify_ = true;
}

void PlayerDataMgr::ResumeNotify() {
    notifyPaused_ = false;
    NotifyChange();
}

// ---- stores

void PlayerDataMgr::_createSwap() { swap_ = std::make_shared<Store>(); }
void PlayerDataMgr::_doSwap() { current_ = swap_; }

bool PlayerDataMgr::IsDataCache(int serverIndex) const { return swap_->held.contains(serverIndex); }

void PlayerDataMgr::SetDataCache(int serverIndex, bool on) {
    if (on) {
        swap_->held[serverIndex];
    } else if (IsDataCache(serverIndex)) {
        auto held = std::move(swap_->held[serverIndex]);
        swap_->held.erase(serverIndex);
        for (ParsedSync& sync : held) Apply(sync);
        NotifyChange();
    }
}

// ---- data scripts

const script::Methods* PlayerDataMgr::ScriptMethods() const {
    using script::Args;
    using script::Field;
    using script::Method;
    using script::Object;
    static const script::Methods methods{
        {"m_nPlayerID", Field<&PlayerDataMgr::PlayerId>},
        {"m_nServerID", Field<&PlayerDataMgr::m_nServerID>},
        {"m_sServerName", Field<&PlayerDataMgr::m_sServerName>},
        {"lastPlayerID", Field<&PlayerDataMgr::lastPlayerID>},
        {"GetPlayerData", Method<&PlayerDataMgr::GetPlayerData>},
        {"GetPlayerDataOne", Method<&PlayerDataMgr::GetPlayerDataOne>},
        {"GetPlayerDataAll",  // returns a table by dataId
         [](Object& o, Args a) {
             const RecordFilter filter = script::Argument<RecordFilter>(a, 1);
             return AsTable(static_cast<PlayerDataMgr&>(o).GetPlayerDataAll(a[0].Text(), filter));
         }},
        {"GetPlayerDataAmount", Method<&PlayerDataMgr::GetPlayerDataAmount>},
        {"FastGetPlayerData", Method<&PlayerDataMgr::FastGetPlayerData>},
        {"DeletePlayerData", Method<&PlayerDataMgr::DeletePlayerData>},
        {"DeletePlayerDataAll", Method<&PlayerDataMgr::DeletePlayerDataAll>},
        {"ClearFastDataAll", Method<&PlayerDataMgr::ClearFastDataAll>},
        {"setCoverMapping", Method<&PlayerDataMgr::setCoverMapping>},
        {"removeCoverMapping", Method<&PlayerDataMgr::removeCoverMapping>},
        {"PauseAutoNotify", Method<&PlayerDataMgr::PauseAutoNotify>},
        {"ResumeAutoNotify", Method<&PlayerDataMgr::ResumeAutoNotify>},
        {"PauseNotify", Method<&PlayerDataMgr::PauseNotify>},
        {"ResumeNotify", Method<&PlayerDataMgr::ResumeNotify>},
        {"NotifyChange", Method<&PlayerDataMgr::NotifyChange>},
        {"_createSwap", Method<&PlayerDataMgr::_createSwap>},
        {"_setUseSwap", Method<&PlayerDataMgr::_setUseSwap>},
        {"_doSwap", Method<&PlayerDataMgr::_doSwap>},
        {"SetDataCache", Method<&PlayerDataMgr::SetDataCache>},
        {"IsDataCache", Method<&PlayerDataMgr::IsDataCache>},
    };
    return &methods;
}
