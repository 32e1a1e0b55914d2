#include "app/controls/component/secondaryview.h"
#include "app/controls/component/viewutil.h"
#include "app/views/hero/uiherohead.h"
#include "engine/button.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// The outcome of a challenge for a castellan's seat: first the player waits for it, then he may watch the
// battle.
class UINationCityInfoResponse final : public ViewBase {
    enum Step { WAITING = 1, FINISHED = 2 };
    Member<Node> heroHead{*this, "heroHead"};
    Member<Text> titleDesc{*this, "titleDesc"}, lbMiddle{*this, "lbMiddle"};
    Member<Button> btnLeft{*this, "btnLeft"}, btnMiddle{*this, "btnMiddle"}, btnRight{*this, "btnRight"};
    std::shared_ptr<UIHeroHead> head;

    void onCreate(
        CallArgs args) override {  // {tmplId, level, star} of the opponent, step, left and right action
        head = AddHeroHead(*heroHead);
        onUpdate(args);
    }

    // Once the outcome is known, with the same arguments.
    void onUpdate(CallArgs args) {
        const bool isWaiting = args[1].Int() == WAITING;
        const script::Function skip = args[2].AsFunction(), watch = args[3].AsFunction();
        head->Update(args[0]);
        titleDesc->SetText(
            GetDesc(isWaiting ? "双方激战中，请等待战斗结果" : "战斗已经结束，是否观看战斗？"));
        ShowButtons(isWaiting);
        for (Button* button : {&*btnLeft, &*btnMiddle}) button->OnClick([this, skip] { RunAndClose(skip); });
        btnRight->OnClick([watch] {
            if (watch) watch();
        });
    }

    // The player has won the seat.
    void onUpdateTitle(CallArgs args) {  // action
        titleDesc->SetText(GetDesc("您已成功获得城主"));
        lbMiddle->SetText(GetDesc("确 定"));
        ShowButtons(true);
        btnMiddle->OnClick([this, done = args[0].AsFunction()] { RunAndClose(done); });
    }

    void ShowButtons(bool onlyMiddle) {
        btnMiddle->SetVisible(onlyMiddle);
        btnLeft->SetVisible(!onlyMiddle);
        btnRight->SetVisible(!onlyMiddle);
    }
    void RunAndClose(const script::Function& action) {
        if (action) action();
        CloseSecondaryView(*this);
    }

    template <void (UINationCityInfoResponse::*method)(CallArgs)>
    static script::Value Call(script::Object& object, CallArgs args) {
        (static_cast<UINationCityInfoResponse&>(object).*method)(args);
        return {};
    }
    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{
            {{"onUpdate", Call<&UINationCityInfoResponse::onUpdate>},
             {"onUpdateTitle", Call<&UINationCityInfoResponse::onUpdateTitle>}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass view{
    "war.uinationcityinforesponse",
    {.layout = "ui/campaign_battle/nation/nation_cityinfo_response.csb", .popup = true, .modal = true},
    Make<UINationCityInfoResponse>};

}  // namespace
