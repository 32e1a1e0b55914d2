// Examples of how each view is opened, for tools and tests. Each is a line in tests/views/examples/<feature>.txt:
//
//     hero.uihero hero:1001
//     base.view.uialertlackofmoney @ 1
//     uireconnect -                       not opened by the test that opens every view
//
// Arguments: numbers, texts ("in quotes" if they contain blanks), true, nil. "@" is the scene (the parent that popups ask for). "{...}" is a table.
// "hero:5" is the record with that dataId, "hero:" the first one, "hero:*" a list of all. "()" is a function that returns its argument, or 3.
// "home/building:101" is a row of a config table.
#pragma once
#include <map>
#include <string>

#include "packages/mvc/viewargs.h"
#include "packages/mvc/viewbase.h"

// Reads tests/views/examples: view name -> arguments. If the environment variable ONLY is set, reads only the
// lines that contain its text.
std::multimap<std::string, std::string> ViewExamples();
std::string ViewExample(const std::string& name);  // the first example of a view; ignores $ONLY
ViewArgs ReadViewArguments(const std::string& text);
// Adds the view in the middle of the scene. A view that is as large as the screen, or places itself, is
// added without moving it.
void AddToMiddle(engine::Node& scene, const ViewPtr& view);
