// A hero's attributes, in the order in which tables, equipment and messages count them from 1.
#pragma once

inline constexpr const char* heroAttributes[] = {"attack", "defence", "magic", "soldiers"};
