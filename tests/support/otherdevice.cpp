#include "support/otherdevice.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include "base/files.h"
#include "base/log.h"
#include "base/scheduler.h"
#include "engine/engine.h"

extern char** environ;

namespace {

constexpr const char* lineName = "OTHER_DEVICE";

// Sends the bytes of one frame. `visits` counts how often the client has connected.
bool SendFrame(int line, uint32_t visits, const std::string& bytes) {
    const uint32_t head[] = {visits, static_cast<uint32_t>(bytes.size())};
    std::string all(reinterpret_cast<const char*>(head), sizeof head);
    all += bytes;
    for (size_t sent = 0; sent < all.size();) {
        const ssize_t count = send(line, all.data() + sent, all.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) return false;
        sent += static_cast<size_t>(count);
    }
    return true;
}
bool ReceiveFrame(int line, uint32_t& visits, std::string& bytes) {
    uint32_t head[2];
    if (recv(line, head, sizeof head, MSG_WAITALL) != sizeof head) return false;
    visits = head[0];
    bytes.resize(head[1]);
    return bytes.empty() ||
           recv(line, bytes.data(), bytes.size(), MSG_WAITALL) == static_cast<ssize_t>(bytes.size());
}

}  // namespace

// ---- the second player's process

bool OtherDevice::IsChildProcess() { return std::getenv(lineName) != nullptr; }

void OtherDevice::ConnectToParent(int port) {
    if (!IsChildProcess()) return;
    struct Client : NetWork::LocalServer {
        std::string said;
        void Take(const std::string& bytes) override { said += bytes; }
        void Leave() override {}
    };
    static uint32_t visits = 0;
    static std::shared_ptr<Client> client;
    static std::function<void(std::string)> back;
    NetWork::LocalServers()[port] = [](std::function<void(std::string)> answer) {
        ++visits;
        back = std::move(answer);
        return client = std::make_shared<Client>();
    };
    base::TheScheduler().Every(0, [line = std::atoi(std::getenv(lineName))](double) {
        uint32_t none;
        std::string heard;
        if (!ReceiveFrame(line, none, heard) ||
            !SendFrame(line, visits, client ? std::exchange(client->said, {}) : ""))
            _exit(2);  // the first process has ended
        if (back && !heard.empty()) back(heard);
    });
}

// ---- the first player's process

OtherDevice::OtherDevice(const std::string& test, dev::Server& server, const std::string& program)
    : server_(server), log_(base::TheFiles().WritablePath() + "otherdevice.log") {
    int lines[2];
    if (socketpair(AF_UNIX, SOCK_STREAM, 0, lines) != 0)
        throw std::runtime_error("can't open a connection to the second test process");
    fcntl(lines[0], F_SETFD, FD_CLOEXEC);
    line_ = lines[0];
    std::vector<std::string> names{lineName + ("=" + std::to_string(lines[1]))};
    for (char** name = environ; *name; ++name)
        if (!std::string_view(*name).starts_with("GTEST_")) names.emplace_back(*name);
    std::vector<char*> environment;
    for (std::string& name : names) environment.push_back(name.data());
    environment.push_back(nullptr);
    std::string name = "test", filter = "--gtest_filter=" + test,
                disabled = "--gtest_also_run_disabled_tests";
    char* arguments[] = {name.data(), filter.data(), disabled.data(), nullptr};
    posix_spawn_file_actions_t output;
    posix_spawn_file_actions_init(&output);
    posix_spawn_file_actions_addopen(&output, 1, log_.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
    posix_spawn_file_actions_adddup2(&output, 1, 2);
    const int failed =
        posix_spawn(&process_, program.c_str(), &output, nullptr, arguments, environment.data());
    posix_spawn_file_actions_destroy(&output);
    close(lines[1]);
    if (failed) throw std::runtime_error("can't start the second test process");
    timer_ = base::TheScheduler().Every(0, [this](double) { Frame(); });
}

OtherDevice::~OtherDevice() { Leave(); }

void OtherDevice::Frame() {
    uint32_t visits = 0;
    std::string said;
    if (!SendFrame(line_, 0, std::exchange(heard_, {})) || !ReceiveFrame(line_, visits, said)) return Leave();
    if (visits != visits_) {
        if (client_) client_->Leave();
        client_ =
            NetWork::LocalServers().at(server_.Port())([this](const std::string& bytes) { heard_ += bytes; });
        visits_ = visits;
    }
    if (client_ && !said.empty()) client_->Take(said);
}

void OtherDevice::Leave() {
    if (line_ < 0) return;
    base::TheScheduler().Cancel(timer_);
    close(std::exchange(line_, -1));
    if (client_) client_->Leave();
    waitpid(process_, &exit_, 0);
}

bool OtherDevice::WaitUntilPassed() {
    while (line_ >= 0) engine::TheEngine().Step(0);
    const std::string log = base::Files::ReadPath(log_).value_or("");
    // If no test has this name, the process runs none and still succeeds.
    const bool hasPlayed = exit_ == 0 && log.find("[  PASSED  ] 1 test.") != std::string::npos;
    if (!hasPlayed) printInfo("the second test process failed:\n%s", log);
    return hasPlayed;
}
