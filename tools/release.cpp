// release new-key FILE                                   writes a private key and prints the public one for the settings
// release public-key FILE                                prints the public key again
// release package FOLDER VERSION                         writes the manifest that a package's updates start from
// release update FOLDER VERSION KEY-FILE [VERSIONS]      turns a folder with the game's files into an update for clients
// release compare PACKAGE-FOLDER UPDATE-FOLDER           shows what the update changes for players with the package
// release broken-figures FOLDER                          lists folders of skeletons that the game can't show
// VERSION is "major.minor". VERSIONS lists major versions: their clients take the update even if their own minor version is higher.
#include <openssl/rand.h>
#include <sys/stat.h>

#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "engine/pixels.h"
#include "engine/skeletondata.h"
#include "script/script.h"
#include "update/manifest.h"
#include "update/updateflow.h"

using base::Files;

namespace {

std::string NewKey() {
    unsigned char bytes[32];
    if (RAND_bytes(bytes, sizeof bytes) != 1)
        throw std::runtime_error("can't create random numbers for the key");
    std::string key;
    for (unsigned char byte : bytes) key += base::Format("%02x", byte);
    return key;
}

std::string Read(const std::string& path) {
    auto text = Files::ReadPath(path);
    if (!text) throw std::runtime_error("can't read " + path);
    return *text;
}

// "platformcfg.lua" belongs to the package: it contains its channel and its servers. Updates don't change it.
update::Manifest ManifestOf(const std::string& folder, const std::string& version,
                            const std::string& versions = {}) {
    update::Manifest manifest{version, versions, {}, std::time(nullptr)};
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        std::string path = std::filesystem::relative(entry.path(), folder);
        bool isOwn = path.starts_with("resource.manifest") || path.starts_with("manifests/") ||
                     path == "version.json" || path == "platformcfg.lua";
        if (!entry.is_regular_file() || isOwn) continue;
        std::string content = Read(entry.path());
        manifest.assets[path] = {update::Sha256(content), static_cast<int64_t>(content.size())};
    }
    return manifest;
}

void Write(const std::string& path, const std::string& text) {
    if (!Files::WritePath(path, text)) throw std::runtime_error("can't write " + path);
}

// Refuses tables that can't be read: the game would run without them, and its players
// would miss their content.
void CheckTables(const std::string& folder) {
    std::string faults;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder + "/config")) {
        if (entry.path().extension() != ".lua") continue;
        const std::string name = std::filesystem::relative(entry.path(), folder);
        try {
            const script::Value value = script::Evaluate(Read(entry.path()), name);
            if (value.IsNil()) throw script::Error(name + " is empty");
            script::CompileFormulas(value.AsTable(), name);
        } catch (const script::Error& error) {
            faults += std::string("\n") + error.what();
        }
    }
    if (!faults.empty()) throw std::runtime_error("the game can't read these tables:" + faults);
}

void WriteUpdate(const std::string& folder, const std::string& version, const std::string& key,
                 const std::string& versions) {
    CheckTables(folder);
    std::string text = ManifestOf(folder, version, versions).Text();
    Write(folder + "/resource.manifest", text);
    Write(folder + "/resource.manifest.sig", update::Sign(text, key));
    Write(folder + "/version.json", update::Manifest{version, versions, {}}.Text());
}

void ListBrokenFigures(const std::string& root) {
    std::error_code error;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root, error)) {
        if (entry.path().filename() != "skeleton.json") continue;
        try {
            for (const std::string& sheet : engine::SkeletonData::ReadPath(entry.path(), entry.path()).sheets)
                if (const auto content = Files::ReadPath(sheet)) engine::DecodePixels(*content);
        } catch (const std::exception& fault) {
            std::fprintf(stderr, "%s\n", fault.what());
            base::Print(std::filesystem::relative(entry.path().parent_path(), root));
        }
    }
}

void Compare(const std::string& package, const std::string& offer) {
    auto from = update::Manifest::Parse(Read(package + "/manifests/resource.manifest")),
         to = update::Manifest::Parse(Read(offer + "/resource.manifest"));
    int files = 0;
    int64_t bytes = 0;
    for (const auto& [path, asset] : to.assets) {
        if (auto old = from.assets.find(path); old != from.assets.end() && old->second == asset) continue;
        ++files;
        bytes += asset.size;
    }
    base::Print(base::Format("from %s to %s: %d files, %s", from.version, to.version, files,
                             update::SizeText(bytes)));
    for (const auto& [path, asset] : from.assets)
        if (!to.assets.contains(path)) base::Print("removed: " + path);
}

}  // namespace

int main(int count, char** arguments) {
    std::vector<std::string> words(arguments + 1, arguments + count);
    auto asks = [&](const char* command, size_t least) {
        return words.size() > least && words[0] == command;
    };
    try {
        if (asks("new-key", 1)) {
            std::string key = NewKey();
            umask(077);
            Write(words[1], key);
            base::Print("UPDATE_PUBLIC_KEY = \"" + update::PublicKeyOf(key) + "\"");
        } else if (asks("public-key", 1)) {
            base::Print("UPDATE_PUBLIC_KEY = \"" + update::PublicKeyOf(Read(words[1])) + "\"");
        } else if (asks("package", 2)) {
            Write(words[1] + "/manifests/resource.manifest", ManifestOf(words[1], words[2]).Text());
        } else if (asks("update", 3)) {
            WriteUpdate(words[1], words[2], Read(words[3]), words.size() > 4 ? words[4] : "");
        } else if (asks("broken-figures", 1)) {
            ListBrokenFigures(words[1]);
        } else if (asks("compare", 2)) {
            Compare(words[1], words[2]);
        } else {
            base::Print(
                "usage: release new-key FILE | public-key FILE | package FOLDER VERSION | update FOLDER VERSION KEY-FILE [VERSIONS] | compare PACKAGE UPDATE | broken-figures FOLDER");
            return 2;
        }
    } catch (const std::exception& error) {
        base::ReportError(error.what());
        return 1;
    }
}
