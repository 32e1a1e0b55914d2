// What the server's rows hold: first the columns that clients know, then those of its own (schemas.lua).
#pragma once
#include "rules/records/record.h"

namespace dev {

const RecordSchema* FindSchema(const std::string& tag);  // null when there are no such rows
const RecordSchema& SchemaOf(const std::string& tag);    // throws
size_t PlaceOf(const RecordSchema& schema);              // among all of them, from 0

// The part of it that is told; null for rows that stay here.
const RecordSchema* ToldSchema(const std::string& tag);
bool IsTold(const RecordSchema& schema, int column);

}  // namespace dev
