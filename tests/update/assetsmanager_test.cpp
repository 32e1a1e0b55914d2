#include "update/assetsmanager.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "base/filelock.h"
#include "base/files.h"
#include "support/fulldisk.h"
#include "update/memoryupdate.h"

using namespace update;
using base::Files;

namespace {

struct Update : MemoryUpdate {};

}  // namespace

TEST_F(Update, InstallsWhatChangedAndIsThenUpToDate) {
    server.erase("b.txt");  // unchanged, so it must not be requested
    EXPECT_EQ(Run(), Code::Finished);
    EXPECT_EQ(Read("a.txt") + Read("sub/c.txt"), "new ac");
    EXPECT_EQ(Run(), Code::AlreadyUpToDate);
}

TEST_F(Update, ReportsTheProgressOfTheManifest) {
    const auto manager = Manager();
    double most = 0;
    manager->listener = [&](const Event& event) {
        if (event.asset == "@manifest") most = std::max(most, event.percent);
    };
    manager->Check();
    EXPECT_GT(most, 50);
    EXPECT_LT(most, 100);
}

TEST_F(Update, CopiesOfAnOlderVersionArentReused) {
    keepsCopies = true;
    EXPECT_EQ(Run(), Code::Finished);
    Publish("1.6", {{"a.txt", "newer a"}, {"b.txt", "b"}, {"sub/c.txt", "c"}});
    EXPECT_EQ(Run(), Code::Finished);
    EXPECT_EQ(Read("a.txt"), "newer a");
}

TEST_F(Update, OneOfTwoRunningGamesInstallsItForBoth) {
    const std::string other = folder + "/store.lock";
    auto atIt = std::make_unique<base::FileLock>(other, base::FileLock::Mode::Wait);
    EXPECT_EQ(Run(), Code::Busy);
    atIt.reset();
    whileChecked = [this] {
        EXPECT_EQ(Run(), Code::Finished);
        server.clear();  // the second run must not request anything else
    };
    EXPECT_EQ(Run(), Code::Finished);
    EXPECT_EQ(Read("a.txt"), "new a");
}

TEST_F(Update, KeepsTheOldVersionUntilAllFilesAreValid) {
    server["sub/c.txt"] = "x";
    EXPECT_EQ(Run(), Code::Failed);
    EXPECT_EQ(Read("a.txt"), "old a");
    server["sub/c.txt"] = "c";
    EXPECT_EQ(Run(), Code::Finished);
    EXPECT_EQ(Read("a.txt"), "new a");
}

TEST_F(Update, AnInterruptedVersionLeavesNothingInTheNext) {
    server["sub/c.txt"] = "x";
    EXPECT_EQ(Run(), Code::Failed);
    Publish("1.6", {{"a.txt", "old a"}, {"b.txt", "new b"}});
    EXPECT_EQ(Run(), Code::Finished);
    EXPECT_EQ(Read("a.txt") + Read("b.txt"), "old anew b");
}

TEST_F(Update, AnotherPackageReleasedDuringADownloadIsReported) {
    const auto manager = Manager();
    Code code{};
    manager->listener = [&](const Event& event) { code = event.code; };
    manager->Check();
    server.erase("sub/c.txt");
    manager->Update();
    EXPECT_EQ(code, Code::Failed);
    Publish("2.0", {{"a.txt", "a"}});
    manager->Check();
    EXPECT_EQ(code, Code::NewVersionFound);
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

TEST_F(Update, FilesEmptiedByAPowerCutAreDownloadedAgain) {
    EXPECT_EQ(Run(), Code::Finished);
    Files::WritePath(folder + "/store/a.txt", "");
    Manager();
    EXPECT_EQ(Read("a.txt"), "old a") << "the packaged file is used until the next update";
    EXPECT_EQ(Run(), Code::Finished);
    EXPECT_EQ(Read("a.txt"), "new a");
    EXPECT_EQ(Run(), Code::AlreadyUpToDate);
}

TEST_F(Update, FailedInstallationsAreRetried) {
    auto manager = Manager();
    Code code{};
    manager->listener = [&](const Event& event) { code = event.code; };
    manager->Check();
    Files::WritePath(folder + "/store/sub", "in the way");
    manager->Update();
    EXPECT_EQ(code, Code::Failed);
    EXPECT_TRUE(manager->WriteError());
    manager->Update();
    EXPECT_EQ(code, Code::Failed);
    Files::RemovePath(folder + "/store/sub");
    manager->Update();
    EXPECT_EQ(code, Code::Finished);
    EXPECT_EQ(Read("sub/c.txt"), "c");
}

TEST_F(Update, AFullDiskStopsTheDownload) {
    const std::string large(200, 'x');
    Publish("1.5", {{"a.txt", large}, {"b.txt", large}, {"sub/c.txt", large}});
    const FullDisk disk(100);
    EXPECT_EQ(Run(), Code::Failed);
    EXPECT_EQ(errors.size(), 1u);
}

TEST_F(Update, AnInstallationCutOffIsFinishedAtTheNextStart) {
    Files::WritePath(folder + "/store.new/a.txt", "new a");
    Files::WritePath(folder + "/store.new/project.manifest", Make("1.5", {{"a.txt", "new a"}}).Text());
    Files::WritePath(folder + "/store.new/project.package", Sha256(Read("manifests/resource.manifest")));
    Manager();
    EXPECT_EQ(Read("a.txt"), "new a");
    EXPECT_FALSE(std::filesystem::exists(folder + "/store.new"));
    AssetsManager::RemoveInstalledUpdate(folder + "/store");
    EXPECT_EQ(Read("a.txt"), "old a");
}
