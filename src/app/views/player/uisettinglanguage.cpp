#include "app/controls/app.h"
#include "app/controls/languages.h"
#include "app/controls/popup.h"
#include "app/models/login/loginmanager.h"
#include "engine/button.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

struct LanguageRow : Scope {
    Member<Node> imgCheck{*this, "imgCheck"};
};

// Selects the language. A change leads back to the login, since every screen has to be created again.
class UISettingLanguage final : public ViewBase {
    Members<LanguageRow> btLanguage{*this, "btLanguage"};
    Member<Button> btConfirm{*this, "btConfirm"};
    std::string tag = localization.GetLanguageTag();

    void onCreate(CallArgs) override {
        for (int i = 1; i <= btLanguage.Count(); ++i)
            btLanguage[i].RootAs<Button>().OnClick([this, i] { selectLanguage(i); });
        selectLanguage(localization.GetLanguageIndex());
        btConfirm->OnClick([this] { Apply(); });
    }

    void selectLanguage(int index) {
        for (int i = 1; i <= btLanguage.Count(); ++i) btLanguage[i].imgCheck->SetVisible(i == index);
        if (index > 0) tag = Localization::LANGUAGES[static_cast<size_t>(index - 1)].tag;
    }

    void Apply() {
        if (tag == localization.GetLanguageTag()) return CloseSecondaryView(*this);
        SetMultiLanguage(tag);
        AppStatic->ClearConstView();
        GetManager<LoginManager>().DoReturnToLoginScene();
    }
};

const ViewClass settingLanguageView{"player.uisettinglanguage",
                                    {.layout = "ui/playerinfo/playerinfo_talk.csb", .popup = true},
                                    Make<UISettingLanguage>};

}  // namespace
