
#include "app/controls/app.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/messagedelegate.h"
#include "app/models/alliancerequests.h"
#include "app/models/askforpayment.h"
#include "app/views/alliance/namefield.h"
#include "app/views/alliance/uiflag.h"
#include "app/views/alliance/uiflagedit.h"
#include "app/views/alliance/ways.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/features.h"
#include "base/chance.h"
#include "engine/button.h"
#include "message/alliance.h"
#include "rules/economy/currencytypes.h"
#include "rules/social/alliancemanager.h"

using namespace engine;

namespace {

FlagOption RandomFlag() {
    const FlagOption most = GetFlagMaxIndex(), least{1, 2, 3};
    FlagOption option{};
    for (size_t i = 0; i < option.size(); ++i) option[i] = base::RandomBetween(least[i], most[i]);
    return option;
}

// Founds an alliance. The input is stored in a table of the list scene, so that it survives a change of tabs.
class UIListCreate final : public ViewBase {
    Members<NameField> names{*this, "names"};
    Member<EditBox> editDesc{*this, "editDesc"};
    Member<Node> ndFlag{*this, "ndFlag"}, lbFree{*this, "lbFree"}, ndCost{*this, "ndCost"};
    Member<Button> btFlag{*this, "btFlag"}, btCreate{*this, "btCreate"};
    std::shared_ptr<UIFlag> flag;
    script::Table form;

    void onCreate(CallArgs args) override {  // table that stores the input
        form = args[0].AsTable();
        if (!form) form = script::Table::New();
        constexpr const char* texts[] = {"nameStr", "tinyNameStr"};
        for (int i = 0; i < 2; ++i) {
            const char* key = texts[i];
            names[i + 1].Setup(static_cast<NameField::Kind>(i), form.Text(key),
                               [this, key](const std::string& text) { form.Set(key, text); });
            if (form.Has(key)) names[i + 1].CheckText();
        }
        editDesc->SetText(form.Text("descStr"));
        editDesc->OnReturn([this] { CheckDescription(); });
        editDesc->OnEnd([this] { CheckDescription(); });
        if (!form.Has("flagOption")) form.Set("flagOption", ToValue(RandomFlag()));
        flag = UIFlag::AddTo(*ndFlag);
        ShowFlag();
        btFlag->OnClick([this] {
            OpenFeature("alliance.uiflagedit", form["flagOption"],
                        Callback(WeakCallback([this](CallArgs answer) {
                            form.Set("flagOption", answer[0]);
                            ShowFlag();
                        })));
        });
        btCreate->OnClick([this] { CreateAlliance(); });
        lbFree->SetVisible(false);
        ndCost->SetVisible(false);
        haveFreeCreate(WeakCallback([this](bool free, int64_t) { ShowPrice(free); }));
    }

    void ShowFlag() {
        const FlagOption option = ReadFlagOption(form["flagOption"]);
        flag->onUpdate({}, option[0], option[1], option[2]);
    }
    void ShowPrice(bool free) {
        lbFree->SetVisible(free);
        ndCost->SetVisible(!free);
        SetCost(*ndCost, {DROP_TYPE::Currency, CURRENCY_TYPE::RMB, AllianceManager::CREATE_PRICE});
    }

    bool CheckDescription() {
        form.Set("descStr", editDesc->GetText());
        std::string error = CheckInput(editDesc->GetText(), {.symbols = true, .most = 96});
        if (!error.empty()) FloatMsg(error, false);
        return error.empty();
    }

    void CreateAlliance() {
        if (!names[1].CheckText() || !names[2].CheckText() || !CheckDescription() || IsHastyTap()) return;
        haveFreeCreate(WeakCallback([this](bool free, int64_t token) {
            if (!free && !ndCost->IsVisible()) {
                RefuseHastyNextTap();  // founding is no longer free: show the price first
                return ShowPrice(free);
            }
            if (!free &&
                !AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, AllianceManager::CREATE_PRICE}))
                return;
            const FlagOption option = ReadFlagOption(form["flagOption"]);
            AskServer(*this,
                      request::Guild_Create{.playerId = PlayerId(),
                                            .name = names[1].Text(),
                                            .tinyName = names[2].Text(),
                                            .outDesc = editDesc->GetText(),
                                            .flag = option[0],
                                            .fColor = option[1],
                                            .fEmblem = option[2],
                                            .token = token},
                      [this](const reply::Guild_Create& result) { ShowResult(result); });
        }));
    }
    void ShowResult(const reply::Guild_Create& result) {
        names[1].ShowResult(result.nameRefusal);
        names[2].ShowResult(result.tinyNameRefusal);
        if (!result.refusal.empty()) FloatMsg(NameField::ErrorText(result.refusal), false);
        if (result.nameRefusal.empty() && result.tinyNameRefusal.empty() && result.refusal.empty())
            EnterOwnAlliance(*this);
    }
};

const ViewClass listCreateView{
    "alliance.uilistcreate", {.layout = "ui/alliance/list_create.csb"}, Make<UIListCreate>};

}  // namespace
