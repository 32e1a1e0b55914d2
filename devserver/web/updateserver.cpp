#include "devserver/web/updateserver.h"

#include "base/files.h"

UpdateServer::UpdateServer(std::string folder, int port)
    : folder_(std::move(folder)),
      server_([this](const std::string& request) { return Answer(request); }, port) {}

std::string UpdateServer::Answer(const std::string& request) {
    std::string path = PathOf(request);
    auto content =
        path.find("..") == std::string::npos ? base::Files::ReadPath(folder_ + path) : std::nullopt;
    if (!content) return Page(404, "");
    std::string length = "Content-Length: " + std::to_string(content->size()) + "\r\n";
    auto isNext = [&](std::atomic<int>& count) { return count > 0 && count-- > 0; };
    bool isGameFile = !path.starts_with("/resource.manifest") && path != "/version.json";
    if (isGameFile && !content->empty()) {
        if (isNext(lost)) return Page(503, "");
        if (isNext(cut)) content->resize(content->size() / 2);
        if (isNext(damaged)) content->front() ^= 1;
    }
    return Page(200, *content, length);
}
