#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/musicutil.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timelineutil.h"
#include "app/models/channel/gamedata.h"
#include "app/models/checktavern.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/tavern/drawprice.h"
#include "app/views/tavern/rarehero.h"
#include "app/views/tavern/uitavernresultnode.h"
#include "config/heroes.h"
#include "engine/button.h"
#include "message/city.h"
#include "rules/economy/tavernmgr.h"
#include "rules/hero/heromanager.h"

using namespace engine;

namespace {

constexpr int rareQuality = 4, columns = 5, premiumButton = 2;

// Recruits heroes, shows the results and offers to repeat the recruitment.
class UITavernResult final : public ViewBase {
    struct RepeatPanel : Scope {
        Maybe<Button> btBuy1{*this, "btBuy1"}, btBuy10{*this, "btBuy10"};
        Members<Node> ndCost{*this, "ndCost"};
        Maybe<engine::Text> buy1Amount{*this, "buy1Amount"};
        Maybe<Node> buy1HalfPrice{*this, "buy1HalfPrice"};
    };
    Member<Widget> btClose{*this, "btClose"};
    Member<Node> resultNode{*this, "resultNode"};
    Members<RepeatPanel> optTab{*this, "optTab"};

    int style = 0, position = 0;
    int64_t heroLv = 1;
    DropList results;
    std::vector<std::shared_ptr<UITavernResultNode>> cards;

    void onCreate(CallArgs args) override {  // args: style, amount, number of the tapped button
        position = static_cast<int>(args[2].Int());
        for (RepeatPanel& panel : optTab) {
            if (panel.btBuy1) panel.btBuy1->OnClick([this] { DrawAgain(1); });
            if (panel.btBuy10) panel.btBuy10->OnClick([this] { DrawAgain(10); });
        }
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        Recruit(static_cast<int>(args[0].Int()), static_cast<int>(args[1].Int()));
    }

    void DrawAgain(int amount) {
        if (!CheckTavern(style, amount)) return;
        Recruit(style, amount);
        RefuseHastyNextTap();
    }

    void Recruit(int newStyle, int amount) {
        style = newStyle;
        resultNode->SetVisible(false);
        btClose->SetVisible(false);
        for (RepeatPanel& panel : optTab) panel.Root().SetVisible(false);
        AskServer(
            *this, request::Home_Tavern{.style = style, .amount = amount},
            [this, amount](const reply::Home_Tavern& won) {
                heroLv = won.heroLevel;
                results = won.prizes;
                ShowResult();
                GatherGameData(SmTp_PURCHASE_TOOLS, SingleDrawPrice(style) * amount, "", amount,
                               SingleDrawPrice(style));
            },
            [this] { CloseSecondaryView(*this); });
    }

    void ShowResult() {
        resultNode->SetVisible(true);
        Size cell = getCustomCellSize(*resultNode, {150, 150});
        for (auto& card : std::exchange(cards, {})) card->RemoveFromParent();
        const bool single = results.size() == 1;
        for (size_t i = 0; i < results.size(); ++i) {
            cards.push_back(single ? MakeSingleCard() : MakeCard());
            FindOrAddCenterNode(*resultNode).AddChild(cards.back());
            cards[i]->SetVisible(false);
            cards[i]->Update(results[i], heroLv);
            auto column = static_cast<float>(i % columns), row = static_cast<float>(i / columns);
            if (!single)
                cards[i]->SetPosition(column * cell.width - 2 * cell.width,
                                      cell.height / 2 - row * cell.height);
        }
        RevealResult(0);
    }

    using Card = std::shared_ptr<UITavernResultNode>;
    static Card MakeCard(const char* look = "tavern.uitavernresultnode") {
        return AppStatic->createViewAs<UITavernResultNode>(look);
    }
    // Creates the card for a single result. If the layout's cards are small, this one is enlarged, and a hero
    // is shown as a full figure instead.
    Card MakeSingleCard() const {
        constexpr float large = 1.8f;
        const Card card = MakeCard();
        card->SetScale(ChooseCardScale(*card->getResourceNode(), large, 1));
        const bool stands = card->Scale() == large && GetRootDropType(results[0].type) == DROP_TYPE::Hero;
        return stands ? MakeCard("tavern.uitavernresultalone") : card;
    }

    // Reveals the results one after the other. A rare hero is first shown on the whole screen.
    void RevealResult(size_t index) {
        if (index >= results.size()) return Finish();
        const Drop& result = results[index];
        UITavernResultNode& card = *cards[index];
        Kept<void()> next = WeakCallback([this, index] { RevealResult(index + 1); });
        int64_t kind = GetRootDropType(result.type);
        if (kind != DROP_TYPE::Hero && kind != DROP_TYPE::HeroSoul) return card.Show("", "", next);
        const config::hero hero = Heroes().GetHeroTemplate(result.param);
        const int64_t quality = hero.quality();
        if (kind == DROP_TYPE::Hero && quality >= rareQuality) {
            ShowRareHero(hero, heroLv, card.ToWorld({}),
                         WeakCallback([&card, next] { card.Show("", "", next); }));
            return PlayEffect("audio/sound/tavern/hero.mp3");
        }
        const char* premium = position == premiumButton ? "Effect02" : "Effect03";
        card.Show(quality == 3 ? premium : "Effect01", "skeleton/ui/barrackresult", next);
        PlayEffect("audio/sound/tavern/normal.mp3");
    }

    void Finish() {
        PlayTimeline(*this, "show", [] {});
        btClose->SetVisible(true);
        Guides().Trigger();
        ShowRepeatButtons();
    }

    void ShowRepeatButtons() {
        // The records of coupons and of the day's draws can arrive after the reply.
        const KeepCurrent kept(*this, [this] {
            if (btClose->IsVisible()) ShowRepeatButtons();
        });
        if (style == TavernMgr::CrystalDraw) return ShowDailyDraw();
        bool ten = results.size() == 10;
        RepeatPanel& panel = optTab[ten ? 3 : 2];
        panel.Root().SetVisible(true);
        if (!ten) ShowDrawPrice(panel.ndCost[1], style, 1);
        ShowDrawPrice(panel.ndCost[ten ? 1 : 2], style, 10);
    }

    void ShowDailyDraw() {
        RepeatPanel& panel = optTab[1];
        panel.Root().SetVisible(true);
        ShowDrawPrice(panel.ndCost[1], style, 1);
        const int64_t left = Tavern().CrystalDrawsLeft();
        if (panel.buy1Amount) SetLocalString(*panel.buy1Amount, left).SetVisible(true);
        if (panel.buy1HalfPrice) panel.buy1HalfPrice->SetVisible(false);
        GrayNode(*panel.btBuy1, left <= 0);
    }
};

const ViewClass tavernResultView{
    "tavern.uitavernresult", {.layout = "ui/tavern/tavern_result.csb", .popup = true}, Make<UITavernResult>};

}  // namespace
