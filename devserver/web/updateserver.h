// Serves the files of an update like any web server. Can simulate faults, for development and tests.
#pragma once
#include <atomic>

#include "devserver/web/webserver.h"

class UpdateServer {
  public:
    explicit UpdateServer(std::string folder, int port = 0);
    std::string Address() const { return server_.Address("/"); }
    void SetSpeed(int bytesPerSecond) { server_.bytesPerSecond = bytesPerSecond; }

    // How many of the next game files are refused, cut short or corrupted.
    std::atomic<int> lost = 0, cut = 0, damaged = 0;

  private:
    std::string Answer(const std::string& request);

    const std::string folder_;
    WebServer server_;
};
