// Web requests on worker threads. The reply comes on the game thread, at the start of a frame.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace engine {

struct HttpRequest {
    std::string address;               // http or https
    std::string body;                  // sent as it is; a request with a body is a POST
    bool post = false;                 // a POST also without a body
    std::vector<std::string> headers;  // "Content-Type: application/json"
    bool keepsConnection = false;      // for the next one: what is asked may come twice, or wait for a dead line
    int silence = 30;                  // seconds without a byte after which it fails
    double connectSeconds = 10;
    int64_t maximumBytes = 8 << 20;  // of the reply's body; a longer one fails
    std::function<void(int64_t received)> progress;  // on the game thread
};

struct HttpReply {
    int status = 0;     // 0: no reply came, the error says why
    std::string body;   // empty after an error
    std::string error;  // a reply of any status is no error
    bool isUntimely = false;  // the server's certificate isn't valid yet, or no more: mostly it is this device's clock that is wrong
    bool Ok() const { return error.empty() && status >= 200 && status < 300; }
};

using HttpDone = std::function<void(const HttpReply& reply)>;

// Every request ends with exactly one call of `done`. Four requests run at once, the others wait their turn.
void SendHttp(HttpRequest request, HttpDone done);
size_t HttpRequests();  // that have no reply yet: tests give them real time

// Text as it stands in an address or a form's value.
std::string UrlEncode(std::string_view text);

}  // namespace engine
