// A text console for developers on the loopback address: run `nc 127.0.0.1 6050`, then type "help". Only
// available in debug builds.
#pragma once
#include <string>

constexpr int remoteConsolePort = 6050;

// Returns the port that the console listens on, or 0 if the port is taken, the console is already open, or
// this isn't a debug build. `port` 0 chooses any free port.
int OpenRemoteConsole(int port = remoteConsolePort);

// Runs a command and returns its output. All commands only read the game's state, except "reload", which
// clears the caches of files and layouts.
std::string RunConsoleCommand(const std::string& line);
