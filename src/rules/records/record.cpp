#include "rules/records/record.h"

#include "base/log.h"
#include "rules/records/cached.h"
#include "rules/records/playerdatamgr.h"
#include "rules/records/recordtable.h"
#include "base/mismatch.h"

Datum::Datum(std::string_view value)
    : value_(value.empty() ? nullptr : std::make_unique<const std::string>(value)) {}

Datum::Content Datum::Copy() const {
    if (const OwnText* text = std::get_if<OwnText>(&value_))
        return *text ? std::make_unique<const std::string>(**text) : nullptr;
    if (const double* real = std::get_if<double>(&value_)) return *real;
    return AsInt();
}

Datum Datum::From(const script::Value& value) {
    return value.type() == script::Type::Text ? Datum(value.RawText())
                                              : Datum(value.IsTrue() ? value.Number(1) : 0.0);
}

int64_t Datum::AsInt() const {
    if (const double* real = std::get_if<double>(&value_))
        return std::abs(*real) < 9.2e18 ? static_cast<int64_t>(*real) : 0;
    const int64_t* whole = std::get_if<int64_t>(&value_);
    return whole ? *whole : 0;
}

double Datum::AsDouble() const {
    if (const int64_t* whole = std::get_if<int64_t>(&value_)) return static_cast<double>(*whole);
    const double* real = std::get_if<double>(&value_);
    return real ? *real : 0;
}

const std::string& Datum::Text() const {
    static const std::string none;
    const OwnText* text = std::get_if<OwnText>(&value_);
    return text && *text ? **text : none;
}

script::Value Datum::AsValue() const {
    if (IsText()) return Text();
    return static_cast<double>(AsInt()) == AsDouble() ? script::Value(AsInt()) : script::Value(AsDouble());
}

bool Datum::operator==(const Datum& other) const {
    return IsText() == other.IsText() &&
           (IsText() ? Text() == other.Text() : AsInt() == other.AsInt() && AsDouble() == other.AsDouble());
}

int RecordSchema::IndexOf(std::string_view name) const {
    auto found = indexes_.find(name);
    return found == indexes_.end() ? -1 : found->second;
}

void RecordSchema::Finish() {
    structtag = 0;
    indexes_.clear();
    for (size_t i = 0; i < columns.size(); ++i) {
        indexes_.emplace(columns[i].name, static_cast<int>(i));
        structtag += columns[i].isText ? 2 : 1;
        for (char c : columns[i].name)
            structtag = (structtag << 4) + static_cast<unsigned char>(c) + (structtag >> 28);
    }
}

// Not in the header: hundreds of classes would repeat them.
Record::Record(const RecordSchema& schema, int64_t dataId)
    : schema_(schema), dataId_(dataId), data_(std::make_unique<Datum[]>(schema.columns.size())) {}
Record::~Record() = default;

const Datum* Record::Find(std::string_view name) const {
    int index = schema_.IndexOf(name);
    return index < 0 ? nullptr : &data_[index];
}

const Datum& Record::Get(std::string_view name) const {
    ReadTracker::TrackRead(schema_.tag.c_str());
    const Datum* datum = Find(name);
    if (!datum) throw base::Mismatch("the record %s has no field %s", tag(), name);
    return *datum;
}

void ThrowMissingRecord() { throw base::Mismatch("a record is used that doesn't exist"); }
void ThrowOtherKind(const Record& record, const char* wanted) {
    throw base::Mismatch("a record %s is used as %s", record.tag(), wanted);
}

void Record::Write(std::string_view name, const Datum& value) {
    int index = schema_.IndexOf(name);
    if (index < 0 && (name == "dataId" || name == "tag" || name == "struct"))
        return printError("field %s is not allow to change", name);
    if (index < 0) return printMismatch("the record %s has no field %s to change", tag(), name);
    if (table_)
        GetManager<PlayerDataMgr>().ChangeLocally(*this, index, value);
    else
        data_[index] = value;
}

namespace {

// The schema in the format of the schema file.
script::Table SchemaTable(const RecordSchema& schema) {
    using script::Table;
    Table fields = Table::New(), children = Table::New();
    for (const auto& column : schema.columns)
        fields.Append(Table::New({{"name", column.name}, {"type", column.isText ? "string" : "number"}}));
    for (const auto& [child, bind] : schema.children)
        children.Set(child, SchemaTable(*GetManager<PlayerDataMgr>().Schema(child)));
    return Table::New({{"fields", fields}, {"subtable", children}, {"structtag", schema.structtag}});
}

}  // namespace

script::Value Record::ScriptGet(std::string_view name) {
    ReadTracker::TrackRead(schema_.tag.c_str());
    if (const Datum* datum = Find(name)) return datum->AsValue();
    if (name == "dataId") return dataId_;
    if (name == "tag") return schema_.tag;
    if (name == "struct") return SchemaTable(schema_);
    const auto child = schema_.children.find(std::string(name));
    if (child == schema_.children.end()) return {};
    PlayerDataMgr& data = GetManager<PlayerDataMgr>();
    return data.AsTable(data.GetPlayerDataAll(child->first, {{child->second, dataId_}}));
}

void Record::ScriptSet(std::string_view name, const script::Value& value) { Set(name, Datum::From(value)); }
