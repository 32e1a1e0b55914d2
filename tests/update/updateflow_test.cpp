#include "update/updateflow.h"

#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <gtest/gtest.h>

#include "base/files.h"
#include "base/keyvalue.h"
#include "devserver/web/webserver.h"
#include "engine/engine.h"
#include "rules/tables/settings.h"
#include "script/script.h"

using base::Files;
using namespace update;

namespace {

// The game at version 1.3, and a real server that offers 1.5.
struct UpdateRun : testing::Test {
    std::string folder =
        std::filesystem::temp_directory_path() / ("updateflow_test" + std::to_string(getpid()));
    std::string key = std::string(64, '5');
    std::map<std::string, std::string> offered;
    std::atomic<int> failures = 0;  // number of next requests that fail
    WebServer server{[this](const std::string& request) {
        auto file = offered.find(PathOf(request));
        return file == offered.end() || failures-- > 0 ? Page(404, "") : Page(200, file->second);
    }};
    bool started = false;

    void SetUp() override {
        Files::RemovePath(folder);
        base::TheFiles().SetWritablePath(folder + "/data");
        Files::WritePath(folder + "/package/manifests/resource.manifest",
                         Manifest{"1.3", "", {{"new.txt", {Sha256("old"), 3}}}}.Text());
        Files::WritePath(folder + "/package/new.txt", "old");
        base::TheFiles().AddSearchPath(folder + "/package");
        Manifest next{"1.5", "", {{"new.txt", {Sha256("fresh"), 5}}}};
        offered = {{"/version.json", R"({"version":"1.5"})"},
                   {"/resource.manifest", next.Text()},
                   {"/resource.manifest.sig", Sign(next.Text(), key)},
                   {"/new.txt", "fresh"}};
        failures = 0;
    }
    void Run() {
        LoadSettings();
        script::SetGlobal("UPDATE_ADDRESS", server.Address("/"));
        script::SetGlobal("UPDATE_PUBLIC_KEY", PublicKeyOf(key));
        UpdateFlow::Start([this] { started = true; });
        for (int i = 0; i < 30000 && !started; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            engine::TheEngine().Step(0);
        }
    }
    void TearDown() override {
        engine::TheEngine().PopScene();
        AssetsManager::RemoveInstalledUpdate(folder + "/data/qfz6update");
        Files::RemovePath(folder);
    }
};

}  // namespace

TEST_F(UpdateRun, TheGameStartsWithTheNewFiles) {
    Run();
    EXPECT_TRUE(started);
    EXPECT_EQ(base::TheFiles().Read("new.txt"), "fresh");
}

TEST_F(UpdateRun, LostRequestsAreTriedAgain) {
    failures = 2;
    Run();
    EXPECT_TRUE(started);
    EXPECT_EQ(base::TheFiles().Read("new.txt"), "fresh");
}

TEST_F(UpdateRun, APackageWithoutUpdatesReportsItsVersion) {
    LoadSettings();
    script::SetGlobal("UPDATE_ADDRESS", "");
    UpdateFlow::Start([this] { started = true; });
    EXPECT_TRUE(started);
    EXPECT_EQ(base::ReadKeyValues(folder + "/data/savedLogin.xml")["cltVersion"].text, "3");
}

TEST(SizeText, IsCutNotRounded) {
    std::string all;
    for (int64_t bytes : {0, 1023, 1000, 1048575, 1048576, 1500000, 10485760, 15000000})
        all += SizeText(bytes) + " ";
    EXPECT_EQ(all, "0K 0.9K 0.9K 1023.9K 1.00M 1.43M 10.0M 14.3M ");
}
