// A small web server on the loopback address: a stand-in for the account and the update server, in development and tests.
#pragma once
#include <atomic>
#include <functional>
#include <string>
#include <thread>
#include <vector>

class WebServer {
  public:
    // Makes the whole answer (see Page) from a request's text, on the server's own thread. An empty one stays silent.
    using Reply = std::function<std::string(const std::string& request)>;
    explicit WebServer(Reply reply, int port = 0);  // 0: any free one; throws when the port is taken
    ~WebServer();
    std::string Address(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(port_) + path; }
    int Port() const { return port_; }
    std::atomic<int> bytesPerSecond = 0;  // 0: as fast as it goes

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
std::string PathOf(const std::string& request);  // "/folder/name", without what follows a "?"
std::string BodyOf(const std::string& request);
