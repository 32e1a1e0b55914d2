// Searches for strong teams according to "balancecheck.lua":
//
//     {heros = {ids}, soldiers = {ids}, herotalents = {ids}, heroskills = {ids}, heroequips = {{ids}, ...},
//      teamIter = {{tag = "heros", selectAmt = 3, subIter = {{tag = "soldiers", groupAmt = 5}}}}}
//
// `teamIter` and `subIter` are lists of stages. A stage goes through the list that its `tag` names: through
// single elements or, with `groupAmt`, through all groups of that many elements. The functions `filter` and
// `groupFilter` get the choices so far and an element or group, and can exclude it. The stages in `subIter`
// run for each remaining element or group, and their results are combined with it. With `selectAmt`, a
// tournament in grades of `gradeAmt` teams then keeps that many of the stage's teams. A `subIter` can have
// `selectAmt` and `gradeAmt`, too: they limit the combinations of a single element or group.
#pragma once
#include "app/models/editor/simulator/tournament.h"

LongTask CheckBalance(ShowStandings show);

// All combinations of `spec` elements, in the order of the list. If `spec` is a table, it contains this
// number as `groupAmt`, and two functions: `initFunc` changes the list before it is grouped, `resFunc` the
// groups.
std::vector<script::Value> getGroupList(const std::vector<script::Value>& items, const script::Value& spec);
