#include "app/views/campaignmap/teamhint.h"

namespace {
class HintPlayerTeam final : public TeamHint {};
const ViewClass hintPlayerTeamView{"campaignmap.hintplayerteam",
                                   {.layout = "ui/campaign_battle/nation/hint_playerteam.csb"},
                                   Make<HintPlayerTeam>};
}  // namespace
