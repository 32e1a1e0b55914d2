#include "devserver/schemas.h"

#include <sstream>

#include "base/files.h"
#include "rules/records/playerdatamgr.h"
#include "script/script.h"

namespace dev {
namespace {

using Schemas = std::vector<RecordSchema>;

void AddOwn(RecordSchema& schema, const std::string& description) {
    const std::string text = ":s";
    std::istringstream names(description);
    for (std::string name; names >> name;) {
        const bool isText = name.ends_with(text);
        schema.columns.push_back({isText ? name.substr(0, name.size() - text.size()) : name, isText});
    }
}

Schemas Read() {
    std::map<std::string, RecordSchema> schemas;
    for (const std::string& tag : GetManager<PlayerDataMgr>().Tags())
        schemas.emplace(tag, *ClientSchema(tag));
    const script::Table own =
        script::ReadLiteral(
            base::Files::ReadPath(base::Files::SourcePath("devserver/schemas.lua")).value_or(""))
            .AsTable();
    for (const script::Entry& entry : own.Entries()) {
        RecordSchema& schema = schemas[entry.key.Text()];
        schema.tag = entry.key.Text();
        AddOwn(schema, entry.value.Text());
    }
    Schemas all;
    for (auto& [tag, schema] : schemas) all.push_back(std::move(schema));
    for (RecordSchema& schema : all) schema.Finish();
    return all;
}

const Schemas& All() {
    static const auto* all = new Schemas(Read());
    return *all;
}

}  // namespace

const RecordSchema* ClientSchema(const std::string& tag) { return GetManager<PlayerDataMgr>().Schema(tag); }

bool IsClientColumn(const RecordSchema& schema, int column) {
    const RecordSchema* told = ClientSchema(schema.tag);
    return told && column < std::ssize(told->columns);
}

const RecordSchema* FindSchema(const std::string& tag) {
    static const auto* known = [] {
        auto* known = new std::unordered_map<std::string_view, const RecordSchema*>;
        for (const RecordSchema& schema : All()) known->emplace(schema.tag, &schema);
        return known;
    }();
    const auto found = known->find(tag);
    return found == known->end() ? nullptr : found->second;
}

const RecordSchema& SchemaOf(const std::string& tag) {
    if (const RecordSchema* schema = FindSchema(tag)) return *schema;
    throw std::logic_error("there is no schema for the record " + tag);
}

size_t SchemaIndex(const RecordSchema& schema) { return static_cast<size_t>(&schema - All().data()); }

}  // namespace dev
