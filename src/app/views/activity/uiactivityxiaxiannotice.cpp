// Two notices without logic of their own, shown only to players of one account host.
#include "app/models/channel/channelmanager.h"
#include "app/views/activity/activitypage.h"

namespace {

bool ForThisHost() { return Channel().IsUsePlatform() && Channel().IsOn("NOTICE_HOST"); }

class UIActivityXiaXian final : public ViewBase {};
class UIActivityBuChang final : public ViewBase {};

const ViewClass offline{"activity.uiactivityxiaxiannotice",
                        {.layout = "ui/activity/activity_xiaxian.csb"},
                        Make<UIActivityXiaXian>};
const ViewClass amends{"activity.uiactivitybuchangnotice",
                       {.layout = "ui/activity/activity_buchang.csb"},
                       Make<UIActivityBuChang>};
const ActivityPage offlinePage{"xiaxiannotice", {.shows = ForThisHost}};
const ActivityPage amendsPage{"buchangnotice", {.shows = ForThisHost}};

}  // namespace
