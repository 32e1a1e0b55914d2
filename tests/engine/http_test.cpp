#include "engine/http.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "devserver/web/webserver.h"
#include "engine/engine.h"

using namespace engine;

namespace {

HttpReply SendRequest(HttpRequest request) {
    std::optional<HttpReply> got;
    SendHttp(std::move(request), [&](const HttpReply& reply) { got = reply; });
    for (int i = 0; i < 2000 && !got; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        TheEngine().Step(0);
    }
    return got.value_or(HttpReply{.error = "no answer at all"});
}

// A client that connects and sends nothing.
struct SilentClient {
    int socket = ::socket(AF_INET, SOCK_STREAM, 0);
    explicit SilentClient(int port) {
        const sockaddr_in address{.sin_family = AF_INET,
                                  .sin_port = htons(static_cast<uint16_t>(port)),
                                  .sin_addr = {htonl(INADDR_LOOPBACK)}};
        EXPECT_EQ(connect(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    }
    ~SilentClient() { close(socket); }
};

}  // namespace

TEST(Http, EveryRequestEndsWithAReplyOrAnError) {
    WebServer server([](const std::string& request) {
        if (request.starts_with("POST /echo")) return Page(200, request.substr(request.find("\r\n\r\n") + 4));
        if (request.starts_with("GET /long")) return Page(200, std::string(1 << 20, 'x'));
        if (request.find(" /moved") != std::string::npos) return Page(307, "", "Location: /echo\r\n");
        if (request.starts_with("GET /file")) return Page(302, "", "Location: file:///etc/hostname\r\n");
        if (request.starts_with("GET /silent")) return std::string();
        return Page(404, "nothing here");
    });
    const SilentClient silent(server.Port());
    HttpReply reply = SendRequest({.address = server.Address("/echo"), .body = "a=1&b=" + UrlEncode("盾 &")});
    EXPECT_TRUE(reply.Ok()) << reply.error;
    EXPECT_EQ(reply.body, "a=1&b=%E7%9B%BE%20%26");

    reply = SendRequest({.address = server.Address("/none")});
    EXPECT_EQ(reply.status, 404);
    EXPECT_EQ(reply.body, "nothing here");
    EXPECT_TRUE(reply.error.empty());

    reply = SendRequest({.address = server.Address("/moved"), .body = "password=1"});
    EXPECT_EQ(reply.status, 307) << "a redirect must not receive the password";

    int64_t received = 0;
    reply = SendRequest(
        {.address = server.Address("/long"), .progress = [&](int64_t bytes) { received = bytes; }});
    EXPECT_EQ(reply.body.size(), 1u << 20);
    EXPECT_GT(received, 0);

    for (const HttpRequest& bad :
         {HttpRequest{.address = server.Address("/long"), .maximumBytes = 1000},
          HttpRequest{.address = server.Address("/silent"), .silence = 1},
          HttpRequest{.address = server.Address("/file")}, HttpRequest{.address = "file:///etc/hostname"},
          HttpRequest{.address = "http://127.0.0.1:1/"}}) {
        reply = SendRequest(bad);
        EXPECT_EQ(reply.status, 0) << bad.address;
        EXPECT_FALSE(reply.error.empty()) << bad.address;
        EXPECT_TRUE(reply.body.empty()) << bad.address;
    }
}
