#pragma once

// Tests every skill, talent, set and united skill in many fights between two equal teams, of
// which only one has it. Prints those that don't help by about what their description promises.
// `all` prints the others, too.
void MeasureSkills(int fightsEach, bool all, int first, int last);
