#include <unistd.h>

#include <filesystem>

#include "app/models/login/savedlogin.h"
#include "base/files.h"
#include "base/keyvalue.h"
#include "devserver/web/updateserver.h"
#include "engine/picture.h"
#include "native/platforminterface.h"
#include "rules/tables/localization.h"
#include "rules/tables/settings.h"
#include "script/script.h"
#include "support/fulldisk.h"
#include "support/game.h"
#include "update/updateflow.h"

using base::Files;
using engine::TheEngine;
using namespace update;

namespace {

// A player with the package 1.3, and a server that offers newer versions.
struct PlayedUpdate : Game {
    const std::string folder = std::filesystem::temp_directory_path() /
                               ("playedupdate_test" + std::to_string(getpid())),
                      key = std::string(64, '5');
    const std::string login = "ui/uimainscene.xml", layout = base::TheFiles().Read(login).value(),
                      music = std::string(200'000, 'm');
    UpdateServer updates{folder + "/offer"};
    std::string& network = IPlatformInterface::getInstance().networkKind;
    bool started = false;

    void SetUp() override {
        Files::RemovePath(folder);
        base::TheFiles().SetWritablePath(folder + "/player");
        base::TheFiles().AddSearchPath(folder + "/package", true);
        InstallPackage("1.3", {{login, layout}, {"news.txt", "of 1.3"}, {"gone.txt", "old"}});
        TheEngine().SetScreenSize(engine::designSize);
    }
    void TearDown() override {
        AssetsManager::RemoveInstalledUpdate(folder + "/player/qfz6update");
        Files::RemovePath(folder);
        base::TheFiles().ForgetFoundPaths();
        network = "WIFI";
    }

    using Content = std::map<std::string, std::string>;
    static std::string Write(const std::string& to, const std::string& version, const std::string& versions,
                             const Content& files) {
        static int64_t time = 0;
        Manifest manifest{version, versions, {}, ++time};
        for (const auto& [path, content] : files) {
            Files::WritePath(to + "/" + path, content);
            manifest.assets[path] = {Sha256(content), static_cast<int64_t>(content.size())};
        }
        return manifest.Text();
    }
    void InstallPackage(const std::string& version, const Content& files) const {
        Files::RemovePath(folder + "/package");
        Files::WritePath(folder + "/package/manifests/resource.manifest",
                         Write(folder + "/package", version, "", files));
        base::TheFiles().ForgetFoundPaths();
    }
    void Offer(const std::string& version, const Content& files, const std::string& versions = "") const {
        std::string manifest = Write(folder + "/offer", version, versions, files);
        Files::WritePath(folder + "/offer/version.json", Manifest{version, "", {}}.Text());
        Files::WritePath(folder + "/offer/resource.manifest", manifest);
        Files::WritePath(folder + "/offer/resource.manifest.sig", Sign(manifest, key));
    }

    void StartProgram() {
        started = false;
        LoadSettings();
        script::SetGlobal("UPDATE_ADDRESS", updates.Address());
        script::SetGlobal("UPDATE_PUBLIC_KEY", PublicKeyOf(key));
        UpdateFlow::Start([this] { started = true; });
    }
    // Downloads use a real server, so they need real time.
    static bool RunUntil(const std::function<bool()>& holds, double seconds) {
        for (int i = 0; i < seconds * 1000 && !holds(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Step();
        }
        return holds();
    }
    bool Starts() {
        return RunUntil([this] { return started; }, 20);
    }
    bool Asks(const std::string& text) {
        return RunUntil([&] { return Shows("alertDesc") && Text("alertDesc") == GetDesc(text); }, 20) &&
               IsAlertRead();
    }
    // Returns whether the text lies within the alert's visible area.
    bool IsAlertRead() {
        const engine::Node &text = Find("alertDesc"), &window = Find("scText");
        const float top = window.ToWorld({0, window.GetSize().height}).y, bottom = window.ToWorld({0, 0}).y;
        return text.GetSize().height > 20 && text.ToWorld({0, 0}).y >= bottom - 1 &&
               text.ToWorld({0, text.GetSize().height}).y <= top + 1;
    }
    static std::string News() { return base::TheFiles().Read("news.txt").value_or("none"); }
    std::string SavedVersion() const {
        return base::ReadKeyValues(folder + "/player/savedLogin.xml")["cltVersion"].text;
    }
};

}  // namespace

TEST_F(PlayedUpdate, ShowsTheProgressOfALargeFile) {
    Offer("1.5", {{"news.txt", "of 1.5"}, {"music.mp3", music}});
    updates.SetSpeed(200'000);
    StartProgram();
    std::set<std::string> shown;
    while (!started && RunUntil([&] { return started || Shows("updateState"); }, 20)) {
        if (!started) shown.insert(Text("updateState"));
        RunUntil([] { return false; }, 0.05);
    }
    EXPECT_GE(std::ranges::count_if(shown, [](const std::string& text) { return text.ends_with("/195.3K"); }),
              4)
        << "the progress is shown for a second";
}

TEST_F(PlayedUpdate, StartsTheOldVersionIfNothingCanBeWritten) {
    Offer("1.5", {{"news.txt", "of 1.5"}});
    const std::string place = folder + "/player/qfz6update.new";
    Files::WritePath(place, "in the way");  // blocks the update's folder even for root
    std::error_code why;
    std::filesystem::create_directories(place, why);
    StartProgram();
    ASSERT_TRUE(Asks(GetDesc("无法保存更新（{1}），将以当前版本进入游戏", why.message())));
    TakeScreenshot("updateunwritable");
    Tap("btAlertSure");
    ASSERT_TRUE(Starts());
    EXPECT_EQ(GetLoginParam("cltVersion"), "3") << "the game logs in with the version that it has";
    EXPECT_EQ(News(), "of 1.3");
}

TEST_F(PlayedUpdate, AnInterruptedDownloadChecksForNewVersions) {
    Offer("1.5", {{"news.txt", "of 1.5"}});
    updates.lost = 1;
    StartProgram();
    const std::string triesAgain = GetDesc("无法链接服务器，正在重新尝试……{1}", 1);
    ASSERT_TRUE(RunUntil([&] { return Shows("updateState") && Text("updateState") == triesAgain; }, 20));
    network = "4G";  // the player has left home
    ASSERT_TRUE(Asks("游戏需要更新，当前并非WIFI网络环境，确定需要继续吗？"));
    Offer("1.2", {{"news.txt", "of 1.2"}});
    Tap("btSure");
    ASSERT_TRUE(Starts());
    EXPECT_EQ(News() + SavedVersion(), "of 1.33") << "neither the withdrawn update nor an older one is used";
}

TEST_F(PlayedUpdate, AsksDownloadsAndStartsTheNewVersion) {
    std::string changed = layout;
    changed.replace(changed.find("进入游戏"), std::string("进入游戏").size(), "新的游戏");
    const std::string picture = R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30"/>)";
    Offer("1.5", {{login, changed},
                  {"news.txt", "of 1.5"},
                  {"icon/new hero #1.png", music},
                  {"icon/loading/bg.svg", picture}});

    network = "4G";  // on a mobile network the game asks first; the player quits
    StartProgram();
    ASSERT_TRUE(Asks("游戏需要更新，当前并非WIFI网络环境，确定需要继续吗？"));
    TakeScreenshot("updatequestion");
    Tap("btCancel");
    EXPECT_TRUE(std::exchange(TheEngine().ending, false));
    EXPECT_EQ(News(), "of 1.3");

    // Truncated or damaged files are requested again. The disk has no room for the largest file.
    updates.cut = updates.damaged = updates.lost = 1;
    StartProgram();
    ASSERT_TRUE(Asks("游戏需要更新，当前并非WIFI网络环境，确定需要继续吗？"));
    {
        FullDisk disk(100'000);
        Tap("btSure");
        ASSERT_TRUE(Asks("存储空间不足，请清理后重试"));
        EXPECT_EQ(News(), "of 1.3");
    }
    TakeScreenshot("updatefull");
    Tap("btAlertSure");
    ASSERT_TRUE(Starts());
    EXPECT_EQ(News() + SavedVersion(), "of 1.55");
    EXPECT_FALSE(base::TheFiles().Exists("gone.txt"));
    EXPECT_EQ(engine::ThePictures().Get("icon/loading/bg.jpg")->size.width, 40)
        << "the new picture replaces the one that was shown during the update";

    // On WIFI again: an older version is only installed if the manifest declares it as a rollback.
    network = "WIFI";
    Offer("1.4", {{"news.txt", "of 1.4"}});
    StartProgram();
    ASSERT_TRUE(Starts());
    EXPECT_EQ(News() + SavedVersion(), "of 1.55");
    Offer("1.4", {{"news.txt", "of 1.4"}}, "1");
    StartProgram();
    ASSERT_TRUE(Starts());
    EXPECT_EQ(News() + SavedVersion(), "of 1.45");
    std::filesystem::copy(folder + "/offer", folder + "/recorded");

    // A mirror with files of another version is retried a few times. Then the game asks the player.
    Offer("1.6", {{"news.txt", "of 1.6"}});
    Files::WritePath(folder + "/offer/news.txt", "of 1.5");
    StartProgram();
    EXPECT_TRUE(RunUntil([this] { return Shows("alertDesc"); }, 20));
    EXPECT_EQ(Text("alertDesc"), GetDesc("无法链接服务器，请检查您的网络设置，或尝试重新链接") + "WIFI");
    EXPECT_TRUE(IsAlertRead());
    Offer("1.7", {{"news.txt", "of 1.7"}});
    Tap("btAlertSure");
    ASSERT_TRUE(Starts());
    EXPECT_EQ(News() + SavedVersion(), "of 1.77");
    std::filesystem::remove_all(folder + "/offer");
    std::filesystem::rename(folder + "/recorded", folder + "/offer");
    StartProgram();
    ASSERT_TRUE(Starts());
    EXPECT_EQ(News() + SavedVersion(), "of 1.77") << "a recorded rollback can't be repeated";

    // A newer package replaces the updates that were downloaded for the old one.
    InstallPackage("1.9", {{login, changed}, {"news.txt", "of 1.9"}});
    Offer("1.5", {{"news.txt", "of 1.5"}});
    StartProgram();
    ASSERT_TRUE(Starts());
    EXPECT_EQ(News() + SavedVersion(), "of 1.99");

    Game::SetUp();
    AppStatic->run();
    ASSERT_TRUE(RunUntil([this] { return Shows("btLogin"); }, 20));
    TakeScreenshot("updated");
    EXPECT_EQ(Text("btLogin"), "新的游戏");
    Game::TearDown();
}
