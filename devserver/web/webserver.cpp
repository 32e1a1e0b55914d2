#include "devserver/web/webserver.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <map>
#include <span>

namespace {

// True if the head and the whole body have arrived.
bool IsComplete(const std::string& request) {
    size_t head = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
    if (head == std::string::npos) return false;
    size_t body = length < head ? std::strtoul(request.c_str() + length + 16, nullptr, 10) : 0;
    return request.size() >= head + 4 + body;
}

}  // namespace

WebServer::WebServer(Reply reply, int port) : reply_(std::move(reply)) {
    listener_ = socket(AF_INET, SOCK_STREAM, 0);
    int again = 1;  // allows the port to be reused right after an earlier run
    setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &again, sizeof again);
    sockaddr_in address{.sin_family = AF_INET,
                        .sin_port = htons(static_cast<uint16_t>(port)),
                        .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    if (bind(listener_, reinterpret_cast<sockaddr*>(&address), size) != 0) {
        close(listener_);
        throw std::runtime_error("port " + std::to_string(port) + " is in use");
    }
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    listen(listener_, 8);
    thread_ = std::thread([this] { Serve(); });
}

WebServer::~WebServer() {
    ending_ = true;
    shutdown(listener_, SHUT_RDWR);
    thread_.join();
    for (int connection : silent_) close(connection);
    close(listener_);
}

void WebServer::Send(int connection, std::string_view bytes) {
    constexpr int slicesPerSecond = 20;
    while (!bytes.empty() && !ending_) {
        const int speed = bytesPerSecond;
        const std::string_view slice =
            bytes.substr(0, speed > 0 ? static_cast<size_t>(speed / slicesPerSecond + 1) : bytes.size());
        const ssize_t sent = send(connection, slice.data(), slice.size(), MSG_NOSIGNAL);
        if (sent <= 0) return;
        bytes.remove_prefix(static_cast<size_t>(sent));
        if (speed > 0)
            std::this_thread::sleep_for(std::chrono::duration<double>(static_cast<double>(sent) / speed));
    }
}

void WebServer::Answer(int connection, const std::string& request) {
    const std::string answer = reply_(request);
    if (answer.empty()) return silent_.push_back(connection);
    Send(connection, answer);
    close(connection);
}

// Accepts connections and answers requests. A connection that sends nothing doesn't delay the others.
void WebServer::Serve() {
    constexpr size_t mostSilent = 100;  // each of these connections uses a file descriptor
    std::map<int, std::string> requests;  // incomplete requests by connection
    while (!ending_) {
        for (; requests.size() > mostSilent; requests.erase(requests.begin())) close(requests.begin()->first);
        std::vector<pollfd> waits{{listener_, POLLIN, 0}};
        for (const auto& [connection, request] : requests) waits.push_back({connection, POLLIN, 0});
        poll(waits.data(), waits.size(), -1);
        if (const int connection = waits.front().revents ? accept(listener_, nullptr, nullptr) : -1;
            connection >= 0)
            requests[connection];
        for (const pollfd& wait : std::span(waits).subspan(1)) {
            if (!wait.revents) continue;
            char buffer[4096];
            const ssize_t count = recv(wait.fd, buffer, sizeof buffer, 0);
            std::string& request = requests[wait.fd];
            if (count > 0) request.append(buffer, static_cast<size_t>(count));
            if (count > 0 && !IsComplete(request)) continue;
            const std::string text = std::move(requests.extract(wait.fd).mapped());
            count > 0 ? Answer(wait.fd, text) : static_cast<void>(close(wait.fd));
        }
    }
    for (const auto& [connection, request] : requests) close(connection);
}

std::string Page(int status, const std::string& body, const std::string& header) {
    return "HTTP/1.1 " + std::to_string(status) + " x\r\nConnection: close\r\n" + header + "\r\n" + body;
}

std::string PathOf(const std::string& request) {
    size_t start = request.find(' ') + 1;
    std::string path = request.substr(start, request.find_first_of(" ?", start) - start);
    for (size_t at = 0; (at = path.find('%', at)) != std::string::npos; ++at)
        path.replace(at, 3, 1, static_cast<char>(std::strtol(path.substr(at + 1, 2).c_str(), nullptr, 16)));
    return path;
}

std::string BodyOf(const std::string& request) {
    size_t head = request.find("\r\n\r\n");
    return head == std::string::npos ? std::string() : request.substr(head + 4);
}
