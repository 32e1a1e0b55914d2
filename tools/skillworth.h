#pragma once

// Every skill, talent, set and united skill in many fights between two like teams of which one has it. Prints those that don't
// help by about what their description promises; `all`: the others, too.
void MeasureSkills(int fightsEach, bool all, int first, int last);
