// The game with tables and layouts as other designers and artists may write them. tests/designer/world/ has a file with the changes for
// each feature:
//
//     return {
//         tables = {
//             ["combat/strong"] = "t[1].notOpen = 'function() return true end'",  -- runs with the default table as `t`
//             ["soldiers/"] = ...,                                                 -- on each file of the folder
//             ["name/name"] = false,                                               -- the file is missing
//         },
//         files = { ["ui/bag/uibag.xml"] = { { [[name="a"]], [[name="b"]] } } },   -- pairs of an old and a new text, or a function that returns the new file
//         records = { item = { { tmplId = 182, stack = 1 } } },                    -- added to the lord's records
//     }
//
// In an old text, "..." stands for anything: `<Text name="#lbName".../>` finds the node whatever its size and place are.
#pragma once
#include "support/onlinegame.h"

class DesignersFiles {  // writes the changed files before the client starts
  protected:
    DesignersFiles();
    static std::string misfits;  // files whose changes can't be applied; they stay as they are
};

class DesignersWorld : protected DesignersFiles, public OnlineGame {
  protected:
    void SetUp() override;
    bool IsExpected(const std::string& error) const override;  // whether this world causes it on purpose
    // Opens a view with the arguments of its line in tests/views/examples/, and taps wherever it takes taps.
    void Play(const std::string& name, const std::string& arguments);
};
