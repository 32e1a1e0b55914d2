// The columns of the server's rows: first those that clients know, then the server's own (schemas.lua).
#pragma once
#include "rules/records/record.h"

namespace dev {

const RecordSchema* FindSchema(const std::string& tag);  // null for an unknown tag
const RecordSchema& SchemaOf(const std::string& tag);  // throws for an unknown tag
size_t SchemaIndex(const RecordSchema& schema);  // index among all schemas, from 0

// The columns that are sent to clients; null for rows that never leave the server.
const RecordSchema* ClientSchema(const std::string& tag);
bool IsClientColumn(const RecordSchema& schema, int column);

}  // namespace dev
