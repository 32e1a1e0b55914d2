// Artifacts, and the drawings that make them and sets.
#pragma once
#include "rules/records/record.h"
#include "script/value.h"

constexpr int treasureType = 5;  // among the types of equipment; artifacts aren't melted

bool Suits(const script::Value& equip,
           const script::Value& hero);  // a template says in a formula whom it suits
// Of "tavern/extavern", today; each level of the smithy adds some
int64_t EngravingsLeft(const script::Table& row);
bool IsSetDrawing(const script::Table& drawing);  // it makes a set piece out of another of its family
bool CanBecome(const Record& piece,
               const script::Table& drawing);  // what the drawing tells of, and isn't yet
