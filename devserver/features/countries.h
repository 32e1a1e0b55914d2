// Countries of a season, and what follows when a city changes hands.
#pragma once
#include "devserver/features/warseason.h"
#include "record/names/season.h"
#include "record/names/warmap.h"

namespace dev {

// The rows that all lords of the country see, without the lords' own rows.
RealmView ViewOfCountry(RealmView& season, int64_t country);
std::vector<Lord*> LordsOf(RealmView& season, int64_t country);
int64_t Devotion(const record::warjoiner& joiner);  // the lord's devotion in this season, including today's

// The city becomes unowned, and armies there go home.
void AbandonCity(RealmView& season, record::warcity& city);

}  // namespace dev
