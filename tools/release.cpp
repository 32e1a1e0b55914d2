// release new-key FILE                                   writes a private key and prints the public one for the settings
// release FOLDER VERSION KEY-FILE [VERSIONS]             makes a folder with the game's files an update that clients take
// VERSION is "major.minor"; clients of the majors in VERSIONS take it whatever their own minor.
#include <openssl/rand.h>
#include <sys/stat.h>

#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "update/manifest.h"

using base::Files;

namespace {

std::string NewKey() {
    unsigned char bytes[32];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw std::runtime_error("no random numbers");
    std::string key;
    for (unsigned char byte : bytes) key += base::Format("%02x", byte);
    return key;
}

std::string Read(const std::string& path) {
    auto text = Files::ReadPath(path);
    if (!text) throw std::runtime_error("can't read " + path);
    return *text;
}

void Release(const std::string& folder, const std::string& version, const std::string& key, const std::string& versions) {
    update::Manifest manifest{version, versions, {}};
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        std::string path = std::filesystem::relative(entry.path(), folder);
        if (!entry.is_regular_file() || path.starts_with("resource.manifest") || path == "version.json") continue;
        std::string content = Read(entry.path());
        manifest.assets[path] = {update::Sha256(content), static_cast<int64_t>(content.size())};
    }
    std::string text = manifest.Text();
    Files::WritePath(folder + "/resource.manifest", text);
    Files::WritePath(folder + "/resource.manifest.sig", update::Sign(text, key));
    Files::WritePath(folder + "/version.json", update::Manifest{version, versions, {}}.Text());
    base::Print(base::Format("%d files", manifest.assets.size()));
}

}  // namespace

int main(int count, char** arguments) {
    try {
        if (count == 3 && std::string_view(arguments[1]) == "new-key") {
            std::string key = NewKey();
            umask(077);
            if (!Files::WritePath(arguments[2], key)) throw std::runtime_error(base::Format("can't write %s", arguments[2]));
            base::Print("UPDATE_PUBLIC_KEY = \"" + update::PublicKeyOf(key) + "\"");
        } else if (count >= 4) {
            Release(arguments[1], arguments[2], Read(arguments[3]), count > 4 ? arguments[4] : "");
        } else {
            base::Print("release new-key FILE | release FOLDER VERSION KEY-FILE [VERSIONS]");
            return 2;
        }
    } catch (const std::exception& error) {
        base::ReportError(error.what());
        return 1;
    }
}
