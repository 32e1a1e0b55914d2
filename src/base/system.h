// System functions that differ between platforms, except the window and the device (src/engine). For ports
// see docs/phones.md.
#pragma once
#include <filesystem>
#include <string_view>

namespace base {

std::filesystem::path ProgramFolder();
// The folder with the unpacked files of an installed game.
std::filesystem::path PackagedFolder();

// Writes the return addresses of the running functions, the caller's first. Returns their number.
int CaptureStack(void** frames, int most);
struct Stack {
    void* frames[24];
    int count = 0;
    [[gnu::always_inline]] void Capture() { count = CaptureStack(frames, 24); }
};
// Where this thread's last exception was thrown; empty where the system doesn't support it.
const Stack& StackOfLastThrow();

// Sockets and pipes. They are nonblocking and aren't inherited by child processes. A broken socket gives an
// error, not a signal. All functions return -1 or false on failure and set `errno`.
int OpenSocket(int family, int kind, int protocol);
int AcceptSocket(int listener);
bool OpenPipe(int (&ends)[2]);
long Send(int socket, std::string_view bytes);  // returns the number of bytes sent

struct KeepAliveOptions {
    bool isProbed = true;
    int quiet = 0;  // seconds of silence before the first keepalive probe
    int interval = 0;  // seconds between two probes
    int dead = 0;  // seconds without a reply to the probes after which the connection counts as lost
};
void SetKeepAlive(int socket, const KeepAliveOptions& watch);

}  // namespace base
