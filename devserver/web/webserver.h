// A small web server on the loopback address. The account server and the update server for development
// and tests are built on it.
#pragma once
#include <atomic>
#include <functional>
#include <string>
#include <thread>
#include <vector>

class WebServer {
  public:
    // Returns the complete response (see Page) to a request. Runs on the web server's own thread. After an
    // empty response, the client gets no reply.
    using Reply = std::function<std::string(const std::string& request)>;
    explicit WebServer(Reply reply, int port = 0);  // 0 chooses a free port; throws if the port is taken
    ~WebServer();
    std::string Address(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(port_) + path;
    }
    int Port() const { return port_; }
    std::atomic<int> bytesPerSecond = 0;  // 0: unlimited

  private:
    void Serve();
    void Answer(int connection, const std::string& request);
    void Send(int connection, std::string_view bytes);

    Reply reply_;
    int listener_, port_;
    std::vector<int> silent_;
    std::atomic<bool> ending_ = false;
    std::thread thread_;
};

std::string Page(int status, const std::string& body, const std::string& header = "");
std::string PathOf(const std::string& request);  // "/folder/name", without the query
std::string BodyOf(const std::string& request);
