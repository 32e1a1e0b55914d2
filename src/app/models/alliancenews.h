// Red dots for news in the alliance, and functions that mark the news as seen.
#pragma once

namespace AllianceNews {
inline constexpr const char* DOTCHANGE = "allianDotChange";  // event key: the player has seen news
bool IsHaveNewCommunicate();
void WatchNewCommunicate();
bool IsHaveDevoteReward();
bool IsHaveApply();
void WatchApply();
inline bool IsHaveNews() { return IsHaveApply() || IsHaveDevoteReward() || IsHaveNewCommunicate(); }
}  // namespace AllianceNews
