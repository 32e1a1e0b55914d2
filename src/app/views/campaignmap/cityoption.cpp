#include "app/views/campaignmap/cityoption.h"

namespace {

void Light(const ViewPtr& hint, const char* method, const script::Value& button = {}) {
    if (hint && hint->ScriptCan(method)) hint->ScriptCall(method, script::Args(&button, button.IsNil() ? 0 : 1));
}

}  // namespace

void LightOption(const ViewPtr& hint, int64_t button) { Light(hint, "lightButton", button); }
void LightChallenge(const ViewPtr& hint) { Light(hint, "lightChallengeButton"); }
