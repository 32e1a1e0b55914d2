// What a hero may still learn, and whether he can be given up.
#pragma once
#include "rules/records/records.h"

bool IsHeroBusy(int64_t heroId);  // leads a team or trains
bool HasRoomForHeroes(int64_t more);
RecordPtr SpareHero();  // whom no team will miss, and who brings soldierium; null: there is none
constexpr const char* noRoomForHeroes = "你无法获得那么那么多的英雄了";

int64_t ExpOfItem(int64_t itemId);               // 0: it teaches nothing
bool HasBooks();                                 // that teach heroes
bool IsPupil(const RecordPtr& hero);             // below the lord's level, and there are books
bool MayHeroesLearn();                           // below the lord's level, from books or by training
int64_t ExpToLordsLevel(const RecordPtr& hero);  // 0: he is there
bool IsHeldByLordsLevel(const RecordPtr& hero);  // whatever he learns is lost until his lord rises
// What a training brings in that time, by the drill ground's level; -1: as it is now.
int64_t ExpOfTraining(int64_t seconds, int64_t level = -1);
int64_t ExpSoFar(const Record& training);        // of a "herotrain": all of it once its time is over
