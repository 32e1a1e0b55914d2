// Finds the strongest of many check teams. They stand in grades, of which each plays everyone against
// everyone; then the lower half of a grade changes places with the best of the next, and all play again.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "app/models/editor/simulator/steps.h"
#include "script/value.h"

// The standings after each grade. The first page of a tournament leaves those of earlier ones open.
using ShowStandings = std::function<void(const std::string& title, const std::string& text, bool isFirst)>;

constexpr int usualGrade = 6;

// "team hero 甲[111] soldier 步兵[1101]/...": of a check team.
std::string teamSummary(const script::Table& team);

// `order` gets the places that the teams had in the list, the strongest first.
Steps doCombatSelect(std::string label, std::vector<script::Table> teams, int gradeAmt, ShowStandings show,
                     std::vector<size_t>& order);
