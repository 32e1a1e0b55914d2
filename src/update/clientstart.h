// Starts the client: settings, update, login scene.
#pragma once
#include <string>

struct ClientOptions {
    std::string server, account, channel, accounts;  // explained by `game --help`
};

void StartClient(const ClientOptions& options);
