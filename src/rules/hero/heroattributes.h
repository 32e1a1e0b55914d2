// Attributes of heroes. Tables, equipment and messages refer to them by position, starting at 1.
#pragma once

inline constexpr const char* heroAttributes[] = {"attack", "defence", "magic", "soldiers"};
