// What is new in the alliance, for red dots, and what puts them out.
#pragma once

namespace AllianceNews {
inline constexpr const char* DOTCHANGE = "allianDotChange";  // the event when something was seen
bool IsHaveNewCommunicate();
void WatchNewCommunicate();
bool IsHaveDevoteReward();
bool IsHaveApply();
void WatchApply();
inline bool IsHaveNews() { return IsHaveApply() || IsHaveDevoteReward() || IsHaveNewCommunicate(); }
}  // namespace AllianceNews
