#include "app/models/channel/testchannel.h"

#include "rules/tables/settings.h"

std::shared_ptr<TestKit> UseTestKit(const std::string& channel) {
    std::string login = Setting("PLATFORM_LOGINURL").AsTable().Text(channel);
    if (login.empty()) throw std::runtime_error("config.lua: PLATFORM_LOGINURL has no channel " + channel);
    auto kit = std::make_shared<TestKit>(channel);
    kit->payAddress = login.substr(0, login.rfind('/')) + "/testPay.do";
    IPlatformInterface::getInstance().SetKit(kit);
    return kit;
}
