// Two activity pages that only show a notice. Their tabs are visible to players whose channel uses the
// account server in the setting NOTICE_HOST.
#include "app/models/channel/channelmanager.h"
#include "app/views/activity/activitypage.h"

namespace {

bool IsNoticeHostUsed() { return Channel().IsUsePlatform() && Channel().UsesAccountServer("NOTICE_HOST"); }

class UIActivityXiaXian final : public ViewBase {};
class UIActivityBuChang final : public ViewBase {};

const ViewClass offline{"activity.uiactivityxiaxiannotice",
                        {.layout = "ui/activity/activity_xiaxian.csb"},
                        Make<UIActivityXiaXian>};
const ViewClass amends{"activity.uiactivitybuchangnotice",
                       {.layout = "ui/activity/activity_buchang.csb"},
                       Make<UIActivityBuChang>};
const ActivityPage offlinePage{"xiaxiannotice", {.shows = IsNoticeHostUsed}};
const ActivityPage amendsPage{"buchangnotice", {.shows = IsNoticeHostUsed}};

}  // namespace
