// Web requests on worker threads. The reply comes on the game thread, at the start of a frame.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace engine {

struct HttpRequest {
    std::string address;               // http or https; https is never redirected to http
    std::string body;                  // sent as it is; a request with a body is a POST
    bool post = false;                 // true: a POST even without a body; POSTs follow no redirects
    std::vector<std::string> headers;  // "Content-Type: application/json"
    // Reuses connections: the request may arrive twice, or wait for a dead connection.
    bool keepsConnection = false;
    int silence = 30;                  // the request fails after this many seconds without a byte
    double connectSeconds = 10;
    int64_t maximumBytes = 8 << 20;  // limit for the reply's body; a longer reply fails
    std::function<void(int64_t received)> progress;  // called on the game thread
};

struct HttpReply {
    int status = 0;     // 0: there was no reply, see `error`
    std::string body;   // empty after an error
    std::string error;  // empty for a reply of any status
    // The server's certificate isn't valid yet or has expired; usually the clock of this device is wrong.
    bool isCertificateDateWrong = false;
    bool Ok() const { return error.empty() && status >= 200 && status < 300; }
};

using HttpDone = std::function<void(const HttpReply& reply)>;

// Every request ends with exactly one call of `done`. Four requests run at once, the others wait their turn.
void SendHttp(HttpRequest request, HttpDone done);
size_t CountPendingHttpRequests();  // requests without a reply so far; tests give them real time

// Encodes text for a URL or a form value.
std::string UrlEncode(std::string_view text);

}  // namespace engine
