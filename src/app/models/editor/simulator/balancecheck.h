// Searches for strong teams, as "balancecheck.lua" tells:
//
//     {heros = {ids}, soldiers = {ids}, herotalents = {ids}, heroskills = {ids}, heroequips = {{ids}, ...},
//      teamIter = {{tag = "heros", selectAmt = 3, subIter = {{tag = "soldiers", groupAmt = 5}}}}}
//
// A stage takes the things of the list that its `tag` names, or groups of `groupAmt` of them; `filter`
// (chosen so far, thing) and `groupFilter` leave some out. With `subIter` each is combined with all results
// of further stages. Of the teams that come out, `selectAmt` stay after a tournament in grades of `gradeAmt`;
// so too for a group's combinations, when `subIter` itself says so.
#pragma once
#include "app/models/editor/simulator/tournament.h"

Steps CheckBalance(ShowStandings show);

// Every set of `spec` things, in the order of their places. As a table, `spec` has `groupAmt`, and `initFunc`
// and `resFunc`, which change the list before and the groups after.
std::vector<script::Value> getGroupList(const std::vector<script::Value>& items, const script::Value& spec);
