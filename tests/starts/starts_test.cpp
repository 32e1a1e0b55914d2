// Starts the program as players do, from a package of its own. If a file is broken, only its own content may
// be missing.
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <thread>

#include "app/controls/scenestack.h"
#include "app/models/login/savedlogin.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/system.h"
#include "devserver/web/accountserver.h"
#include "devserver/web/updateserver.h"
#include "engine/background.h"
#include "engine/http.h"
#include "engine/picture.h"
#include "record/army.h"
#include "record/season.h"
#include "record/world.h"
#include "rules/city/citythings.h"
#include "support/game.h"
#include "support/otherdevice.h"
#include "update/clientstart.h"
#include "update/manifest.h"

namespace fs = std::filesystem;
using engine::TheEngine;

namespace {

constexpr const char *updateName = "UPDATE_FOLDER", *gameName = "GAME_PORT", *accountsName = "ACCOUNTS_PORT";
const fs::path found = "found.txt";

// A complete package of the game, made of links to the folders where the files were built or written.
struct Package {
    const fs::path folder = base::ProgramFolder().parent_path() / ("starts_test_" + std::to_string(getpid()));
    const fs::path program = folder / "bin/game", files = folder / "share/game", update = folder / "update";

    Package() {
        fs::remove_all(folder);
        fs::create_directories(program.parent_path());
        fs::create_directories(files);
        fs::create_hard_link(fs::read_symlink("/proc/self/exe"), program);
        for (const std::string& source : base::TheFiles().SearchPaths())
            if (fs::is_directory(source)) Link(fs::canonical(source), files);
    }
    ~Package() { fs::remove_all(folder); }

    // Creates links at `place` to the content of `source`. Files that exist there are kept.
    static void Link(const fs::path& source, const fs::path& place) {
        if (!fs::exists(place)) return fs::create_symlink(source, place);
        if (!fs::is_directory(source) || !fs::is_directory(place)) return;
        Own(place);
        for (const auto& entry : fs::directory_iterator(source))
            Link(entry.path(), place / entry.path().filename());
    }
    // Replaces a link to a folder by a real folder with links to its content.
    static void Own(const fs::path& place) {
        if (!fs::is_symlink(place)) return;
        const fs::path source = fs::read_symlink(place);
        fs::remove(place);
        fs::create_directory(place);
        Link(source, place);
    }

    void Write(const fs::path& file, const std::string& text) const {
        fs::path place = files;
        for (const fs::path& part : file.parent_path()) Own(place /= part);
        fs::remove(files / file);
        base::Files::WritePath(files / file, text);
    }
};

struct Starts : Game {
    dev::Server server;
    Package package;
    size_t standing = 0;  // number of things shown in the player's city

    void SetUp() override {
        Game::SetUp();
        setenv(gameName, std::to_string(server.Port()).c_str(), 1);
        dev::Lord& lord = server.FindOrCreateLord("lord");
        const int64_t later = lord.Now() + 3000;
        lord.FindOrThrow<record::team>().Set({.tiredTime = later});
        lord.Add<record::herotrain>(
            {.heroId = lord.FindOrThrow<record::hero>().id(), .endTime = later, .trainLv = 1});
    }
    // Returns whether the player reaches a scene of the game.
    bool Plays(const std::string& how = "LogsIn") {
        OtherDevice player("Device.DISABLED_" + how, server, package.program);
        return player.WaitUntilPassed();
    }
    // Makes the next login lead to this scene.
    void StandIn(const std::string& scene) {
        dev::Lord& lord = server.FindOrCreateLord("lord");
        lord.FindOrThrow<record::map>().Set({.inCity = scene != "worldmap.mapscene"});
        lord.FindOrThrow<record::warplayer>().Set({.watching = scene == "campaignmap.mapscene"});
    }
    std::set<fs::path> FilesRead(const std::string& scene) {
        StandIn(scene);
        EXPECT_TRUE(Plays());
        std::ifstream list(package.folder / found);
        std::string name;
        std::getline(list, name);
        EXPECT_EQ(name, scene);
        std::getline(list, name);
        standing = std::stoul(name);
        std::set<fs::path> read;
        while (std::getline(list, name)) read.insert(name);
        return read;
    }
};

// The player's side of a test. It runs in a process of its own, which is started from the package.
struct Device : testing::Test {
    const fs::path folder = base::ProgramFolder().parent_path();
    base::ManualClock clock;

    void SetUp() override {
        base::SetClock(&clock);
        engine::RunJobsImmediately(true);
        engine::ThePictures().readsWhenDrawn = true;
        base::TheFiles().SetWritablePath(folder / "player");
        OtherDevice::ConnectToParent(std::atoi(std::getenv(gameName)));
    }
    static void GetIn(const ClientOptions& options) {
        StartClient(options);
        const std::set<std::string> scenes{"city.uicity", "worldmap.mapscene", "campaignmap.mapscene"};
        const auto isIn = [&] { return scenes.contains(scenestack.rootScene) && !scenestack.IsChanging(); };
        constexpr int patience = 90 * 60;  // frames
        for (int frame = 0; frame < patience && !isIn(); ++frame) {
            if (engine::CountPendingHttpRequests() > 0)
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            TheEngine().Step(0);
        }
        EXPECT_TRUE(isIn()) << scenestack.rootScene;
    }
};

}  // namespace

TEST_F(Device, DISABLED_LogsIn) {
    if (const char* update = std::getenv(updateName)) base::TheFiles().AddSearchPath(update, true);
    GetIn({.server = base::Format("localhost:%s", std::getenv(gameName)), .account = "lord"});
    TheEngine().Step(2);
    std::ofstream list(folder / found);
    list << scenestack.rootScene << "\n" << ListCityMapObjects().size() << "\n";
    for (const std::string& name : base::TheFiles().LookedUpFiles()) {
        const fs::path path = base::TheFiles().FullPath(name);
        const std::set<fs::path> texts{".lua", ".json", ".xml", ".tmx", ".plist", ".atlas"};
        if (texts.contains(path.extension()))
            list << path.lexically_relative(base::PackagedFolder()).string() << "\n";
    }
}

TEST_F(Device, DISABLED_LogsInThroughAStore) {
    GetIn({.account = "player", .channel = "vantor", .accounts = std::getenv(accountsName)});
    EXPECT_EQ(base::TheFiles().Read("news.txt"), "of 1.4");
}

TEST_F(Device, DISABLED_LogsInWithoutServerOption) { GetIn({.account = "lord"}); }

TEST_F(Starts, ATemporaryServerIsUsedInThatRunOnly) {
    package.Write("platformcfg.lua", base::Format("SERVER_PORT = %d", server.Port()));
    SetLoginParams({{"ip", base::KeyValue{"localhost"}},
                    {"port", base::KeyValue{"1", true}},
                    {serverFromKey, base::KeyValue{temporaryServer}}});
    fs::create_directory(package.folder / "player");
    fs::copy(base::TheFiles().WritablePath() + "savedLogin.xml", package.folder / "player");
    EXPECT_TRUE(Plays("LogsInWithoutServerOption"));
}

TEST_F(Starts, AServerGivenOnceIsUsedAtTheNextStart) {
    package.Write("platformcfg.lua", "SERVER_PORT = 1");
    EXPECT_TRUE(Plays());
    EXPECT_TRUE(Plays("LogsInWithoutServerOption"));
}

TEST_F(Starts, AStorePackageUpdatesItselfAndStarts) {
    const AccountServer accounts(server);
    setenv(accountsName, std::to_string(accounts.Port()).c_str(), 1);
    const UpdateServer updates{package.update};
    const std::string key(64, '5'), news = "of 1.4";
    const auto write = [](const fs::path& path, const std::string& text) {
        base::Files::WritePath(path, text);
    };
    const std::string offered =
        update::Manifest{"1.4", "", {{"news.txt", {update::Sha256(news), std::ssize(news)}}}}.Text();
    write(package.update / "news.txt", news);
    write(package.update / "version.json", update::Manifest{"1.4", "", {}}.Text());
    write(package.update / "resource.manifest", offered);
    write(package.update / "resource.manifest.sig", update::Sign(offered, key));
    package.Write("manifests/resource.manifest", update::Manifest{"1.3", "", {}}.Text());
    package.Write("platformcfg.lua", base::Format("UPDATE_ADDRESS = \"%s\" UPDATE_PUBLIC_KEY = \"%s\"",
                                                  updates.Address(), update::PublicKeyOf(key)));
    EXPECT_TRUE(Plays("LogsInThroughAStore"));
}

constexpr const char* scenes[] = {"city.uicity", "worldmap.mapscene", "campaignmap.mapscene"};

// Files that the tests don't break: the settings, and the structure of the server's messages. Nobody can log
// in without them, so a package in which they are broken is noticed before it is published.
const std::set<fs::path> vital{"config.lua", "config/datastruct/structs.json"};

// Ways in which a file can be broken, in this order: a truncated file; a complete file without meaning; a
// valid table with text in place of numbers; a valid table with unexpected rows; an empty file.
enum class Fault { Halves, Nonsense, WordsForNumbers, RowsTooMany, Nothing };
constexpr std::pair<Fault, const char*> faults[] = {{Fault::Halves, "halves"},
                                                    {Fault::Nonsense, "nonsense"},
                                                    {Fault::WordsForNumbers, "words for numbers"},
                                                    {Fault::RowsTooMany, "rows too many"},
                                                    {Fault::Nothing, "nothing"}};

std::string Corrupt(const fs::path& file, const std::string& text, Fault fault) {
    static const std::regex number(R"(= *-?[0-9][0-9.]*([,}\s]))");
    const bool isTable = file.extension() == ".lua" && file.string().starts_with("config/");
    switch (fault) {
        case Fault::Halves: return text.substr(0, text.size() / 2);
        case Fault::WordsForNumbers:
            if (isTable) return std::regex_replace(text, number, "=\"12q3\"$1");
            break;
        case Fault::RowsTooMany:
            if (isTable) return text.substr(0, text.rfind('}')) + ",\"a word\",[987]={},[988]=5}";
            break;
        case Fault::Nothing: return "";
        case Fault::Nonsense: break;
    }
    if (file.extension() == ".lua") return "{ price = nothing.at.all }";
    return file.extension() == ".json" ? "[1, {}]" : "<Node/>";
}

// Breaks the files of several folders at a time, because each start takes seconds.
TEST_F(Starts, ABrokenFileOfThePackageStopsNothingElse) {
    constexpr size_t most = 8;
    std::set<fs::path> tried = vital;
    for (const char* scene : scenes) {
        std::map<fs::path, std::vector<fs::path>> folders;
        for (const fs::path& file : FilesRead(scene))
            if (tried.insert(file).second) folders[file.parent_path()].push_back(file);
        while (!folders.empty()) {
            std::map<fs::path, std::string> good;
            std::string names;
            for (size_t i = 0; i < most && !folders.empty(); ++i) {
                const auto [folder, files] = *folders.begin();
                folders.erase(folders.begin());
                names += folder.string() + " ";
                for (const fs::path& file : files)
                    good[file] = base::Files::ReadPath(package.files / file).value();
            }
            for (const auto& [fault, what] : faults) {
                for (const auto& [file, text] : good) package.Write(file, Corrupt(file, text, fault));
                EXPECT_TRUE(Plays()) << scene << " doesn't start with " << what << " in " << names;
            }
            for (const auto& [file, text] : good) package.Write(file, text);
        }
    }
}

TEST_F(Starts, PackagedFilesReplaceBrokenFilesOfAnUpdate) {
    for (const char* scene : scenes) {
        const std::set<fs::path> files = FilesRead(scene);
        const size_t before = standing;
        for (const char* text : {"{ \"a\": <", ""}) {
            for (const fs::path& file : files) base::Files::WritePath(package.update / file, text);
            setenv(updateName, package.update.c_str(), 1);
            FilesRead(scene);
            unsetenv(updateName);
            EXPECT_EQ(standing, before) << scene << ", " << text;
        }
    }
}
