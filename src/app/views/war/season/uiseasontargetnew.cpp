#include "app/controls/colorutil.h"
#include "app/controls/pager.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/views/base/features.h"
#include "config/season.h"
#include "engine/button.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "script/askey.h"

using namespace engine;

namespace {

struct FuncCard : Scope {
    Member<Node> ndIcon{*this, "ndIcon"}, imgNew{*this, "imgNew"};
    Member<Text> lbName{*this, "lbName"};
};

// What each war level unlocks. The player can page from the first level to the one after their own.
class UISeasonTargetNew final : public ViewBase {
    Member<Node> ndPage{*this, "ndPage"};
    Member<Text> lbTitle{*this, "lbTitle"}, lbSeason{*this, "lbSeason"};
    Member<Button> btLeft{*this, "btLeft"}, btRight{*this, "btRight"};
    Members<FuncCard> lyFunc{*this, "lyFunc"};
    ConfigTable<config::newfunction> functions;
    std::vector<config::newfunctions> pages;
    int64_t warLevel = 0;
    int start = 0;

    void onCreate(CallArgs) override {
        const auto [table, level] = War().GetWarNewFunc();
        warLevel = level.id();
        functions = table.waractivity();
        for (const config::newfunctions& page : table.seasonFunc().Rows()) {
            pages.push_back(page);
            if (page.seaonId() > warLevel) break;
            start = static_cast<int>(pages.size()) - 1;
        }
        ndPage->SetVisible(!pages.empty());
        btLeft->SetVisible(false);
        btRight->SetVisible(false);
        if (!pages.empty())
            SetSwapDataAction({.view = *this,
                               .left = *btLeft,
                               .right = *btRight,
                               .count = static_cast<int>(pages.size()),
                               .show = [this](int index) { Show(index); },
                               .start = start,
                               .managesArrows = true,
                               .swipes = true,
                               .sliding = &*ndPage});
    }

    void Show(int index) {
        const config::newfunctions& page = pages.at(static_cast<size_t>(index));
        int64_t id = page.seaonId();
        lbTitle->SetText(GetDesc(id == warLevel ? "新增功能" : id > warLevel ? "敬请期待" : "已开放"));
        const script::Table keys = page.Func();
        lbSeason->SetText(GetDesc(War().GetWarCampaignlvTmplByWarlevel(id).name()));
        constexpr int ofARow = 3;
        constexpr float middle = 186.54f, upper = 246.54f;  // y of the cards on the page
        for (int i = 1; i <= lyFunc.Count(); ++i) {
            const config::newfunction function = i <= keys.Length() ? functions.Sub(AsKey(keys[i])) : nullptr;
            FuncCard& card = lyFunc[i];
            card.Root().SetVisible(bool(function));
            if (!function) continue;
            if (!IsPlacedByParent(card.Root()) && i <= ofARow)
                card.Root().SetPosition(card.Root().Position().x, keys.Length() > ofARow ? upper : middle);
            SetIcon(*card.ndIcon, "liveness/" + function.icon());
            card.lbName->SetText(GetDesc(function.acName()));
            card.imgNew->SetVisible(index == start && id == warLevel);
            GrayNode(card.Root(), index > start || id > warLevel);
            card.RootAs<Widget>().OnClick([&card, function] {
                OpenHint(card.Root(), HintSide::Right, "hint.hintdrop", script::Value(), function.acName(),
                         function.acInfo());
            });
        }
    }
};

const ViewClass seasonTargetNewView{"war.season.uiseasontargetnew",
                                    {.layout = "ui/campaign_battle/nation_season_new.csb", .popup = true},
                                    Make<UISeasonTargetNew>};

}  // namespace
