#include "app/models/screens.h"

ScreenHooks& Screens() {
    static auto* hooks = new ScreenHooks;
    return *hooks;
}

void TellPlayer(const std::string& text, bool good) {
    if (Screens().floatMsg) Screens().floatMsg(text, good);
}

void PopUp(const std::string& view, const ScreenHooks::Arguments& arguments) {
    if (Screens().popUp) Screens().popUp(view, arguments);
}

void EnterScene(const std::string& view, const ScreenHooks::Arguments& arguments) {
    if (Screens().enterScene) Screens().enterScene(view, arguments);
}

bool IsShown(const std::string& view) { return Screens().isShown && Screens().isShown(view); }

void AskToBuy(const DropList& drops, const CostList& costs, int64_t bought, Kept<void()> buy) {
    if (Screens().confirmPurchase) Screens().confirmPurchase(drops, costs, bought, std::move(buy));
}

void ShowHint(const std::string& view, const ScreenHooks::Arguments& arguments, base::Vec2 point, bool above,
              base::Size size) {
    if (Screens().showHint) Screens().showHint(view, arguments, point, above, size);
}
