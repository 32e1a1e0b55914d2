// A text console for developers on the loopback address: `nc 127.0.0.1 6050`, then "help". Debug builds only.
#pragma once
#include <string>

constexpr int remoteConsolePort = 6050;

// The port that it listens on; 0 when it doesn't: another build, or a taken port. Port 0 takes any free one.
int OpenRemoteConsole(int port = remoteConsolePort);

// What a typed line gives. It only looks: nothing in the game changes.
std::string RunConsoleCommand(const std::string& line);
