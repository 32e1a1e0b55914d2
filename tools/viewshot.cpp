// viewshot VIEW out.png [WIDTHxHEIGHT] [argument ...]: draws a view in the development world without a
// window. viewshot FILE.txt FOLDER [WIDTHxHEIGHT]: draws all examples in that file. SHOT_LANGUAGE=en
// draws them in English. Without arguments the view's example is used (viewexamples.h, which also
// explains how arguments are written).
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include "app/controls/app.h"
#include "app/controls/hintbase.h"
#include "app/controls/scenestack.h"
#include "app/models/login/loginmanager.h"
#include "app/views/base/modelscreens.h"
#include "base/files.h"
#include "base/log.h"
#include "devserver/server.h"
#include "engine/action.h"
#include "engine/background.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/image.h"
#include "engine/layoutcheck.h"
#include "engine/palette.h"
#include "engine/rendertexture.h"
#include "engine/scene.h"
#include "rules/records/changes.h"
#include "rules/records/initialsync.h"
#include "rules/tables/settings.h"
#include "tests/support/neighbours.h"
#include "tools/onlyfaults.h"
#include "tools/viewexamples.h"

using namespace engine;

namespace {

// Waits in real time, since loaders and the server need it, however busy the machine is.
bool RunUntil(const std::function<bool()>& holds, double seconds) {
    using Clock = std::chrono::steady_clock;
    for (const auto end = Clock::now() + std::chrono::duration<double>(seconds); Clock::now() < end;) {
        if (holds()) return true;
        TheEngine().RunFrame();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return holds();
}

void LogIn(dev::Server& server) {
    auto& login = GetManager<LoginManager>();
    login.Connect("127.0.0.1", server.Port());
    login.Login("lord", "any");  // sent as soon as the connection is open
    if (!RunUntil([] { return !scenestack.rootScene.empty() && !scenestack.IsChanging(); }, 20))
        throw std::runtime_error("the login didn't finish within 20 seconds");
    FillViews(server);
    server.FirstLord()->SendChanges();
    RunUntil([] { return !InitialSync::isReceiving; }, 20);
    DispatchPlayerDataChangeImmediately("playerReset");  // so that the first records don't count as news
    RunUntil([] { return false; }, 0.5);
}

void Show(const std::string& name, const std::string& arguments) {
    auto scene = New<Scene>("shot");
    scene->AddChild(New<ColorLayer>(PaletteColor("slate"), scene->GetSize() * 2));
    TheEngine().RunScene(scene);
    ViewPtr view = AppStatic->MakeView(name, ReadViewArguments(arguments));
    AddToMiddle(*scene, view);
    if (auto* hint = dynamic_cast<HintBase*>(view.get())) {
        view->RemoveFromParent(false);
        hint->ShowHint({scene->GetSize().width / 3, scene->GetSize().height / 2});
    }
    // One second of the game's time, which runs slower on a busy machine.
    const auto hasCome = std::make_shared<bool>();
    scene->Run(Sequence({Wait(1), Call([hasCome] { *hasCome = true; })}));
    RunUntil([&] { return *hasCome; }, 20);
    RunUntil([] { return CountBackgroundJobs() == 0; }, 20);
    RunUntil([] { return false; }, 0.2);
}

void Save(const std::string& name, const std::string& file) {
    SaveScreenshot(file, TheEngine().ScreenPixels());
    for (const std::string& fault : LayoutFaults(*TheEngine().RunningScene()))
        printInfo("look at %s: %s", name, fault);
}

void ShowAll(const std::string& examples, const std::string& folder) {
    std::filesystem::create_directories(folder);
    std::ifstream lines(examples);
    int number = 100;
    for (std::string line; std::getline(lines, line);) {
        std::string name = line.substr(0, line.find(' ')),
                    words = line.substr(std::min(name.size() + 1, line.size()));
        if (name.empty() || name[0] == '#' || words == "-") continue;
        try {
            Show(name, words);
            Save(name, folder + "/" + std::to_string(++number) + "-" + name + ".png");
        } catch (const std::exception& error) {
            printInfo("look at %s: %s", name, error.what());
        }
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 3) return printInfo("usage: viewshot VIEW out.png [WIDTHxHEIGHT] [argument ...]"), 2;
    int width = 0, height = 0, next = 3;
    if (count > 3 && std::sscanf(arguments[3], "%dx%d", &width, &height) == 2)
        ++next;
    else
        width = 1136, height = 640;
    PrintOnlyErrorsAnd("look");
    try {
        base::TheFiles().SetWritablePath("/tmp/viewshot" + std::to_string(getpid()));
        dev::Server server;
        if (const char* language = std::getenv("SHOT_LANGUAGE")) TheDevice().languageCode = language;
        LoadSettings();
        MyApp::Start();
        InstallModelScreens();
        TheEngine().SetScreenSize({static_cast<float>(width), static_cast<float>(height)});
        LogIn(server);
        int errors = base::ErrorCount();
        std::string words;
        if (std::string(arguments[1]).ends_with(".txt")) return ShowAll(arguments[1], arguments[2]), 0;
        for (int i = next; i < count; ++i) words += std::string(arguments[i]) + " ";
        auto examples = ViewExamples();
        auto example = examples.find(arguments[1]);
        if (words.empty() && example != examples.end()) words = example->second;
        Show(arguments[1], words);
        Save(arguments[1], arguments[2]);
        base::Files::RemovePath(base::TheFiles().WritablePath());
        return base::ErrorCount() > errors || !base::ReportedFlaws().empty() ? 1 : 0;
    } catch (const std::exception& error) {
        base::SetErrorHook(nullptr);  // the game's own hook would ask the player
        base::ReportError(error.what());
        return 1;
    }
}
