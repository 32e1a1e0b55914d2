// What systems offer in different ways, apart from the window and its device (src/engine). A port fills it: docs/phones.md.
#pragma once
#include <filesystem>
#include <string_view>

namespace base {

std::filesystem::path ProgramFolder();
// Where an installed game has its files, as plain ones.
std::filesystem::path PackagedFolder();

// Addresses of the running functions, the caller's first. Returns how many there are.
int TakeStack(void** frames, int most);
struct Stack {
    void* frames[24];
    int count = 0;
    [[gnu::always_inline]] void Take() { count = TakeStack(frames, 24); }
};
const Stack&
LastThrown();  // where this thread's last exception came from; empty where the system doesn't tell

// Sockets and pipes: nobody waits for them, programs that are started from here don't inherit them, and a broken one is told by an
// error, not by a signal. All are -1 or false on failure, with `errno`.
int OpenSocket(int family, int kind, int protocol);
int AcceptSocket(int listener);
bool OpenPipe(int (&ends)[2]);
long Send(int socket, std::string_view bytes);  // how many of them it took

struct LineWatch {
    bool isProbed = true;
    int quiet = 0;  // seconds until somebody asks whether the other side is still there
    int interval = 0;  // seconds between two such questions
    int dead = 0;  // seconds without an answer to them that end the connection
};
void WatchLine(int socket, const LineWatch& watch);

}  // namespace base
