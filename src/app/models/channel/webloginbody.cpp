#include "app/models/channel/webloginbody.h"

#include "native/netmsg.h"

WebLogin ReadWebLogin(const std::string& body) {
    std::string_view bytes = body;
    TqrNetMsg reply;
    if (!TqrNetMsg::ExtractFirst(bytes, reply)) throw NetMsgError("the reply is cut off");
    WebLogin login{reply.Tag(), reply.ReadString(), nullptr};
    if (login.type == 0 || !login.refusal.empty()) return login;
    login.values = script::Table::New();
    for (const char* name : {"loginAccName", "loginSpName", "loginPlatAccName", "loginPassword", "loginIp"})
        login.values.Set(name, reply.ReadString());
    for (const char* name : {"loginPort", "loginServiceKey"}) login.values.Set(name, reply.ReadLLong());
    return login;
}
