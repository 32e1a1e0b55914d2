#include "app/controls/binding.h"
#include "app/views/base/features.h"
#include "app/views/war/outcome.h"
#include "app/views/war/seasonpopup.h"
#include "record/player.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

enum Result : int64_t { Won = 1, Held = 2, Lost = 3, Died = 4 };

// args of both views: "warResultTmplId", "warResultLevel", "warResultCount" and "warResult" of the past
// season, callback.
class SeasonOver : public SeasonPopup {
    Member<Node> lyScore{*this, "lyScore"};
    Member<engine::Text> lbScore{*this, "lbScore"};
    Member<Button> btScoreHint{*this, "btScoreHint"};
    Outcome outcome{*this};

  protected:
    void ShowOutcome(CallArgs args, bool withScore, bool isSuccess, const std::string& title,
                     const std::string& emblem) {
        SetIcon(*outcome.ndEmblem, emblem);
        outcome.Show(isSuccess, title);
        auto info = War().Profile();
        lyScore->SetVisible(withScore && info);
        SetLocalString(*lbScore, info ? info->warResultScore() : 0);
        btScoreHint->OnClick([this] { OpenHint(*btScoreHint, HintSide::Up, "hint.hintplayerseaonscore"); });
        SetCloseAction(args[4].AsFunction(), true);
    }
};

class UIWarSeasonOver final : public SeasonOver {
    Members<engine::Text> lbResult{*this, "lbResult"};
    Member<Node> lyWin{*this, "lyWin"}, lyLose{*this, "lyLose"};

    void onCreate(CallArgs args) override {
        int64_t result = args[3].Int();
        lbResult.ShowOnly(result);
        const bool isSuccess = result != Lost && result != Died;
        lyWin->SetVisible(isSuccess);
        lyLose->SetVisible(!isSuccess);
        ShowOutcome(args, result < Died, isSuccess,
                    result == Won    ? "赛季胜利"
                    : result == Held ? "坚守成功"
                                     : "赛季结束",
                    result == Won    ? "currency/achieve"
                    : result == Held ? "other/defence1"
                                     : "other/battle");
    }
};

class UIWarSeasonOverFirst final : public SeasonOver {
    Member<Node> lyGiveUp{*this, "lyGiveUp"};

    void onCreate(CallArgs args) override {
        const bool isLeft = !War().Profile();
        lyGiveUp->SetVisible(isLeft);
        ShowOutcome(args, true, !isLeft, "赛季结束", "currency/honor");
    }
};

const ViewClass warSeasonOverView{"war.uiwarseasonover",
                                  {.layout = "ui/nation/nation_season_over.csb", .popup = true},
                                  Make<UIWarSeasonOver>};
const ViewClass first{"war.uiwarseasonoverfirst",
                      {.layout = "ui/nation/nation_season_over_first.csb", .popup = true},
                      Make<UIWarSeasonOverFirst>};

}  // namespace
