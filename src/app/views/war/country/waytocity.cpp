#include "app/views/war/country/waytocity.h"

#include "app/controls/common/viewstack.h"
#include "app/models/campaignmap/campaignmapmgr.h"

void LeavePanelForCity(int64_t city) {
    if (War().moveCameraToCity) ViewStack.openBottom();  // the war map lies below the panel
    War().GoToCity(city);
}
