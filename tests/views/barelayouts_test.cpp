// Each screen with layouts that have its named nodes at their places, and nothing else: its texts are all there, and rows that code
// makes don't lie on each other. Where places are only filled one after another, the second has the number 3.
#include "barescreens.h"

using namespace engine;

INSTANTIATE_TEST_SUITE_P(Slices, BareLayouts, testing::Range(0, BareLayouts::slices));

TEST_P(BareLayouts, ShowAllThatOursShow) {
    Try(
        [this](const std::string& name, const std::string& arguments) {
            StripNew();
            layouts.Show(true);
            See(name, arguments, "_bare");
            errors = TakeErrors();
        },
        true);
}

// Whoever only knows that a node may be "any" draws none around what belongs to it.
TEST_P(BareLayouts, ShowItAroundPointsToo) {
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

// Code gives places and sizes only where its views say so: whatever an artist's measures are, all that ours show stands where it belongs.
TEST_P(BareLayouts, HaveMeasuresOfTheirOwn) {
    const std::set<std::string> others{
        "activity.uiactivitynotice",  // its rows stand at a given place of the page
        "barrack.barrackdrawresult",  // what was drawn comes one by one
        "city.uicity",  // a task's banner slides in from outside
        "city.uicitymain",
        "city.uicitymainui",
        "war.season.uiseasonbalance",  // its cards reach down over emblems that only ours has
        "war.uiwardispatchteamguide",  // a plate is as wide as its words
        "worldmap.ui.hintattrschool",  // its lines have given heights
        "worldmap.ui.uiresselectmineral",  // rows of ours that are half as high again touch each other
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
