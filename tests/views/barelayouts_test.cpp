// Opens each screen with layouts that only have its named nodes at their places. All texts must be there, and
// rows that code creates must not overlap. Numbered places that are filled in order lack the number 2.
#include "barescreens.h"

using namespace engine;

INSTANTIATE_TEST_SUITE_P(Slices, BareLayouts, testing::Range(0, BareLayouts::slices));

TEST_P(BareLayouts, ShowTheSamePartsAsTheGamesLayouts) {
    Try(
        [this](const std::string& name, const std::string& arguments) {
            StripNew();
            layouts.Show(true);
            See(name, arguments, "_bare");
            errors = TakeErrors();
        },
        true);
}

// If a node may be of any kind, an artist can draw it as a point without a size and without content.
TEST_P(BareLayouts, WorkWithNodesWithoutASize) {
    Try(
        [this](const std::string& name, const std::string& arguments) {
            const std::set<std::string> ours = files;
            do {
                DrawPoints(ours);
                See(name, arguments, "_points");
            } while (LearnKinds());
        },
        false);
}

// Layouts can have other measures than the game's own. Everything must still stand where it belongs. In the
// views listed here, code sets places or sizes itself.
TEST_P(BareLayouts, MayHaveSizesOfTheirOwn) {
    const std::set<std::string> others{
        "activity.uiactivitynotice",  // its rows stand at a fixed place of the page
        "barrack.barrackdrawresult",  // the results appear one by one
        "city.uicity",  // a task's banner slides in from outside
        "city.uicitymain",
        "city.uicitymainui",
        "war.season.uiseasonbalance",  // its cards cover emblems that only the game's own layout has
        "war.uiwardispatchteamguide",  // a plate is as wide as its text
        "worldmap.ui.hintattrschool",  // its lines have fixed heights
        "worldmap.ui.uiresselectmineral",  // rows of 1.5 times the height touch each other
    };
    Try(
        [this](const std::string& name, const std::string& arguments) {
            const LayoutUse ours(*TheEngine().RunningScene());
            do {
                DrawMeasured(ours);
                See(name, arguments, "_measures");
            } while (LearnFixed());
            errors = TakeErrors();
            for (const std::string& fault : LayoutUse(*TheEngine().RunningScene()).faults)
                if (!fault.ends_with("ground") || !ours.faults.contains(fault)) ADD_FAILURE() << fault;
        },
        false, others);
}
