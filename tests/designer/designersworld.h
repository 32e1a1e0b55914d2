// Our world as somebody else's designers and artists would have it: what they change of it stands in tests/designer/world/,
// a file for each feature:
//
//     return {
//         tables = {
//             ["combat/strong"] = "t[1].notOpen = 'function() return true end'",  -- runs on our table `t`
//             ["soldiers/"] = ...,                                                 -- on each file of the folder
//             ["name/name"] = false,                                               -- isn't there
//         },
//         files = { ["ui/bag/uibag.xml"] = { { [[name="a"]], [[name="b"]] } } },   -- texts in place of others, of layouts too; or a function
//         records = { item = { { tmplId = 182, stack = 1 } } },                    -- the lord has these, too
//     }
#pragma once
#include "support/onlinegame.h"

class DesignersFiles {  // before the client starts
  protected:
    DesignersFiles();
};

class DesignersWorld : DesignersFiles, public OnlineGame {
  protected:
    void SetUp() override;
    void TearDown() override;
    void TellErrors();  // those that this world doesn't cause on purpose fail the test
    // Opens a view as its line in tests/views/examples/ says, and taps wherever it can be tapped.
    void Play(const std::string& name, const std::string& arguments);
};
