// Who sees what: said once for each tag.
#pragma once
#include "devserver/rows.h"

namespace dev {

Room::Kind RoomKind(const RecordSchema& schema);

// Rows that others hear of than those in their room, like a battle's by who watches it. The rooms are looked at anew with each
// change of the row.
struct HeardBy {
    HeardBy(std::initializer_list<const char*> tags, std::vector<Room> (*rooms)(const Row& row));
};
std::vector<Room> Hearers(const Row& row);
std::vector<std::string> TagsHeardElsewhere();

}  // namespace dev
