// Commands that developers type into the chat, such as "Code:GoNorth".
#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/musicutil.h"
#include "app/controls/popup.h"
#include "app/controls/reports.h"
#include "app/debug/devconsole.h"
#include "app/debug/flowrecorder.h"
#include "app/models/campaignmap/warlayers.h"
#include "app/models/mapnews.h"
#include "app/views/chat/chatcommand.h"
#include "rules/economy/currencytypes.h"
#include "rules/world/mapmanager.h"

using engine::Node;

namespace {

void MovePlayerBy(double x, double y) {
    if (const auto place = Maps().GetPlayerPos())
        MapNews().PushBlinkPosition(
            base::Vec2{place->x + static_cast<float>(x), place->y + static_cast<float>(y)});
}

void MovePlayerBy(const std::string& offsets) {
    double x = 0, y = 0;
    int length = 0;
    if (std::sscanf(offsets.c_str(), "%lf,%lf%n", &x, &y, &length) == 2 &&
        offsets[static_cast<size_t>(length)] == '\0')
        MovePlayerBy(x, y);
}

void PlayCurrencySounds(Node& page) {
    SetFrequenceCall(page, 0.1, [] {
        constexpr int basic = 6;
        auto play = [](const std::string& name) {
            for (const char* sound : {"_collect.mp3", "_ding.mp3"})
                PlayEffect("audio/sound/base/currency_" + name + sound);
        };
        for (int type = 1; type <= basic; ++type) play(CURRENCY_NAME(type));
        play("xp");
    });
}

void ShowWarLayers(const std::string& mask) {
    char* end = nullptr;
    const int64_t bits = std::strtoll(mask.c_str(), &end, 10);
    if (mask.empty() || *end != '\0') return;
    ShownWarLayers() = bits;
    if (ViewPtr scene = FindSceneView("campaignmap.mapscene"))
        if (engine::NodePtr bars = scene->BoundNode("nodeUi"))
            bars->SetVisible(IsWarLayerShown(WarLayer::Bars));
}

struct Command {
    const char* word;
    bool takesMore;  // if true, any text may follow the word
    // If true, the command is also allowed on a live server. It changes nothing and reveals nothing.
    bool isHarmless;
    void (*run)(const std::string& rest, Node& page);
};
constexpr float step = 100;
const Command commands[] = {
    {"SlideWest", false, false, [](const std::string&, Node&) { MovePlayerBy(-step, 0); }},
    {"SkipToEast", false, false, [](const std::string&, Node&) { MovePlayerBy(step, 0); }},
    {"GoNorth", false, false, [](const std::string&, Node&) { MovePlayerBy(0, step); }},
    {"MoveSouth", false, false, [](const std::string&, Node&) { MovePlayerBy(0, -step); }},
    {"ToolDesk", false, false, [](const std::string&, Node&) { DevConsole.Open(); }},
    {"ProbeTab", true, false, [](const std::string& rest, Node&) { ShowWarLayers(rest); }},
    {"TryChimes", true, true, [](const std::string&, Node& page) { PlayCurrencySounds(page); }},
    {"TryPanelShow", true, true, [](const std::string&, Node&) { ArmFlowRecorder(); }},
    {"SlideFreely", true, false, [](const std::string& rest, Node&) { MovePlayerBy(rest); }},
};

void RunChatCommand(const std::string& text, Node& page) {
    const std::string typed = text.substr(std::strlen(chatCommandPrefix));
    for (const Command& command : commands)
        if (command.takesMore ? typed.starts_with(command.word) : typed == command.word)
            return command.isHarmless || Hooks().testServer
                       ? command.run(typed.substr(std::strlen(command.word)), page)
                       : void();
}

const bool installed = (TheChatCommand() = RunChatCommand, true);

}  // namespace
