// shot NAME out.png [WIDTHxHEIGHT]: draws a layout file or the engine's "gallery" without a window.
#include "tools/gallery.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/layout.h"
#include "engine/layoutcheck.h"
#include "engine/rendertexture.h"
#include "engine/scene.h"
#include "engine/unfilledtexts.h"
#include "tools/onlyfaults.h"

using namespace engine;

int main(int count, char** arguments) {
    if (count < 3) return printInfo("usage: shot NAME out.png [WIDTHxHEIGHT]"), 2;
    int width = 1136, height = 640;
    if (count > 3) std::sscanf(arguments[3], "%dx%d", &width, &height);
    PrintOnlyErrorsAnd("look");
    try {
        DrawUnfilledTexts(true);
        TheEngine().SetScreenSize({static_cast<float>(width), static_cast<float>(height)});
        auto scene = New<Scene>();
        TheEngine().RunScene(scene);
        std::string name = arguments[1];
        NodePtr root = name == "gallery" ? MakeGallery() : LoadLayout(name);
        root->SetPosition(scene->GetSize().width / 2, scene->GetSize().height / 2);
        scene->AddChild(root);
        TheEngine().Step(0.5);
        SaveScreenshot(arguments[2], TheEngine().ScreenPixels());
        for (const std::string& fault : LayoutFaults(*scene)) printInfo("look: %s", fault);
        return base::ReportedFlaws().empty() ? 0 : 1;
    } catch (const std::exception& error) {
        base::ReportError(error.what());
        return 1;
    }
}
