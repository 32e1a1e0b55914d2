// Assigns each tag's rows to a room, which decides who can see them.
#pragma once
#include "devserver/rows.h"

namespace dev {

// Returns the name of the series from which the ids of a tag's rows are taken. Tags share a series if clients
// tell their rows apart only by id.
const std::string& IdSeriesOf(const std::string& tag);

Room::Kind RoomKind(const RecordSchema& schema);
// True for rows of wars, alliances and war teams, and for a lord's own rows of the war.
bool IsWarData(const RecordSchema& schema);

}  // namespace dev
