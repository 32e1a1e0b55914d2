// What the account web server answers to a login.
#pragma once
#include <string>

#include "script/value.h"

struct WebLogin {
    int type = 1;         // 0: there is no use in trying again
    std::string refusal;  // empty: he is in
    // loginAccName, loginSpName, loginPlatAccName, loginPassword, loginIp, loginPort, loginServiceKey
    script::Table values;
};

// How these stand in the body is that server's choice. Here they are the bytes of one message; another server needs another function, and
// nothing else. Throws with the cause when the body is something else.
WebLogin ReadWebLogin(const std::string& body);
