#include "update/assetsmanager.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "base/filelock.h"
#include "base/files.h"

using namespace update;
using base::Files;

namespace {

const std::string privateKey(64, '7');

// An update server in memory, and a packaged game of version 1.3.
struct Update : testing::Test {
    std::string folder = std::filesystem::temp_directory_path() / ("update_test" + std::to_string(getpid()));
    std::map<std::string, std::string> server, copies;  // what a web cache has kept, by address
    bool keepsCopies = false;
    std::function<void()> whileChecked;  // between the check and the download
    std::vector<std::string> errors;
    int last = -1;

    void SetUp() override {
        Files::RemovePath(folder);
        Files::WritePath(folder + "/package/manifests/resource.manifest",
                         Make("1.3", {{"a.txt", "old a"}, {"b.txt", "b"}}).Text());
        Files::WritePath(folder + "/package/a.txt", "old a");
        base::TheFiles().AddSearchPath(folder + "/package");
        Publish("1.5", {{"a.txt", "new a"}, {"b.txt", "b"}, {"sub/c.txt", "c"}});
    }
    void TearDown() override { Files::RemovePath(folder); }

    static Manifest Make(const std::string& version, const std::map<std::string, std::string>& files) {
        Manifest manifest{version, "", {}};
        for (auto& [path, content] : files)
            manifest.assets[path] = {Sha256(content), static_cast<int64_t>(content.size())};
        return manifest;
    }
    void Publish(const std::string& version, const std::map<std::string, std::string>& files) {
        server = files;
        server["version.json"] = R"({"version":")" + version + "\"}";
        server["resource.manifest"] = Make(version, files).Text();
        server["resource.manifest.sig"] = Sign(server["resource.manifest"], privateKey);
    }
    // Checks and updates as the flow does; gives the last event's code.
    Code Run() {
        AssetsManager manager(
            {"manifests/resource.manifest", folder + "/store", "", PublicKeyOf(privateKey),
             [this](const std::string& name, int64_t limit, const AssetsManager::Arriving&,
                    const AssetsManager::Answer& answer) {
                 auto found = server.find(name.substr(0, name.find('?')));
                 if (found == server.end() || static_cast<int64_t>(found->second.size()) > limit)
                     return answer(std::nullopt, "not there");
                 const bool isVersion = name == "version.json";  // kept for a short while only
                 const auto copy = copies.emplace(name, found->second).first;
                 answer(keepsCopies && !isVersion ? copy->second : found->second, "");
             }});
        Code code{};
        manager.listener = [&](const Event& event) {
            if (event.code == Code::Progress) return;
            code = event.code;
            if (!event.message.empty()) errors.push_back(event.message);
        };
        manager.Check();
        if (code != Code::NewVersionFound) return code;
        if (auto then = std::exchange(whileChecked, nullptr)) then();
        manager.Update();
        return code;
    }
    std::string Read(const std::string& name) { return base::TheFiles().Read(name).value_or("none"); }
};

}  // namespace

TEST_F(Update, InstallsWhatChangedAndIsThenUpToDate) {
    server.erase("b.txt");  // unchanged: never asked for
    EXPECT_EQ(Run(), Code::Finished);
    EXPECT_EQ(Read("a.txt") + Read("sub/c.txt"), "new ac");
    EXPECT_EQ(Run(), Code::AlreadyUpToDate);
}

TEST_F(Update, CopiesOfAnOlderVersionArentTakenForTheNewOne) {
    keepsCopies = true;
    EXPECT_EQ(Run(), Code::Finished);
    Publish("1.6", {{"a.txt", "newer a"}, {"b.txt", "b"}, {"sub/c.txt", "c"}});
    EXPECT_EQ(Run(), Code::Finished);
    EXPECT_EQ(Read("a.txt"), "newer a");
}

TEST_F(Update, OfTwoGamesOneBringsItAndBothHaveIt) {
    const std::string other = folder + "/store.lock";
    auto atIt = std::make_unique<base::FileLock>(other, base::FileLock::Mode::Wait);
    EXPECT_EQ(Run(), Code::Busy);
    atIt.reset();
    whileChecked = [this] { EXPECT_EQ(Run(), Code::Finished); };
    EXPECT_EQ(Run(), Code::Finished);
    EXPECT_EQ(Read("a.txt"), "new a");
}

TEST_F(Update, KeepsTheOldVersionUntilAllIsRight) {
    server["sub/c.txt"] = "x";
    EXPECT_EQ(Run(), Code::Failed);
    EXPECT_EQ(Read("a.txt"), "old a");
    server["sub/c.txt"] = "c";
    EXPECT_EQ(Run(), Code::Finished);
    EXPECT_EQ(Read("a.txt"), "new a");
}

TEST_F(Update, RefusesForgedManifestsAndPathsOutside) {
    std::string good = server["resource.manifest"];
    server["resource.manifest"] += " ";
    EXPECT_EQ(Run(), Code::ManifestParseFailed);
    server["resource.manifest"] = Make("1.5", {{"../evil.txt", "x"}}).Text();
    server["resource.manifest.sig"] = Sign(server["resource.manifest"], privateKey);
    EXPECT_EQ(Run(), Code::ManifestParseFailed);
    EXPECT_EQ(errors.size(), 2u);
    EXPECT_FALSE(std::filesystem::exists(folder + "/evil.txt"));
}

TEST_F(Update, FilesThatAPowerCutEmptiedAreFetchedAnew) {
    EXPECT_EQ(Run(), Code::Finished);
    Files::WritePath(folder + "/store/a.txt", "");
    AssetsManager::UseInstalled("manifests/resource.manifest", folder + "/store");
    EXPECT_EQ(Read("a.txt"), "old a") << "until then the package's own serves";
    EXPECT_EQ(Run(), Code::Finished);
    EXPECT_EQ(Read("a.txt"), "new a");
    EXPECT_EQ(Run(), Code::AlreadyUpToDate);
}

TEST_F(Update, AnInstallationCutOffIsFinishedAtTheNextStart) {
    Files::WritePath(folder + "/store.new/a.txt", "new a");
    Files::WritePath(folder + "/store.new/project.manifest", Make("1.5", {{"a.txt", "new a"}}).Text());
    Files::WritePath(folder + "/store.new/project.package", Sha256(Read("manifests/resource.manifest")));
    AssetsManager::UseInstalled("manifests/resource.manifest", folder + "/store");
    EXPECT_EQ(Read("a.txt"), "new a");
    EXPECT_FALSE(std::filesystem::exists(folder + "/store.new"));
    AssetsManager::RemoveInstalled(folder + "/store");
    EXPECT_EQ(Read("a.txt"), "old a");
}
