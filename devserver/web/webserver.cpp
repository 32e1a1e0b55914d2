#include "devserver/web/webserver.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

WebServer::WebServer(Reply reply) : reply_(std::move(reply)) {
    listener_ = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    listen(listener_, 8);
    thread_ = std::thread([this] { Serve(); });
}

WebServer::~WebServer() {
    shutdown(listener_, SHUT_RDWR);
    thread_.join();
    for (int connection : open_) close(connection);
    close(listener_);
}

void WebServer::Serve() {
    for (int connection; (connection = accept(listener_, nullptr, nullptr)) >= 0;) {
        open_.push_back(connection);
        std::string request;
        char buffer[4096];
        while (request.find("\r\n\r\n") == std::string::npos || request.ends_with("\r\n\r\n") == request.starts_with("POST")) {
            ssize_t count = recv(connection, buffer, sizeof buffer, 0);
            if (count <= 0) break;
            request.append(buffer, count);
        }
        std::string body = reply_(request);
        if (body.empty()) continue;  // stays silent
        send(connection, body.data(), body.size(), MSG_NOSIGNAL);
        shutdown(connection, SHUT_WR);
    }
}

std::string Page(int status, const std::string& body, const std::string& header) {
    return "HTTP/1.1 " + std::to_string(status) + " x\r\nConnection: close\r\n" + header + "\r\n" + body;
}

std::string PathOf(const std::string& request) {
    size_t start = request.find(' ') + 1;
    return request.substr(start, request.find_first_of(" ?", start) - start);
}

std::string BodyOf(const std::string& request) {
    size_t head = request.find("\r\n\r\n");
    return head == std::string::npos ? std::string() : request.substr(head + 4);
}
