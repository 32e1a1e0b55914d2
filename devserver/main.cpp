// gameserver [--port N] [--port-file FILE]: the development server on its own. The file gets the port once it listens.
#include "devserver/server.h"

#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/engine.h"

int main(int count, char** arguments) {
    int port = 0;
    std::string portFile;
    for (int i = 1; i + 1 < count; i += 2) {
        std::string name = arguments[i];
        if (name == "--port") port = std::atoi(arguments[i + 1]);
        if (name == "--port-file") portFile = arguments[i + 1];
    }
    try {
        dev::Server server(port);
        printInfo("the development server listens on 127.0.0.1:%d", server.Port());
        if (!portFile.empty()) base::Files::WritePath(portFile, std::to_string(server.Port()));
        double last = base::TheClock().Monotonic();
        while (true) {
            server.WaitForWork(10);
            double now = base::TheClock().Monotonic();
            engine::TheEngine().Frame(now - last);
            last = now;
        }
    } catch (const std::exception& error) {
        printInfo("%s", error.what());
        return 1;
    }
}
