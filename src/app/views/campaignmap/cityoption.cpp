#include "app/views/campaignmap/cityoption.h"

#include "app/views/war/uihintcitywar.h"

void HighlightOption(const ViewPtr& hint, int64_t button) {
    if (auto* city = dynamic_cast<UIHintCityWar*>(hint.get())) city->lightButton(static_cast<int>(button));
}
void HighlightChallenge(const ViewPtr& hint) {
    if (auto* city = dynamic_cast<UIHintCityWar*>(hint.get())) city->lightChallengeButton();
}
