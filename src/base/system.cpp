#include "base/system.h"

#include <dlfcn.h>
#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>
#include <unwind.h>

#include <algorithm>

namespace base {
namespace {

// Makes the handle nonblocking and close-on-exec. Not every system can do this when the handle is opened.
int SetNonblockingCloseOnExec(int handle) {
    if (handle < 0) return handle;
    fcntl(handle, F_SETFD, FD_CLOEXEC);
    fcntl(handle, F_SETFL, fcntl(handle, F_GETFL) | O_NONBLOCK);
    return handle;
}

int PrepareSocket(int handle) {
#ifndef MSG_NOSIGNAL
    constexpr int on = 1;
    setsockopt(handle, SOL_SOCKET, SO_NOSIGPIPE, &on, sizeof on);
#endif
    return SetNonblockingCloseOnExec(handle);
}

thread_local Stack thrown;

}  // namespace

std::filesystem::path ProgramFolder() {
    std::error_code error;
    return std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
}

std::filesystem::path PackagedFolder() { return (ProgramFolder() / "../share/game").lexically_normal(); }

[[gnu::noinline]] int CaptureStack(void** frames, int most) {
    struct StackWalk {
        void** frames;
        int most, count;
    } taken{frames, most, -1};  // starts at -1 to skip this function's own frame
    _Unwind_Backtrace(
        [](_Unwind_Context* context, void* data) {
            auto& into = *static_cast<StackWalk*>(data);
            if (into.count == into.most) return _URC_END_OF_STACK;
            if (into.count >= 0) into.frames[into.count] = reinterpret_cast<void*>(_Unwind_GetIP(context));
            ++into.count;
            return _URC_NO_REASON;
        },
        &taken);
    return std::max(taken.count, 0);
}

const Stack& StackOfLastThrow() { return thrown; }

int OpenSocket(int family, int kind, int protocol) { return PrepareSocket(socket(family, kind, protocol)); }
int AcceptSocket(int listener) { return PrepareSocket(accept(listener, nullptr, nullptr)); }

long Send(int socket, std::string_view bytes) {
#ifdef MSG_NOSIGNAL
    constexpr int flags = MSG_NOSIGNAL;
#else
    constexpr int flags = 0;
#endif
    return send(socket, bytes.data(), bytes.size(), flags);
}

bool OpenPipe(int (&ends)[2]) {
    if (pipe(ends) != 0) return false;
    for (const int end : ends) SetNonblockingCloseOnExec(end);
    return true;
}

void SetKeepAlive(int socket, const KeepAliveOptions& watch) {
    const auto set = [socket](int level, int option, int value) {
        setsockopt(socket, level, option, &value, sizeof value);
    };
    set(IPPROTO_TCP, TCP_NODELAY, 1);
    set(SOL_SOCKET, SO_KEEPALIVE, watch.isProbed);
#ifdef TCP_KEEPIDLE
    set(IPPROTO_TCP, TCP_KEEPIDLE, watch.quiet);
#else
    set(IPPROTO_TCP, TCP_KEEPALIVE, watch.quiet);
#endif
    set(IPPROTO_TCP, TCP_KEEPINTVL, watch.interval);
    set(IPPROTO_TCP, TCP_KEEPCNT, std::max(1, watch.dead / watch.interval));
    // Limits how long sent data may stay unacknowledged. The same limit applies to the keepalive probes. The
    // time is measured from the last byte received.
#ifdef TCP_USER_TIMEOUT
    constexpr int milliseconds = 1000;
    set(IPPROTO_TCP, TCP_USER_TIMEOUT, (watch.quiet + watch.dead) * milliseconds);
#else
    set(IPPROTO_TCP, TCP_RXT_CONNDROPTIME, watch.quiet + watch.dead);
#endif
}

}  // namespace base

// Only for GNU/Linux: other systems may link the C++ runtime statically, so that dlsym() finds no original
// "__cxa_throw" to call.
#ifdef __gnu_linux__
extern "C" void __asan_handle_no_return() __attribute__((weak));  // defined in builds with the sanitizer

// Replaces the C++ runtime's "__cxa_throw" to record the stack, since a catch block can't find out any more
// where the exception was thrown.
extern "C" [[noreturn]] void ThrowHere(void* exception, std::type_info* type,
                                       void (*destroy)(void*)) __asm__("__cxa_throw");
extern "C" void ThrowHere(void* exception, std::type_info* type, void (*destroy)(void*)) {
    base::thrown.Capture();
    static const auto go = reinterpret_cast<decltype(&ThrowHere)>(dlsym(RTLD_NEXT, "__cxa_throw"));
    if (__asan_handle_no_return) __asan_handle_no_return();
    go(exception, type, destroy);
    __builtin_unreachable();
}
#endif
