// Finds the strongest of many check teams. The teams are divided into grades, in which each team
// plays against all others. Then the lower half of each grade is swapped with the best teams of the
// next one, and all play again.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "app/models/editor/simulator/longtask.h"
#include "script/value.h"

// Shows the standings after each grade. Each page replaces the previous one, but the first page of a
// tournament leaves those of earlier tournaments open.
using ShowStandings = std::function<void(const std::string& title, const std::string& text, bool isFirst)>;

constexpr int usualGrade = 6;

// A check team as text: "team hero 甲[111] soldier 步兵[1101]/...".
std::string teamSummary(const script::Table& team);

// `order` gets the teams' indices in the list, the strongest team first.
LongTask doCombatSelect(std::string label, std::vector<script::Table> teams, int gradeAmt, ShowStandings show,
                        std::vector<size_t>& order);
