// The client from its settings to the login scene, by way of the update.
#pragma once
#include <string>

struct ClientOptions {
    std::string server, account, channel, accounts;  // what they mean tells `game --help`
};

void StartClient(const ClientOptions& options);
