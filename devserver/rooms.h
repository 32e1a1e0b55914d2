// Which room a tag's rows stand in, and so who sees them: said once.
#pragma once
#include "devserver/rows.h"

namespace dev {

// Whose ids are drawn together: a client tells rows of these tags apart by nothing else.
const std::string& SeriesOf(const std::string& tag);

Room::Kind RoomKind(const RecordSchema& schema);
bool GoesWithSeason(const RecordSchema& schema);  // also of a lord's own rows

}  // namespace dev
