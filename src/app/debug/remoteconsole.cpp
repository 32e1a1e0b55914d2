#include "app/debug/remoteconsole.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include "base/log.h"
#include "base/system.h"
#include "engine/engine.h"

#ifdef GAME_DEBUG_BUILD

namespace {

struct Client {
    int socket;
    std::string typed;
};

struct {
    int listener = -1;
    std::vector<Client> clients;
} console;

// Reads what the client has typed, runs every complete line as a command and sends its output. Returns false
// if the connection must be closed.
bool HandleInput(Client& client) {
    char bytes[1024];
    ssize_t count = recv(client.socket, bytes, sizeof bytes, 0);
    if (count < 0) return errno == EAGAIN || errno == EINTR;
    client.typed.append(bytes, count);
    for (size_t end; (end = client.typed.find('\n')) != std::string::npos; client.typed.erase(0, end + 1)) {
        std::string answer = RunConsoleCommand(client.typed.substr(0, end)) + "\n> ";
        // A client that doesn't read its replies loses the rest, because the game must never wait for a
        // console.
        if (base::Send(client.socket, answer) < 0) return false;
    }
    return count > 0 && client.typed.size() < 4096;
}

void PollClients() {
    int socket;
    while ((socket = base::AcceptSocket(console.listener)) >= 0) console.clients.push_back({socket, {}});
    std::erase_if(console.clients, [](Client& client) {
        bool left = !HandleInput(client);
        if (left) close(client.socket);
        return left;
    });
}

}  // namespace

int OpenRemoteConsole(int port) {
    if (console.listener >= 0) return 0;
    int listener = base::OpenSocket(AF_INET, SOCK_STREAM, 0), on = 1;
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    auto* plain = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    if (bind(listener, plain, size) != 0 || listen(listener, 4) != 0) {
        printInfo("the developer console can't listen on port %d", port);
        close(listener);
        return 0;
    }
    getsockname(listener, plain, &size);
    console.listener = listener;
    engine::TheEngine().scheduler.Every(0.1, [](double) { PollClients(); });
    return ntohs(address.sin_port);
}

#else

int OpenRemoteConsole(int) { return 0; }

#endif
