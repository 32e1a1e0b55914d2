// Searches for strong teams according to "balancecheck.lua":
//
//     {heros = {ids}, soldiers = {ids}, herotalents = {ids}, heroskills = {ids}, heroequips = {{ids}, ...},
//      teamIter = {{tag = "heros", selectAmt = 3, subIter = {{tag = "soldiers", groupAmt = 5}}}}}
//
// A stage takes the elements of the list that its `tag` names, or groups of `groupAmt` elements. `filter`
// (choices so far, element) and `groupFilter` exclude some of them. With `subIter` each one is combined with
// all results of further stages. Of the resulting teams, the best `selectAmt` are kept after a tournament
// with grades of `gradeAmt` teams. `subIter` may have the same fields, for the combinations of one group.
#pragma once
#include "app/models/editor/simulator/tournament.h"

Steps CheckBalance(ShowStandings show);

// All combinations of `spec` elements, in the order of the list. As a table, `spec` has `groupAmt`, and the
// functions `initFunc` and `resFunc`, which change the list before and the groups afterwards.
std::vector<script::Value> getGroupList(const std::vector<script::Value>& items, const script::Value& spec);
