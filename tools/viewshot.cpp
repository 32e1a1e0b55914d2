// viewshot VIEW out.png [WIDTHxHEIGHT] [argument ...]: a picture of a view on the development world, without a window.
// SHOT_LANGUAGE=en shows it in English.
//
// Arguments: numbers, texts, "true", "nil"; "@" is the scene (the parent that popups ask for); "{...}" a table; "hero:5" the record of
// that dataId, "hero:" the first one.
#include <thread>

#include "app/controls/app.h"
#include "app/controls/common/settings.h"
#include "app/controls/component/hintbase.h"
#include "app/controls/component/scenestack.h"
#include "app/models/login/loginmanager.h"
#include "app/models/playerdata/playerdatamgr.h"
#include "app/models/support/records.h"
#include "app/views/base/modelscreens.h"
#include "base/files.h"
#include "base/log.h"
#include "devserver/server.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/image.h"
#include "engine/palette.h"
#include "engine/rendertexture.h"
#include "engine/scene.h"
#include "script/script.h"

using namespace engine;

namespace {

// Real time passes too: loaders and the server need it.
bool RunUntil(const std::function<bool()>& holds, double seconds) {
    for (int frame = 0; frame < seconds * 60; ++frame) {
        if (holds()) return true;
        TheEngine().Frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return holds();
}

script::Value ReadArgument(const std::string& text) {
    if (text == "@") return TheEngine().RunningScene()->Self();
    if (text.starts_with('{') || text == "nil" || text == "true" || text == "false") return script::ReadLiteral(text);
    char* end = nullptr;
    double number = std::strtod(text.c_str(), &end);
    if (!text.empty() && !*end) return number;
    size_t colon = text.find(':');
    if (colon == std::string::npos) return text;
    std::string tag = text.substr(0, colon), id = text.substr(colon + 1);
    RecordPtr record = id.empty() ? OneRecord(tag.c_str()) : GetRecord(tag.c_str(), std::atoll(id.c_str()));
    if (!record) throw std::runtime_error("the world has no record " + text);
    return record;
}

void LogIn(const dev::Server& server) {
    auto& login = GetManager<LoginManager>();
    login.Connect("127.0.0.1", server.Port());
    login.Login("shot", "any");  // remembered until the connection stands
    if (!RunUntil([] { return !scenestack.rootScene.empty() && !scenestack.IsChanging(); }, 20))
        throw std::runtime_error("the login didn't come to an end");
}

void Show(const std::string& name, const std::vector<std::string>& arguments) {
    auto scene = New<Scene>("shot");
    scene->AddChild(New<ColorLayer>(PaletteColor("slate"), scene->GetSize() * 2));
    TheEngine().RunScene(scene);
    ViewArgs values;
    for (const std::string& argument : arguments) values.push_back(ReadArgument(argument));
    ViewPtr view = AppStatic->MakeView(name, values);
    if (!view->Parent()) {
        if (!view->GetClass().autoLayout) view->SetPosition(scene->GetSize().width / 2, scene->GetSize().height / 2);
        scene->AddChild(view);
    }
    if (auto* hint = dynamic_cast<HintBase*>(view.get())) {
        view->RemoveFromParent(false);
        hint->ShowHint({scene->GetSize().width / 3, scene->GetSize().height / 2});
    }
    RunUntil([] { return false; }, 1);
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 3) return printInfo("viewshot VIEW out.png [WIDTHxHEIGHT] [argument ...]"), 2;
    int width = 0, height = 0, next = 3;
    if (count > 3 && std::sscanf(arguments[3], "%dx%d", &width, &height) == 2)
        ++next;
    else
        width = 1136, height = 640;
    try {
        base::TheFiles().SetWritablePath("/tmp/viewshot" + std::to_string(getpid()));
        dev::Server server;
        if (const char* language = std::getenv("SHOT_LANGUAGE")) TheDevice().languageCode = language;
        LoadSettings();
        MyApp::Start();
        InstallModelScreens();
        TheEngine().SetScreen({static_cast<float>(width), static_cast<float>(height)});
        LogIn(server);
        int errors = base::ErrorCount();
        Show(arguments[1], {arguments + next, arguments + count});
        SaveShot(arguments[2], TheEngine().ScreenPixels());
        base::Files::RemovePath(base::TheFiles().WritablePath());
        return base::ErrorCount() > errors ? 1 : 0;
    } catch (const std::exception& error) {
        printInfo("%s", error.what());
        return 1;
    }
}
