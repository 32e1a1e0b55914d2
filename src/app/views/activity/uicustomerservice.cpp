#include "app/controls/portraitutil.h"
#include "app/models/channel/channelmanager.h"
#include "app/views/activity/activitypage.h"
#include "app/views/hero/uiherohead.h"
#include "config/heroes.h"
#include "engine/button.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/tables/settings.h"

using namespace engine;

namespace {

struct Topic {
    const char *title, *content;
};
const Topic topics[] = {
    {"- 游戏内容相关 -",
     "1.角色id(例：ROLE0110000001):\n2.服务器名(例：S1世界树):\n3.角色名(例：天下无双):\n4.机型（例：Android/"
     "iOS）:\n5.请输入提问内容:\n(截图或附件)"},
    {"- 账户和角色信息 -",
     "1.角色ID(例：ROLE0110000001):\n2.服务器名(例：S1世界树)：\n3.角色名(例：天下无双):\n4."
     "机型（例：Android/iOS）\n5.问题发生时间（例：XX日XX时）:\n"
     "6.请输入问题内容:\n(截图或附件)"},
    {"- 充值问题 -",
     "1.角色ID(例：ROLE0110000001):\n2.服务器名(例：S1世界树)：\n3.角色名(例：天下无双):\n4."
     "充值渠道（Google　Play/App　Store）：\n5.购买的道具名(例：月卡)：\n"
     "6.充值错误发生的时间(例：XX日XX时)：\n7.购买的金币数(例：500枚)：\n8.订单ID（例：GPA.0000-0000-0000-"
     "00000）：\n9.请输入问题内容：\n(截图或附件)"},
    {"- 投诉 -",
     "1.角色ID(例：ROLE0110000001):\n2.服务器名(例：S1世界树)：\n3.角色名(例：天下无双):\n4.问题发生时间:\n5."
     "请输入问题内容:\n(截图或附件)"},
    {"- BUG相关 -",
     "1.角色ID(例：ROLE0110000001):\n2.服务器名(例：S1世界树)：\n3.角色名(例：天下无双):\n4."
     "機種（例：Android/iOS）:\n5.问题发生时间（例：XX日XX時）\n"
     "6.请输入问题内容:\n(截图或附件)"},
    {"- 其他问题 -",
     "1.角色ID(例：ROLE0110000001):\n2.服务器名(例：S1世界树)：\n3.角色名(例：天下无双):\n4.请输入问题内容:"
     "\n(截图或附件)"},
};

// Opens an email to customer service, prefilled with the questions for the chosen topic.
class UICustomerService final : public ViewBase {
    Members<Button> bt{*this, "bt"};
    Maybe<Node> ndHeroIcon{*this, "ndHeroIcon"};

    void onCreate(CallArgs) override {
        if (ndHeroIcon) ShowHeroPortrait(*ndHeroIcon, Heroes().GetHeroTemplate(312));
        for (int i = 1; i <= bt.Count() && i <= static_cast<int>(std::size(topics)); ++i)
            bt[i].OnClick([&topic = topics[i - 1]] {
                Channel().DoPlatformOpt(OptTp_CustomerService,
                                        script::Table::New({{"address", Setting("CUSTOMER_SERVICE_MAIL")},
                                                            {"title", GetDesc(topic.title)},
                                                            {"content", GetDesc(topic.content)}}));
            });
    }
};

const ViewClass customerServiceView{"activity.uicustomerservice",
                                    {.layout = "ui/activity/activity_customerservice.csb"},
                                    Make<UICustomerService>};
const ActivityPage customerServicePage{"customerservice", {.shows = [] {
                                           return Channel().ChannelName() == "brightfall" ||
                                                  Channel().ChannelName() == "brightfallIOS";
                                       }}};

}  // namespace
