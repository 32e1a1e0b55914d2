#include "app/controls/binding.h"
#include "app/controls/popup.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warnotices.h"
#include "app/views/war/castellan.h"
#include "engine/button.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// The challenge for a castellan's seat. First the player waits for the result, then they can watch the
// battle.
class UINationCityInfoResponse final : public CastellanWait {
    enum Step { WAITING = 1, FINISHED = 2 };
    Member<Node> heroHead{*this, "heroHead"};
    Member<Text> titleDesc{*this, "titleDesc"}, lbMiddle{*this, "lbMiddle"};
    Member<Button> btnLeft{*this, "btnLeft"}, btnMiddle{*this, "btnMiddle"}, btnRight{*this, "btnRight"};
    std::shared_ptr<UIHeroHead> head;

    // args: opponent {tmplId, level, star}, `Step`, callbacks for skipping and for watching the battle
    void onCreate(CallArgs args) override {
        head = AddHeroHead(*heroHead);
        onUpdate(args);
        OpenSecondaryView(*this);  // only its own buttons close it
    }

    void onUpdate(CallArgs args) override {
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

    void onUpdateTitle() override {
        if (const script::Table own = CastellanSeat(Campaign().Notices().castellan.cityId).Hero())
            head->Update(own);
        titleDesc->SetText(GetDesc("您已成功获得城主"));
        lbMiddle->SetText(GetDesc("确 定"));
        ShowButtons(true);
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
};

const ViewClass nationCityInfoResponseView{
    "war.uinationcityinforesponse",
    {.layout = "ui/campaign_battle/nation/nation_cityinfo_response.csb", .popup = true},
    Make<UINationCityInfoResponse>};

}  // namespace
