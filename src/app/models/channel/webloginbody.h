// The account web server's reply to a login.
#pragma once
#include <string>

#include "script/value.h"

struct WebLogin {
    int type = 1;         // 0: trying again is useless
    std::string refusal;  // empty if the login succeeded
    // With the keys loginAccName, loginSpName, loginPlatAccName, loginPassword, loginIp, loginPort and
    // loginServiceKey.
    script::Table values;
};

// The format of the body depends on the account web server. Here it is the bytes of one message; for another
// server only this function has to change. Throws with the cause if the body has another format.
WebLogin ReadWebLogin(const std::string& body);
