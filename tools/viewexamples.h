// How each view is opened for looking at it: a line in tests/views/examples/<feature>.txt.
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

// View name -> arguments. If $ONLY is set, only lines that contain it.
std::multimap<std::string, std::string> ViewExamples();
std::string ViewExample(const std::string& name);  // the first example of a view; ignores $ONLY
ViewArgs ReadViewArguments(const std::string& text);
// Adds the view in the middle of the scene, unless it is as large as the screen or has placed itself.
void AddToMiddle(engine::Node& scene, const ViewPtr& view);
